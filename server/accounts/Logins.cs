using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Server;

/// <summary>Who may play as whom: the logins of each player and the tokens that his calls carry.</summary>
public sealed class Logins(GameServer server)
{
    static readonly TimeSpan _tokenLife = TimeSpan.FromDays(90);

    /// <summary>True if the token was given to this player.</summary>
    public bool IsValid(string user, string token) =>
        user != "" && server.Database.Get<string>("SELECT player FROM tokens WHERE hash = ?1", _Hash(token)) == user;

    /// <summary>A new token for a player. Only its hash is kept.</summary>
    public string MakeToken(string user)
    {
        var now = server.Time.GetUtcNow().ToUnixTimeSeconds();
        var token = RandomNumberGenerator.GetHexString(48, lowercase: true);
        server.Database.Execute("DELETE FROM tokens WHERE created < ?1", now - (long)_tokenLife.TotalSeconds);
        server.Database.Execute("INSERT INTO tokens (hash, player, created) VALUES (?1, ?2, ?3)", _Hash(token), user, now);
        return token;
    }

    /// <summary>Checks a login string, "type:id::proof::more".</summary>
    /// <returns>The login's name, "type:id", or null if the proof is wrong.</returns>
    public string? Check(string text)
    {
        var parts = text.Split("::");
        var login = parts[0];
        var isOfDevice = login.StartsWith("uu:", StringComparison.Ordinal) && parts.Length > 1
            && _IsOfDevice(login["uu:".Length..], parts[1]);
        var isOfGameCenter = login.StartsWith("gc:", StringComparison.Ordinal) && parts.Length > 2
            && _IsOfGameCenter(login["gc:".Length..], parts[1], parts[2]);
        if (isOfDevice || isOfGameCenter || server.StandIns.IsProved(parts)) return login;

        // for developers: no proof at all
        var isForTests = login != "" && !login.Contains(':') && server.Deployment.Get("testLogins") == "1";
        return isForTests ? $"test:{login}" : null;
    }

    /// <summary>The player whom a login belongs to, or null if nobody has used it yet.</summary>
    public string? PlayerOf(string login) => server.Database.Get<string>("SELECT player FROM logins WHERE login = ?1", login);

    public void Add(string login, string user) => server.Database.Execute(
        "INSERT INTO logins (login, player, used) VALUES (?1, ?2, ?3)", login, user, server.Time.GetUtcNow().ToUnixTimeSeconds());

    /// <summary>Lets a login open this player's account from now on, whoever had it before.</summary>
    public void Give(string login, string user)
    {
        server.Database.Execute("DELETE FROM logins WHERE login = ?1", login);
        Add(login, user);
    }

    public void Remove(string login, string user) =>
        server.Database.Execute("DELETE FROM logins WHERE login = ?1 AND player = ?2", login, user);

    public void SetUsed(string login, long time) => server.Database.Execute("UPDATE logins SET used = ?2 WHERE login = ?1", login, time);

    /// <summary>Keeps what the game tells about a login; null changes nothing.</summary>
    public void Describe(string login, string? name, string? os, string? email) => server.Database.Execute("""
        UPDATE logins SET name = coalesce(?2, name), os = coalesce(?3, os), email = coalesce(?4, email) WHERE login = ?1
        """, login, name, os, email);

    /// <summary>A player's logins as he sees them.</summary>
    public JsonObject Of(string user) => new(server.Database.List(
        "SELECT login, name, os, email, used FROM logins WHERE player = ?1",
        row => KeyValuePair.Create(row.GetString(0), (JsonNode?)new JsonObject
        {
            ["n"] = row.IsDBNull(1) ? "" : row.GetString(1),
            ["os"] = row.IsDBNull(2) ? "" : row.GetString(2),
            ["e"] = row.IsDBNull(3) ? "" : row.GetString(3),
            ["tla"] = row.GetInt64(4),
        }), user));

    /// <summary>Nobody can play as this player any more.</summary>
    public void Remove(string user)
    {
        server.Database.Execute("DELETE FROM logins WHERE player = ?1", user);
        server.Database.Execute("DELETE FROM tokens WHERE player = ?1", user);
    }

    bool _IsOfDevice(string device, string proof)
    {
        var hash = HMACSHA256.HashData(Encoding.ASCII.GetBytes(device), Encoding.ASCII.GetBytes(server.Deployment.DeviceLoginKey));
        return IsSame(hash, proof);
    }

    bool _IsOfGameCenter(string id, string proof, string formerId)
    {
        var key = server.Deployment.Get("gameCenterLoginKey");
        var hash = HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes($"{id}-{formerId}"));
        return key != "" && IsSame(hash, proof);
    }

    /// <summary>Whether a proof is this hash, written out. It takes the same time for any proof.</summary>
    internal static bool IsSame(byte[] hash, string proof) =>
        CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Convert.ToHexStringLower(hash)), Encoding.ASCII.GetBytes(proof));

    static byte[] _Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
