/*
 * Keeps a list of blocked players for each player in the blocks table, and answers the calls that
 * read, extend and shorten it. All three calls pass through OnOwnWall first, and the ids also go
 * into the reply at sign-in.
 */
namespace Quillmoor.Server;

/// <summary>Who may not write on a player's wall.</summary>
sealed class BlocksApi
{
    const string PlayersWall = "profile_comments";

    readonly GameServer _server;

    public BlocksApi(GameServer server)
    {
        _server = server;
        server.Api.Add("feed/get_blocked_list", call => OnOwnWall(call, () => Reply.Ok().With("blocked", Ids(call.User)).With("_lsui", _server.Players.Public(Of(call.User)))));
        server.Api.Add("feed/block_user", call => OnOwnWall(call, () => Block(call.User, call.Text("ouid"))));
        server.Api.Add("feed/unblock_user", call => OnOwnWall(call, () =>
        {
            // Deleting a row that isn't there changes nothing, so unblocking somebody who wasn't
            // blocked is answered with Ok, too.
            _server.Database.Execute("DELETE FROM blocks WHERE player = ?1 AND blocked = ?2", call.User, call.Text("ouid"));
            return Reply.Ok();
        }));
        server.SigningIn += (user, reply) => reply.With("blocked", Ids(user));
    }

    /// <summary>
    /// The answer comes as a function so that no query runs or row changes unless the wall is the
    /// caller's own.
    /// </summary>
    static Reply OnOwnWall(Call call, Func<Reply> answer) => call.Text("type") == PlayersWall && call.Text("touid") == call.User ? answer() : Reply.Error("nf");

    Reply Block(string user, string other)
    {
        if (other == user || !_server.Players.Exists(other))
        {
            return Reply.Error(other == user ? "blkself" : "nf");
        }

        // Blocking the same player again leaves the existing row alone and still succeeds.
        _server.Database.Execute("INSERT INTO blocks (player, blocked) VALUES (?1, ?2) ON CONFLICT DO NOTHING", user, other);
        return Reply.Ok();
    }

    IReadOnlyList<string> Of(string user) => _server.Database.List("SELECT blocked FROM blocks WHERE player = ?1", row => row.GetString(0), user);

    JsonArray Ids(string user) => new([.. Of(user).Select(id => (JsonNode)id)]);
}
