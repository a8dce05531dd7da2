namespace Quillmoor.Server.Clans;

// Who asks to join a club, and what becomes of it.
partial class ClanRegister
{
    static readonly TimeSpan _noticeOnce = TimeSpan.FromDays(1);

    /// <summary>Raised with a club and a player who asks to join it.</summary>
    public event Action<Clan, string>? Asked;

    /// <summary>Clubs open at a level; everybody can look at them before.</summary>
    public bool IsOpenTo(string user) => _server.Players.LevelOf(user) >= _server.Catalogue.Number("CLMML");

    /// <summary>Who waits for an answer, the latest first.</summary>
    public List<(string User, long At)> Requests(string clan) => _server.Database.List(
        "SELECT player, at FROM clan_requests WHERE clan = ?1 ORDER BY at DESC, player",
        row => (row.GetString(0), row.GetInt64(1)), clan);

    /// <summary>Notes that a player would like to join.</summary>
    /// <returns>False when he has asked before.</returns>
    public bool TryAsk(Clan clan, string user)
    {
        var added = _server.Database.Execute(
            "INSERT OR IGNORE INTO clan_requests (clan, player, at) VALUES (?1, ?2, ?3)", clan.Id, user, (long)_server.Now);
        if (added == 0) return false;
        Tell(clan.Id);
        foreach (var admin in Members(clan.Id).Where(member => ClanRanks.IsAdmin(member.Rank)))
            _server.Feeds.Notices.Add(admin.User, user, new JsonObject { ["t"] = "clr", ["clid"] = clan.Id }, _noticeOnce);
        Asked?.Invoke(clan, user);
        return true;
    }

    public void Accept(Clan clan, string user, string by)
    {
        Add(clan, user);
        Note(clan.Id, by, new JsonObject { ["t"] = "cljn", ["ou"] = user });
    }

    public void Reject(Clan clan, string user) => _RemoveRequest(clan.Id, user);

    /// <summary>A player waits for no club any more.</summary>
    void _ForgetRequests(string user) => _server.Database
        .List("SELECT clan FROM clan_requests WHERE player = ?1", row => row.GetString(0), user)
        .ForEach(clan => _RemoveRequest(clan, user));

    void _RemoveRequest(string clan, string user)
    {
        _server.Database.Execute("DELETE FROM clan_requests WHERE clan = ?1 AND player = ?2", clan, user);
        Tell(clan);
    }
}
