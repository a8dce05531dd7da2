namespace Quillmoor.Server.Social;

/// <summary>What a player has achieved, for everybody who opens his profile: levels, badges, records, prizes and clubs.</summary>
sealed class Career
{
    readonly Feeds _feeds;

    public Career(GameServer server, Feeds feeds)
    {
        _feeds = feeds;
        server.On<LevelReached>(reached => Add(reached.User, new JsonObject { ["t"] = "lu", ["l"] = reached.Level }));
        server.On<BadgeEarned>(earned => Add(earned.User, new JsonObject { ["t"] = "ach", ["iid"] = earned.Badge }));
        server.On<RecordSet>(record => server.After(record.Shown, () =>
            Add(record.User, new JsonObject { ["t"] = record.Kind, [record.Kind == "bw" ? "bwi" : "bh"] = record.Hand.DeepClone() })));
        server.On<SitNGoOver>(over =>
        {
            if (over.Prize > 0)
            {
                Add(over.User, HandTales.PrizeOf(over));
            }
        });
        feeds.Added += (type, user, entry) =>
        {
            if (type == FeedRules.BoardRewards)
            {
                Add(user, entry["n"]!.DeepClone().AsObject());
            }
        };
        server.On<ClubEntered>(entered => Add(entered.User, new JsonObject { ["t"] = entered.IsFounder ? "clc" : "clmj", ["clid"] = entered.Clan, ["n"] = entered.Name }, entered.Time));
    }

    void Add(string user, JsonObject facts, double? at = null) => _feeds.Add(FeedRules.Careers, user, user, new JsonObject { ["n"] = facts }, at);
}
