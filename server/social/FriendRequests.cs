using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Players who would like to be somebody's buddy, until he answers.</summary>
sealed class FriendRequests
{
    const int MostWaiting = 50;

    static readonly TimeSpan _houseLooks = TimeSpan.FromMinutes(10);

    readonly GameServer _server;
    readonly Action<string, string> _tellNewBuddy;

    /// <param name="server">The server.</param>
    /// <param name="tellNewBuddy">Tells the first player that the second one is his buddy now.</param>
    public FriendRequests(GameServer server, Action<string, string> tellNewBuddy)
    {
        (_server, _tellNewBuddy) = (server, tellNewBuddy);
        server.Database.Update("friend_requests", """
            CREATE TABLE friend_requests (player TEXT, sender TEXT, at INTEGER NOT NULL, PRIMARY KEY (player, sender)) WITHOUT ROWID;
            """,
            "DELETE FROM feeds WHERE type = 'notifications' AND json_extract(entry, '$.n.t') = 'mrq'"); // they are no news any more
        server.Api.Add("friend/send_invite", _Ask);
        server.Api.Add("friend/accept_invite", _Accept);
        server.Api.Add("friend/delete_invite", call =>
        {
            Forget(call.User, call.Text("oid"));
            return Reply.Ok().With("_mrq", To(call.User).Count);
        });
        server.SigningIn += (user, reply) => reply.With("_mrq", To(user).Count);
        server.Events.Come += (user, news) => news["_mrq"] = To(user).Count;
        server.On<PlayerErased>(erased =>
            server.Database.Execute("DELETE FROM friend_requests WHERE player = ?1 OR sender = ?1", erased.User));
        server.After(_houseLooks, _LookInHouse);
    }

    /// <summary>Who waits for a player's answer, the latest first.</summary>
    public IReadOnlyList<(string Sender, long At)> To(string user) => _server.Database.List("""
        SELECT sender, at FROM friend_requests JOIN players ON id = sender AND name IS NOT NULL
        WHERE player = ?1 ORDER BY at DESC LIMIT ?2
        """, row => (row.GetString(0), row.GetInt64(1)), user, MostWaiting);

    /// <summary>Nothing waits any more between two players.</summary>
    public void Forget(string user, string other) => _server.Database.Execute(
        "DELETE FROM friend_requests WHERE (player = ?1 AND sender = ?2) OR (player = ?2 AND sender = ?1)", user, other);

    /// <summary>Somebody has handed his code to a player: he would like to be his buddy, too.</summary>
    /// <returns>True when they are buddies now, because the other one has asked before.</returns>
    public bool Note(string user, string sender)
    {
        if (_IsWaiting(sender, user)) return _Answer(sender, user).IsOk;
        _server.Database.Execute(
            "INSERT OR IGNORE INTO friend_requests (player, sender, at) VALUES (?1, ?2, ?3)", user, sender, (long)_server.Now);
        if (!_LetHouseAnswer(user, sender)) _server.Events.ToPlayer(user, "user_update", new JsonObject { ["_mrq"] = To(user).Count });
        return false;
    }

    Reply _Ask(Call call)
    {
        var other = call.Text("oid");
        var refusal = other == call.User ? "own"
            : FeedRules.WhyNot(_server, call.User, FeedRules.Walls, other) ?? (_server.Buddies.Are(call.User, other) ? "exists" : null);
        if (refusal is not null) return Reply.Error(refusal);
        if (_IsWaiting(call.User, other))
        {
            var answer = _Answer(call.User, other); // both want it
            return answer.IsOk ? answer.With("ouid", other) : answer;
        }
        if (_IsWaiting(other, call.User)) return Reply.Ok(); // he has been told
        _server.Database.Execute(
            "INSERT INTO friend_requests (player, sender, at) VALUES (?1, ?2, ?3)", other, call.User, (long)_server.Now);
        if (!_LetHouseAnswer(other, call.User))
        {
            var news = new JsonObject { ["_mrq"] = To(other).Count };
            _server.Events.Show(other, call.User, new JsonObject { ["t"] = "mrq" }, news);
        }
        return Reply.Ok();
    }

    Reply _Accept(Call call)
    {
        var other = call.Text("oid");
        return _IsWaiting(call.User, other) ? _Answer(call.User, other) : Reply.Error("notfound");
    }

    bool _IsWaiting(string user, string sender) =>
        _server.Database.Get<long>("SELECT count(*) FROM friend_requests WHERE player = ?1 AND sender = ?2", user, sender) > 0;

    /// <summary>A player wants it, too.</summary>
    Reply _Answer(string user, string sender)
    {
        if (_server.Buddies.Join(user, sender) is { } refusal && refusal != "exists") return Reply.Error(refusal);
        Forget(user, sender);
        _tellNewBuddy(sender, user);
        return Reply.Ok().With("_mrq", To(user).Count);
    }

    /// <returns>False for a player who answers himself.</returns>
    bool _LetHouseAnswer(string user, string sender) => _server.HousePlayers.Answer(user, () =>
    {
        if (_IsWaiting(user, sender)) _Answer(user, sender);
    });

    /// <summary>House players who weren't about when they were asked answer when they come.</summary>
    void _LookInHouse()
    {
        _server.After(_houseLooks, _LookInHouse);
        var waiting = _server.Database.List(
            "SELECT player, sender FROM friend_requests", row => (User: row.GetString(0), Sender: row.GetString(1)));
        foreach (var (user, sender) in waiting.Where(request => _server.HousePlayers.IsAbout(request.User))) _Answer(user, sender);
    }
}
