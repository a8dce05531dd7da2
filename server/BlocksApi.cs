namespace Quillmoor.Server;

/// <summary>Who may not write on a player's wall.</summary>
sealed class BlocksApi
{
    readonly GameServer _server;

    public BlocksApi(GameServer server)
    {
        _server = server;
        server.Api.Add("feed/block_user", call => Change(call, "INSERT INTO blocks (wall, player) VALUES (?1, ?2) ON CONFLICT DO NOTHING"));
        server.Api.Add("feed/unblock_user", call => Change(call, "DELETE FROM blocks WHERE wall = ?1 AND player = ?2"));
    }

    /// <summary>Those who are blocked on a player's own wall.</summary>
    public static JsonArray On(GameServer server, string wall) =>
        new([.. server.Database.List("SELECT player FROM blocks WHERE wall = ?1", row => (JsonNode)row.GetString(0), wall)]);

    /// <summary>Only the owner of a wall decides who writes there.</summary>
    Reply Change(Call call, string sql)
    {
        string player = call.Text("ouid");
        if (call.Text("type") != "profile_comments" || call.Text("touid") != call.User || player == call.User || !_server.Players.Exists(player))
        {
            return Reply.Error("iid");
        }

        _server.Database.Execute(sql, call.User, player);
        return Reply.Ok();
    }
}
