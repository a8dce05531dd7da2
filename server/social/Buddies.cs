using System.Security.Cryptography;

namespace Quillmoor.Server;

/// <summary>Who is whose buddy, which always holds for both, and the codes by which players find each other.</summary>
public sealed class Buddies
{
    const int CodeLength = 9, MostMet = 20;

    readonly GameServer _server;

    internal Buddies(GameServer server)
    {
        _server = server;
        server.On<PlayerErased>(erased => _Forget(erased.User));
    }

    /// <summary>A player's buddies, the first one first.</summary>
    public IReadOnlyList<string> Of(string user) =>
        _server.Database.List("SELECT buddy FROM buddies WHERE player = ?1 ORDER BY since, buddy", row => row.GetString(0), user);

    public bool Are(string user, string other) =>
        _server.Database.Get<long>("SELECT count(*) FROM buddies WHERE player = ?1 AND buddy = ?2", user, other) > 0;

    /// <summary>A code that nobody has.</summary>
    public long NewCode()
    {
        while (true)
        {
            long code = RandomNumberGenerator.GetInt32(100_000_000, 1_000_000_000);
            if (_OwnerOf(code) is null) return code;
        }
    }

    /// <summary>The player with this code, or null. It may be typed in groups.</summary>
    public string? Find(string code)
    {
        var digits = string.Concat(code.Where(c => !char.IsWhiteSpace(c)));
        var isCode = digits.Length <= CodeLength && digits.All(char.IsAsciiDigit);
        return isCode && long.TryParse(digits, out var number) ? _OwnerOf(number) : null;
    }

    /// <summary>Makes two players buddies.</summary>
    /// <returns>Why not, as the game's code for it; null when they are buddies now.</returns>
    public string? Join(string user, string other)
    {
        var most = _server.Catalogue.Number("MAXMC");
        var refusal = user == other ? "own"
            : Are(user, other) ? "exists"
            : _CountOf(user) >= most ? "maxmc"
            : _CountOf(other) >= most && !HousePlayer.IsOne(other) ? "maxmco"
            : null;
        if (refusal is null)
        {
            const string add = "INSERT INTO buddies (player, buddy, since) VALUES (?1, ?2, ?3)";
            _server.Database.Execute(add, user, other, (long)_server.Now);
            _server.Database.Execute(add, other, user, (long)_server.Now);
            _Count(user, other);
        }
        return refusal;
    }

    public void Part(string user, string other)
    {
        var parted = _server.Database.Execute(
            "DELETE FROM buddies WHERE (player = ?1 AND buddy = ?2) OR (player = ?2 AND buddy = ?1)", user, other);
        if (parted > 0) _Count(user, other);
    }

    void _Forget(string user)
    {
        foreach (var buddy in Of(user)) Part(user, buddy);
        _server.Database.Execute("DELETE FROM met WHERE player = ?1 OR other = ?1", user);
    }

    /// <summary>Notes who has played a hand together.</summary>
    internal void Meet(IReadOnlyCollection<string> players)
    {
        foreach (var user in players.Where(user => !HousePlayer.IsOne(user)))
        {
            foreach (var other in players.Where(other => other != user))
            {
                _server.Database.Execute(
                    "INSERT INTO met (player, other, at) VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET at = ?3",
                    user, other, (long)_server.Now);
            }
            _server.Database.Execute("""
                DELETE FROM met WHERE player = ?1
                AND other NOT IN (SELECT other FROM met WHERE player = ?1 ORDER BY at DESC LIMIT ?2)
                """, user, MostMet);
        }
    }

    /// <summary>Those a player has met at tables and who aren't his buddies, the latest first.</summary>
    internal IReadOnlyList<string> MetBy(string user) => _server.Database.List("""
        SELECT other FROM met WHERE player = ?1
        AND other NOT IN (SELECT buddy FROM buddies WHERE player = ?1) ORDER BY at DESC
        """, row => row.GetString(0), user);

    string? _OwnerOf(long code) => _server.Database.Get<string>("SELECT player FROM records WHERE key = 'mcd' AND value = ?1", code);

    long _CountOf(string user) => _server.Players.Stat(user, "mc");

    void _Count(params string[] users)
    {
        foreach (var user in users) _server.Players.Set(user, Server.Part.Stats, "mc", Of(user).Count);
    }
}
