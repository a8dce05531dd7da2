/*
 * Keeps feed entries as rows of the feeds table and lets players list and collect their rewards
 * through two API calls. Add stores an entry as uncollected; get_feeds reads a player's own
 * entries back through Entries, oldest key first. Collect marks one as collected, then pays out
 * what its payload promises. Collected entries stay in the table and are still listed, with a
 * mark.
 */
using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Lists of entries, such as the rewards that wait for a player. Each area adds its own kinds.</summary>
sealed class Feeds
{
    /// <summary>
    /// Add takes any type, but both API calls answer "nf" for one that isn't listed here.
    /// </summary>
    static readonly HashSet<string> _rewards = ["tournament_rewards", "showdown_rewards", "clan_rewards", "leaderboard_rewards", "quest_rewards"];

    readonly GameServer _server;

    public Feeds(GameServer server)
    {
        _server = server;
        server.Api.Add("feed/get_feeds", call => _rewards.Contains(call.Text("type")) && call.Text("touid") == call.User
            ? Reply.Ok().With(call.Text("type"), new JsonArray([.. Entries(call.Text("type"), call.User)]))
            : Reply.Error("nf"));
        server.Api.Add("feed/collect_reward", Collect);
    }

    /// <summary>Adds an entry.</summary>
    /// <param name="type">The kind of feed, such as "quest_rewards".</param>
    /// <param name="id">Whose it is.</param>
    /// <param name="payload">What it tells; "t" is its kind, "dbup" what can be collected.</param>
    public void Add(string type, string id, JsonObject payload) =>
        _server.Database.Execute("INSERT INTO feeds (type, id, at, payload, collected) VALUES (?1, ?2, ?3, ?4, 0)", type, id, (long)_server.Now, payload.ToJsonString());

    List<JsonNode> Entries(string type, string id) => _server.Database.List("SELECT k, at, payload, collected FROM feeds WHERE type = ?1 AND id = ?2 ORDER BY k", row =>
    {
        var entry = new JsonObject { ["k"] = row.GetInt64(0).ToString(CultureInfo.InvariantCulture), ["t"] = row.GetInt64(1), ["n"] = JsonNode.Parse(row.GetString(2)) };
        if (row.GetInt64(3) > 0)
        {
            entry["_c"] = 1;
        }

        return (JsonNode)entry;
    }, type, id);

    Reply Collect(Call call)
    {
        string type = call.Text("type");
        // The UPDATE checks and claims in one: it changes no row if the entry is another player's,
        // of another type or already collected, so a repeated call gets "nf" and no second payout.
        if (!_rewards.Contains(type) || call.Number("k") is not { } key || _server.Database.Execute("UPDATE feeds SET collected = 1 WHERE k = ?1 AND type = ?2 AND id = ?3 AND collected = 0", key, type, call.User) == 0)
        {
            return Reply.Error("nf");
        }

        // Read after the update, so the entry in the reply already carries "_c".
        JsonNode entry = Entries(type, call.User).First(entry => entry["k"]!.ToString() == call.Text("k"));
        // Without a "dbup" object the gain is empty, yet the entry counts as collected.
        Dictionary<string, long> gain = (entry["n"]!["dbup"] as JsonObject ?? []).ToDictionary(amount => amount.Key, amount => (long)amount.Value!);
        if (type == "quest_rewards")
        {
            _server.Players.Add(call.User, "qrwc", -1);
        }

        return Reply.Ok().With("_fdrw", _server.Rewards.Give(call.User, gain)).With("_newval", entry);
    }
}
