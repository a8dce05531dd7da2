/*
 * Keeps rewards as rows in the database until their player collects them, and pays them into his
 * account then. Add stores a row and pushes it to the player; Show lists the rows of one kind;
 * Collect and CollectAll both pay through Take, which also marks the rows as collected. Answers
 * about collecting carry fresh badge counts, so these have to be read after Take has run.
 */
using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Rewards that wait until their player collects them, in a list for each kind: gifts of buddies, prizes of events.</summary>
public sealed class RewardFeeds
{
    // the kinds, and the badge that counts what waits
    static readonly Dictionary<string, string> _badges = new()
    {
        ["mob_gifts"] = "mg", ["tournament_rewards"] = "trnm", ["leaderboard_rewards"] = "lbrwc", ["clan_rewards"] = "clrwc", ["showdown_rewards"] = "shdwrwc",
    };

    const long SecondsRemembered = 30 * 86_400;

    readonly GameServer _server;

    internal RewardFeeds(GameServer server)
    {
        _server = server;
        server.Api.Add("feed/get_feeds", Show);
        server.Api.Add("feed/collect_reward", Collect);
        server.Api.Add("feed/collect_all_rewards", CollectAll);
        server.SigningIn += (user, reply) => reply.With("_lat", Badges(user, _badges.Keys));
    }

    /// <summary>Puts a reward into a player's list and tells him.</summary>
    /// <param name="user">The player.</param>
    /// <param name="kind">The list.</param>
    /// <param name="from">Who gave it.</param>
    /// <param name="what">What it is, with the amounts as "dbup"; its "t" names the event.</param>
    public void Add(string user, string kind, string from, JsonObject what)
    {
        // Only collected rewards are cleared away, 30 days after they were given, not after they
        // were collected. What still waits stays, however old it is.
        _server.Database.Execute("DELETE FROM rewards WHERE player = ?1 AND collected = 1 AND at < ?2", user, (long)_server.Now - SecondsRemembered);
        _server.Database.Execute("INSERT INTO rewards (player, kind, sender, what, at) VALUES (?1, ?2, ?3, ?4, ?5)", user, kind, from, what.ToJsonString(), (long)_server.Now);
        // The row is in by now, so the badge counts it. The reward is cloned because a JSON node
        // can have only one parent, and the caller's object may already have one.
        _server.Events.ToPlayer(user, "user_update", new JsonObject
        {
            ["a"] = "ingamepush", ["_lsui"] = _server.Players.Public([from]), ["_lat"] = Badges(user, [kind]),
            ["d"] = new JsonObject { ["f"] = from, ["n"] = what.DeepClone() },
        });
    }

    Reply Show(Call call)
    {
        string kind = call.Text("type");
        // A player can look only at his own lists, so "touid" has to name the caller himself.
        if (!_badges.ContainsKey(kind) || call.Text("touid") != call.User)
        {
            return Reply.Error("nf");
        }

        Entry[] entries = Entries(call.User, kind);
        return Reply.Ok().With(kind, new JsonArray([.. entries.Select(entry => entry.ToJson())])).With("_lsui", _server.Players.Public(entries.Select(entry => entry.Sender)));
    }

    Reply Collect(Call call)
    {
        string kind = call.Text("type");
        // The key is searched among the caller's own rows only, and a collected one does not
        // match, so asking again for the same reward gives "nf" and no second payment.
        if (Entries(call.User, kind).FirstOrDefault(entry => entry.Key == call.Number("k") && !entry.IsCollected) is not { } reward)
        {
            return Reply.Error("nf");
        }

        Dictionary<string, long> gain = Take(call.User, [reward]);
        // The entry was read before Take marked its row, so the flag is set on a copy for the
        // answer.
        return Reply.Ok().With("_fdrw", new JsonObject { ["dbup"] = Amounts.ToJson(gain) })
            .With("_newval", (reward with { IsCollected = true }).ToJson()).With("_lat", Badges(call.User, [kind]));
    }

    Reply CollectAll(Call call)
    {
        string kind = call.Text("type");
        Entry[] open = [.. Entries(call.User, kind).Where(entry => !entry.IsCollected)];
        Reply reply = Reply.Ok();
        // With nothing open the answer is still good, but has no "_fdrwca", only the badges.
        if (open.Length > 0)
        {
            reply.With("_fdrwca", new JsonObject { ["dbup"] = Amounts.ToJson(Take(call.User, open)) });
        }

        return reply.With("_lat", Badges(call.User, [kind]));
    }

    Dictionary<string, long> Take(string user, Entry[] rewards)
    {
        // Amounts of the same key are added up, so that Give gets each key once: rewards of 100
        // and 50 "c" become one entry of 150.
        Dictionary<string, long> gain = rewards.SelectMany(reward => reward.Gain).GroupBy(part => part.Key, part => part.Value).ToDictionary(part => part.Key, part => part.Sum());
        _server.Players.Give(user, gain);
        foreach (Entry reward in rewards)
        {
            _server.Database.Execute("UPDATE rewards SET collected = 1 WHERE id = ?1", reward.Key);
        }

        return gain;
    }

    Entry[] Entries(string user, string kind) => [.. _server.Database.List(
        "SELECT id, sender, what, at, collected FROM rewards WHERE player = ?1 AND kind = ?2 ORDER BY id",
        row => new Entry(row.GetInt64(0), row.GetString(1), row.GetString(2), row.GetInt64(3), row.GetInt64(4) == 1), user, kind)];

    /// <summary>
    /// Kinds without a badge are left out, and a kind with nothing waiting is reported as 0, which
    /// lets the game clear its badge.
    /// </summary>
    JsonObject Badges(string user, IEnumerable<string> kinds) => new(kinds.Where(_badges.ContainsKey).Select(kind => KeyValuePair.Create(_badges[kind],
        (JsonNode?)_server.Database.Get<long>("SELECT count(*) FROM rewards WHERE player = ?1 AND kind = ?2 AND collected = 0", user, kind))));

    sealed record Entry(long Key, string Sender, string What, long At, bool IsCollected)
    {
        /// <summary>
        /// A reward without "dbup" gives an empty gain and can still be collected. The stored text
        /// itself has to be a JSON object, and its amounts whole numbers.
        /// </summary>
        public IEnumerable<KeyValuePair<string, long>> Gain =>
            (Json.Object(What)!["dbup"] as JsonObject ?? []).Select(part => KeyValuePair.Create(part.Key, (long)part.Value!));

        public JsonObject ToJson()
        {
            var json = new JsonObject { ["k"] = Key.ToString(CultureInfo.InvariantCulture), ["f"] = Sender, ["t"] = At, ["n"] = Json.Object(What) };
            if (IsCollected)
            {
                json["_c"] = 1;
            }

            return json;
        }
    }
}
