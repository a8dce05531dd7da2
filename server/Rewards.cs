using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Prizes that wait until their player collects them. Each is paid once.</summary>
public sealed class Rewards
{
    public const string Tournaments = "tournament_rewards";

    // under which key the game learns how many of a kind wait
    static readonly Dictionary<string, string> _counts = new()
    {
        [Tournaments] = "trnm", ["showdown_rewards"] = "shdwrwc", ["clan_rewards"] = "clrwc", ["leaderboard_rewards"] = "lbrwc", ["mob_gifts"] = "mg",
    };

    readonly GameServer _server;

    internal Rewards(GameServer server)
    {
        _server = server;
        server.Api.Add("feed/collect_reward", Collect);
        server.SigningIn += (user, reply) => reply.With("_lat", CountsOf(user));
    }

    /// <summary>Lays a prize aside.</summary>
    /// <param name="user">The player.</param>
    /// <param name="type">The list in which he finds it.</param>
    /// <param name="key">What it is for: nobody gets a second one for the same.</param>
    /// <param name="note">What it says; its "dbup" is paid.</param>
    /// <returns>The entry, or null if he has had it already.</returns>
    public JsonObject? Add(string user, string type, string key, JsonObject note) =>
        _server.Database.Execute("INSERT OR IGNORE INTO rewards (player, type, key, note, at) VALUES (?1, ?2, ?3, ?4, ?5)",
            user, type, key, note.ToJsonString(), (long)_server.Now) > 0 ? Entry(key, note, (long)_server.Now) : null;

    /// <summary>What waits for a player, the oldest first.</summary>
    public IReadOnlyList<JsonObject> Waiting(string user, string type) => _server.Database.List(
        "SELECT key, note, at FROM rewards WHERE player = ?1 AND type = ?2 AND taken = 0 ORDER BY at",
        row => Entry(row.GetString(0), JsonNode.Parse(row.GetString(1))!.AsObject(), row.GetInt64(2)), user, type);

    /// <summary>Everybody who got a prize for the same thing.</summary>
    public IReadOnlyList<(string User, JsonObject Note)> Of(string type, string key) => _server.Database.List(
        "SELECT player, note FROM rewards WHERE type = ?1 AND key = ?2", row => (row.GetString(0), JsonNode.Parse(row.GetString(1))!.AsObject()), type, key);

    /// <summary>How many of each kind wait, as the game counts them.</summary>
    public JsonObject CountsOf(string user)
    {
        Dictionary<string, long> waiting = _server.Database.List("SELECT type, count(*) FROM rewards WHERE player = ?1 AND taken = 0 GROUP BY type",
            row => (Type: row.GetString(0), Count: row.GetInt64(1)), user).ToDictionary(entry => entry.Type, entry => entry.Count);
        return new JsonObject(_counts.Select(count => KeyValuePair.Create(count.Value, (JsonNode?)waiting.GetValueOrDefault(count.Key))));
    }

    static JsonObject Entry(string key, JsonObject note, long at) => new() { ["k"] = key, ["t"] = at, ["n"] = note.DeepClone() };

    Reply Collect(Call call)
    {
        JsonObject? entry = Waiting(call.User, call.Text("type")).FirstOrDefault(entry => entry["k"]!.ToString() == call.Text("k"));
        if (entry == null)
        {
            return Reply.Error("nf");
        }

        _server.Database.Execute("UPDATE rewards SET taken = 1 WHERE player = ?1 AND type = ?2 AND key = ?3", call.User, call.Text("type"), call.Text("k"));
        JsonObject prize = entry["n"]!["dbup"] as JsonObject ?? [];
        _server.Players.Give(call.User, prize.Select(amount => KeyValuePair.Create(amount.Key, long.Parse(amount.Value!.ToString(), CultureInfo.InvariantCulture))));
        entry["_c"] = 1;
        return Reply.Ok().With("_fdrw", new JsonObject { ["dbup"] = prize.DeepClone() }).With("_newval", entry).With("_lat", CountsOf(call.User));
    }
}
