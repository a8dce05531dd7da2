namespace Quillmoor.Competitions.Showdowns;

/// <summary>The times, the state and the rules of a showdown. Times are seconds of the server's clock, -1 for what is not known.</summary>
public sealed class ShowdownInfo
{
    RankTable _rankRewards = new(null);

    /// <summary>Sign-up ends and the tables open.</summary>
    public long timeStart;

    /// <summary>The first hand.</summary>
    public long timeKickStart = -1;

    public long timeEnd;

    /// <summary>"" while players sign up, "a" while they take their seats, "r" running, "e" ended, "c" cancelled.</summary>
    public string? status;

    public int playerRegesteredCount, playerJoinedCount, playerPaticipatedCount;
    public long roomsCount, roomsCreatedCount;
    public JsonArray? winners;

    public Items.ItemConf? itemConf { get; private set; }

    /// <summary>The table that it is played at.</summary>
    public Items.ItemConf? linkedTableConfig { get; private set; }

    public long joinTimeLimit { get; private set; }
    public long rejoinTimeLimit { get; private set; }
    public long maximumPlayerLimit { get; private set; }
    public long minimumPlayerLimit { get; private set; }
    public long rejoinCount { get; private set; }
    public long anteStartLevel { get; private set; } = 1;

    /// <summary>Seconds of one blind level.</summary>
    public long levelUpgradeTime { get; private set; } = 300;

    /// <summary>The sum of all percentages of the pool.</summary>
    public long totalRewardPercentage => _rankRewards.Sum();

    public long KickStart => timeKickStart == -1 ? timeStart + joinTimeLimit : timeKickStart;

    static long _Now => (long)User.Now;

    /// <summary>Takes over what has changed. The rules are read once and stay.</summary>
    public void UpdateData(JsonObject info)
    {
        timeStart = info.Long("ta", timeStart);
        timeKickStart = info.Long("tr", timeKickStart);
        timeEnd = info.Long("te", timeEnd);
        status = JsonFields.ToText(info["s"]) ?? status;
        playerRegesteredCount = info.Int("mc_r", playerRegesteredCount);
        playerJoinedCount = info.Int("mc_j", playerJoinedCount);
        playerPaticipatedCount = info.Int("mc_p", playerPaticipatedCount);
        roomsCount = info.Int("rc", (int)roomsCount);
        roomsCreatedCount = info.Int("rc_c", (int)roomsCreatedCount);
        winners = info["winners"] as JsonArray ?? winners;
        if (itemConf is null && JsonFields.ToLong(info["item_id"]) is { } item) _ReadRules(Items.instance.GetItem((int)item));
    }

    public long GetTimeTillStart() => timeStart - _Now;

    public long GetJoinTimeLimit() => timeStart + joinTimeLimit - _Now;

    public long GetRunningTime() => _Now - KickStart;

    public long GetReJoinTimeLimit() => KickStart + rejoinTimeLimit - _Now;

    public long GetTimeDuration() => timeEnd - KickStart;

    public long GetMinimumCashPool() => minimumPlayerLimit * (linkedTableConfig?.pokerTableInfo?.maxBuyIn ?? 0);

    /// <summary>The part of the pool that a rank wins, in percent.</summary>
    public long GetRewardPercentage(int rank) =>
        _rankRewards.Of(rank).GetValueOrDefault("c");

    void _ReadRules(Items.ItemConf? item)
    {
        itemConf = item;
        var rules = item?.data["C"];
        if (rules is null) return;
        joinTimeLimit = rules.WholeNumber("jtl", 0);
        rejoinTimeLimit = rules.WholeNumber("rtl", 0);
        maximumPlayerLimit = rules.WholeNumber("mpl", 0);
        minimumPlayerLimit = rules.WholeNumber("mnpl", 0);
        rejoinCount = rules.WholeNumber("rc", 0);
        anteStartLevel = rules.WholeNumber("asl", 1);
        levelUpgradeTime = rules.WholeNumber("ti", 300);
        linkedTableConfig = _Referred("lt");
        _rankRewards = new RankTable(rules["rrp"] as JsonObject);

        Items.ItemConf? _Referred(string key) => CatalogueFields.ReferredItem(rules.Text(key)) is { } id ? Items.instance.GetItem(id) : null;
    }
}

/// <summary>The running figures of a showdown.</summary>
public sealed class ShowdownStats
{
    /// <summary>Chips in the prize pool.</summary>
    public long cashPool;

    /// <summary>The blind level, from 1.</summary>
    public long level = 1;

    public void UpdateData(JsonObject stats) => cashPool = stats.Long("c", cashPool);
}
