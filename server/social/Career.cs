/*
 * Turns events of the server into entries of each player's career feed, by way of _Add. House
 * players get an invented past instead of an empty feed, once at the start and again whenever
 * somebody opens a feed of theirs that is empty. Leaderboard rewards are copied over from their
 * own feed as they are added.
 */
namespace Quillmoor.Server.Social;

/// <summary>What a player has achieved, for everybody who opens his profile: levels, badges, records, prizes and clubs.</summary>
sealed class Career
{
    const int SecondsPerDay = 86_400;

    readonly Feeds _feeds;

    public Career(GameServer server, Feeds feeds)
    {
        _feeds = feeds;
        server.Run(() =>
        {
            foreach (var player in server.Catalogue.HousePlayers) _TellPast(server, player.Id);
        });
        server.On<LevelReached>(reached => _Add(reached.User, new JsonObject { ["t"] = "lu", ["l"] = reached.Level }));
        server.On<BadgeEarned>(earned => _Add(earned.User, new JsonObject { ["t"] = "ach", ["iid"] = earned.Badge }));
        // The entry waits until the time in Shown. The hand is cloned because a JSON node can have
        // only one parent.
        server.On<RecordSet>(record => server.AfterOrAtEnd(record.Shown, () =>
            _Add(record.User, new JsonObject { ["t"] = record.Kind, [record.Kind == "bw" ? "bwi" : "bh"] = record.Hand.DeepClone() })));
        server.On<SitNGoOver>(over =>
        {
            if (over.Prize > 0) _Add(over.User, HandTales.PrizeOf(over));
        });
        // Feeds.Get raises Opening before it reads, so the past added here is already in that same
        // answer.
        feeds.Opening += (type, user) =>
        {
            if (type == FeedRules.Careers && HousePlayer.IsOne(user) && server.Players.Exists(user)) _TellPast(server, user);
        };
        // _Add raises Added again, but with the type Careers, so this doesn't loop. The entry must
        // have "n"; its time is kept.
        feeds.Added += (type, user, entry) =>
        {
            if (type == FeedRules.BoardRewards) _Add(user, entry["n"]!.DeepClone().AsObject(), (long)entry["t"]!);
        };
        server.On<ClubEntered>(entered => _Add(entered.User, new JsonObject
        {
            ["t"] = entered.IsFounder ? "clc" : "clmj", ["clid"] = entered.Clan, ["n"] = entered.Name,
        }, entered.Time));
    }

    /// <summary>The house's people had played for long before anybody met them.</summary>
    void _TellPast(GameServer server, string player)
    {
        // One entry of any kind is enough to stop here, so the past isn't told twice.
        if (_feeds.Latest(FeedRules.Careers, player, 1).Count > 0) return;
        if (server.Players.Get(player, Part.Info, "bh") is { } hand)
        {
            // At least 20 days back, while a level without news is set less than 20 days back, so
            // the hand comes out older.
            var drawn = server.Now - Random.Shared.Next(20 * SecondsPerDay, 200 * SecondsPerDay);
            _Add(player, new JsonObject { ["t"] = "bh", ["bh"] = hand }, drawn);
        }

        // everybody may have heard of it already
        var news = _feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 50)
            .Find(entry => entry["f"]?.ToString() == player && entry["n"]?["t"]?.ToString() == "lu");
        // Latest lists the newest first, so this is the time of his last level in the world's
        // news, if it is among the latest 50 entries. That way both feeds give the same time.
        var reached = (double?)news?["t"] ?? server.Now - Random.Shared.Next(SecondsPerDay, 20 * SecondsPerDay);
        _Add(player, new JsonObject { ["t"] = "lu", ["l"] = server.Players.LevelOf(player) }, reached);
    }

    void _Add(string user, JsonObject facts, double? at = null) => _feeds.Note(FeedRules.Careers, user, user, facts, at);
}
