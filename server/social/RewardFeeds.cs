namespace Quillmoor.Server.Social;

/// <summary>Rewards wait in feeds of their own until their player collects them: gifts of buddies, prizes of events.</summary>
public sealed class RewardFeeds
{
    // the badge that counts what waits in a feed
    static readonly Dictionary<string, string> _badges = new()
    {
        [FeedRules.Gifts] = "mg",
        [FeedRules.ClanRewards] = "clrwc",
        [FeedRules.TournamentRewards] = "trnm",
        [FeedRules.ShowdownRewards] = "shdwrwc",
        [FeedRules.BoardRewards] = "lbrwc",
    };

    readonly GameServer _server;
    readonly Feeds _feeds;

    internal RewardFeeds(GameServer server, Feeds feeds)
    {
        (_server, _feeds) = (server, feeds);
        server.Api.Add("feed/collect_reward", _Collect);
        server.Api.Add("feed/collect_all_rewards", _CollectAll);
        server.SigningIn += (user, reply) => reply.With("_lat", _Badges(user, _badges.Keys));
        server.Events.Come += (user, news) => news["_lat"] = _Badges(user, _badges.Keys);
    }

    /// <summary>Puts a reward into a player's feed and tells him.</summary>
    /// <param name="user">The player.</param>
    /// <param name="type">The feed's type.</param>
    /// <param name="from">Who gave it; "" for nobody.</param>
    /// <param name="what">What it is, with the amounts as "dbup"; its "t" names the event.</param>
    /// <param name="at">When he has won it; now if nothing is said.</param>
    public void Add(string user, string type, string from, JsonObject what, double? at = null)
    {
        var (entry, told) = (_feeds.Note(type, user, from, what, at), what.DeepClone().AsObject());
        told["feedObj"] = entry; // he can collect it at once
        _server.Events.Show(user, from, told, new JsonObject { ["_lat"] = _Badges(user, [type]) });
    }

    Reply _Collect(Call call)
    {
        var type = call.Text("type");
        if (_feeds.Find(type, call.User, call.Text("k")) is not { } entry || !_IsWaiting(type, entry)) return Reply.Error("rdne");
        var reward = _Take(call.User, type, entry);
        return Reply.Ok().With("_fdrw", reward).With("_newval", entry).With("_lat", _Badges(call.User, [type]));
    }

    Reply _CollectAll(Call call)
    {
        var type = call.Text("type");
        var sum = new Dictionary<string, long>();
        foreach (var entry in Waiting(call.User, type))
        {
            foreach (var (currency, amount) in Amounts.Read(_Take(call.User, type, entry)["dbup"]))
                sum[currency] = sum.GetValueOrDefault(currency) + amount;
        }
        var reply = Reply.Ok().With("_lat", _Badges(call.User, [type]));
        return sum.Count == 0 ? reply : reply.With("_fdrwca", new JsonObject { ["dbup"] = Amounts.ToJson(sum) });
    }

    /// <summary>True for a reward that nobody has taken. Other events tell of amounts, too, but give nothing.</summary>
    static bool _IsWaiting(string type, JsonObject entry) => FeedRules.IsReward(type) && entry["_c"] is null;

    /// <summary>What waits for a player, the oldest first.</summary>
    public JsonObject[] Waiting(string user, string type) =>
        [.. _feeds.Get(type, user, user).OfType<JsonObject>().Where(entry => _IsWaiting(type, entry))];

    JsonObject _Badges(string user, IEnumerable<string> types) =>
        Json.Map(types.Where(_badges.ContainsKey), type => _badges[type], type => Waiting(user, type).Length);

    /// <summary>Gives a player what an entry holds, and marks it as taken.</summary>
    JsonObject _Take(string user, string type, JsonObject entry)
    {
        var reward = new JsonObject();
        if (entry["n"]?["dbup"] is JsonObject amounts) reward = _server.Rewards.Give(user, Amounts.Read(amounts).ToDictionary());
        if (entry["n"]?["dbiu"] is JsonObject items)
        {
            foreach (var (item, count) in Amounts.Read(items)) _server.Players.GiveItem(user, long.Parse(item["item:".Length..]), count);
            reward["dbiu"] = items.DeepClone();
        }
        if (type == FeedRules.BadgeRewards) _server.Players.Add(user, "qrwc", -1); // the number on the badges' button
        entry["_c"] = 1;
        _feeds.Store(entry);
        return reward;
    }
}
