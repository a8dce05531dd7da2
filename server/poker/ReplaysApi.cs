namespace Quillmoor.Server.Poker;

/// <summary>Gives out recorded hands, with all that was heard of them since.</summary>
sealed class ReplaysApi
{
    const int MostLines = 200;

    /// <summary>Who looks at the same hand twice in this time is told of once.</summary>
    static readonly TimeSpan _visit = TimeSpan.FromDays(1);

    readonly GameServer _server;

    public ReplaysApi(GameServer server)
    {
        _server = server;
        server.Database.Update("bad_lines", """
            CREATE TABLE bad_lines (player TEXT, start INTEGER, until INTEGER NOT NULL, PRIMARY KEY (player, start)) WITHOUT ROWID
            """);
        server.Api.Add("game_replays/get_replay", _Get);
        server.Api.Add("game_replays/log_network_latency", _NoteLine);
        server.On<PlayerErased>(erased =>
        {
            server.Database.Execute("DELETE FROM bad_lines WHERE player = ?1", erased.User);
            HandRecord.ForgetBest(server, erased.User);
        });
    }

    Reply _Get(Call call)
    {
        var id = call.Text("rpid");
        if (HandRecord.Load(_server, id, call.User) is not { } replay) return Reply.Error("nf");
        if (call.Text("rptype") == "best") _TellOwner(id, call.User);
        string[] players = [.. replay["data"]!["seats"]!.AsObject().Select(seat => seat.Value!["u"]!.ToString()).Distinct()];
        if (_LinesOf(players, (long)replay["info"]!["tc"]!, (long)replay["info"]!["te"]!) is { Count: > 0 } lines)
            replay["data"]!["lat_data"] = lines;
        return Reply.Ok().With("_lsui", _server.Players.Public(players.Where(_server.Players.Exists))).With("replay_data", replay);
    }

    /// <summary>A player hears that somebody looks at his best hand or his biggest win, whose ids begin with his own.</summary>
    void _TellOwner(string id, string viewer)
    {
        var end = id.LastIndexOf('_');
        if (end > 0 && id[..end] != viewer)
            _server.Feeds.Notices.Add(id[..end], viewer, new JsonObject { ["t"] = "prrpg", ["wt"] = id[(end + 1)..] }, _visit);
    }

    /// <summary>A game tells afterwards when its line was bad. It may have been in a hand that is still played.</summary>
    Reply _NoteLine(Call call)
    {
        foreach (var line in (Json.Parse(call.Text("lat_data")) as JsonArray ?? []).OfType<JsonObject>().Take(MostLines))
        {
            if (line["st"] is JsonValue from && from.TryGetValue(out long start)
                && line["et"] is JsonValue to && to.TryGetValue(out long end)
                && start > 0 && end > start)
            {
                var until = Math.Min(end, (long)_server.Now);
                _server.Database.Execute("INSERT OR REPLACE INTO bad_lines VALUES (?1, ?2, ?3)", call.User, start, until);
            }
        }
        _server.Database.Execute("""
            DELETE FROM bad_lines WHERE player = ?1
            AND start NOT IN (SELECT start FROM bad_lines WHERE player = ?1 ORDER BY start DESC LIMIT ?2)
            """, call.User, MostLines);
        return Reply.Ok();
    }

    /// <summary>When each of these players had a bad line in that time.</summary>
    JsonObject _LinesOf(IEnumerable<string> players, long start, long end) => new(players
        .Select(player => KeyValuePair.Create(player, (JsonNode?)new JsonArray([.. _server.Database.List(
            "SELECT start, until FROM bad_lines WHERE player = ?1 AND start < ?3 AND until > ?2 ORDER BY start",
            row => (JsonNode)new JsonObject { ["st"] = row.GetInt64(0), ["et"] = row.GetInt64(1) }, player, start, end)])))
        .Where(lines => lines.Value!.AsArray().Count > 0));
}
