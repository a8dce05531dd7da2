/*
 * Keeps who likes whom as rows of the likes table, and the number of likes also as "lc" with the
 * liked player. Liking, unliking and the erasing of a fan change both, and must go on doing so or
 * the two drift apart. A new like also leaves a notice for the liked player.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Players like each other's profiles.</summary>
sealed class LikesApi
{
    const int MostAtOnce = 50;

    /// <summary>
    /// A like taken back and given again within this time brings no second notice if Notices still
    /// finds the first among the latest.
    /// </summary>
    static readonly TimeSpan _noticeOnce = TimeSpan.FromDays(1);

    readonly GameServer _server;

    public LikesApi(GameServer server)
    {
        _server = server;
        server.Api.Add("profilelikes/like", call => _Change(call, isLiked: true));
        server.Api.Add("profilelikes/unlike", call => _Change(call, isLiked: false));
        server.Api.Add("profilelikes/get_likes_received", _List);
        server.On<PlayerErased>(erased => _Forget(erased.User));
    }

    /// <summary>Whom a player likes, as the game wants to know it at its start.</summary>
    public static JsonObject GivenBy(GameServer server, string fan) => new(server.Database.List(
        "SELECT player, at FROM likes WHERE fan = ?1",
        row => KeyValuePair.Create(row.GetString(0), (JsonNode?)row.GetInt64(1)), fan));

    public static long CountOf(GameServer server, string player) =>
        server.Database.Get<long>("SELECT count(*) FROM likes WHERE player = ?1", player);

    /// <summary>The likes of a player who is gone count no more.</summary>
    void _Forget(string user)
    {
        // Reads the rows of the likes he gave, so it must run before they are deleted.
        foreach (var (player, _) in GivenBy(_server, user)) _server.Players.Add(player, "lc", -1);
        _server.Database.Execute("DELETE FROM likes WHERE fan = ?1 OR player = ?1", user);
    }

    Reply _Change(Call call, bool isLiked)
    {
        var player = call.Text("ouid");
        if (player == call.User || !_server.Players.IsThere(player)) return Reply.Error("iid");
        // Refuses when the row's presence already matches the wish, so "lc" moves only along with
        // a row: a second like gets "al", an unlike without a like "nol".
        if (_server.Database.Get<long>("SELECT count(*) FROM likes WHERE player = ?1 AND fan = ?2", player, call.User) > 0 == isLiked)
            return Reply.Error(isLiked ? "al" : "nol");
        if (isLiked)
        {
            // Checked only for new likes; a blocked player can still take back an old one.
            if (FeedRules.IsBlocked(_server, FeedRules.Walls, player, call.User)) return Reply.Error("lk_blk_u");
            _server.Database.Execute("INSERT INTO likes (player, fan, at) VALUES (?1, ?2, ?3)", player, call.User, (long)_server.Now);
            _server.Feeds.Notices.Add(player, call.User, new JsonObject { ["t"] = "pl" }, _noticeOnce);
        }
        else
        {
            _server.Database.Execute("DELETE FROM likes WHERE player = ?1 AND fan = ?2", player, call.User);
        }
        var count = _server.Players.Add(player, "lc", isLiked ? 1 : -1);
        return Reply.Ok().With("_lupdates", new JsonObject { [player] = new JsonObject { ["_ls"] = new JsonObject { ["lc"] = count } } });
    }

    Reply _List(Call call)
    {
        // A count of 0 becomes 1, 200 becomes 50 and a missing one 10; a negative skip starts at
        // the front.
        var (count, skip) = (Math.Clamp(call.Number("count") ?? 10, 1, MostAtOnce), Math.Max(call.Number("skip") ?? 0, 0));
        // Likes of the same second are sorted by fan, which keeps their order the same from page
        // to page.
        List<(string Fan, long At)> likes = _server.Database.List(
            "SELECT fan, at FROM likes WHERE player = ?1 ORDER BY at DESC, fan LIMIT ?2 OFFSET ?3",
            row => (row.GetString(0), row.GetInt64(1)), call.User, count, skip);
        return Reply.Ok()
            .With("likes", new JsonArray([.. likes.Select(like => new JsonObject { ["fr"] = like.Fan, ["t"] = like.At })]))
            .With("_lsui", _server.Players.Public(likes.Select(like => like.Fan)));
    }
}
