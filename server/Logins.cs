using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Server;

/// <summary>Who may play as whom: the logins of each player and the tokens that his calls carry.</summary>
public sealed class Logins(GameServer server)
{
    static readonly TimeSpan TokenLife = TimeSpan.FromDays(90);

    /// <summary>True if the token was given to this player.</summary>
    public bool IsValid(string user, string token) =>
        user != "" && server.Database.Get<string>("SELECT player FROM tokens WHERE hash = ?1", Hash(token)) == user;

    /// <summary>A new token for a player. Only its hash is kept.</summary>
    public string MakeToken(string user)
    {
        long now = server.Time.GetUtcNow().ToUnixTimeSeconds();
        string token = RandomNumberGenerator.GetHexString(48, lowercase: true);
        server.Database.Execute("DELETE FROM tokens WHERE created < ?1", now - (long)TokenLife.TotalSeconds);
        server.Database.Execute("INSERT INTO tokens (hash, player, created) VALUES (?1, ?2, ?3)", Hash(token), user, now);
        return token;
    }

    /// <summary>
    /// Checks a login string, "type:id::proof::more".
    /// </summary>
    /// <returns>The login's name, "type:id", or null if the proof is wrong.</returns>
    public string? Check(string text)
    {
        string[] parts = text.Split("::");
        if (parts is not [var login, var proof, ..] || !login.StartsWith("uu:", StringComparison.Ordinal))
        {
            return null;
        }

        byte[] expected = HMACSHA256.HashData(Encoding.ASCII.GetBytes(login["uu:".Length..]), Encoding.ASCII.GetBytes(server.Deployment.DeviceLoginKey));
        return CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Convert.ToHexStringLower(expected)), Encoding.ASCII.GetBytes(proof))
            ? login
            : null;
    }

    /// <summary>The player whom a login belongs to, or null if nobody has used it yet.</summary>
    public string? PlayerOf(string login) => server.Database.Get<string>("SELECT player FROM logins WHERE login = ?1", login);

    public void Add(string login, string user) =>
        server.Database.Execute("INSERT INTO logins (login, player, used) VALUES (?1, ?2, ?3)", login, user, server.Time.GetUtcNow().ToUnixTimeSeconds());

    static byte[] Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
