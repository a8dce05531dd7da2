namespace Quillmoor.Competitions.Showdowns;

/// <summary>The times, the state and the rules of a showdown. Times are seconds of the server's clock, -1 for what is not known.</summary>
public sealed class ShowdownInfo
{
    public const string SigningUp = "", Seating = "a", Running = "r", Ended = "e", Cancelled = "c";

    RankTable _rankRewards = new(null);

    /// <summary>Sign-up ends and the tables open.</summary>
    public long timeStart;

    /// <summary>The first hand.</summary>
    public long timeKickStart = -1;

    public long timeEnd;

    /// <summary>How far it is: players sign up, take their seats, play; or it has ended or was cancelled.</summary>
    public string? status;

    public int playerRegesteredCount, playerJoinedCount, playerPaticipatedCount;
    public long roomsCount, roomsCreatedCount;
    public JsonArray? winners;

    public Items.ItemConf? itemConf { get; private set; }

    /// <summary>The table that it is played at.</summary>
    public Items.ItemConf? linkedTableConfig { get; private set; }

    // its rules, as the catalogue has them
    public long joinTimeLimit => _Rules.Long("jtl", 0);
    public long rejoinTimeLimit => _Rules.Long("rtl", 0);
    public long maximumPlayerLimit => _Rules.Long("mpl", 0);
    public long minimumPlayerLimit => _Rules.Long("mnpl", 0);
    public long rejoinCount => _Rules.Long("rc", 0);
    public long anteStartLevel => _Rules.Long("asl", 1);

    /// <summary>Seconds of one blind level.</summary>
    public long levelUpgradeTime => _Rules.Long("ti", 300);

    /// <summary>The sum of all percentages of the pool.</summary>
    public long totalRewardPercentage => _rankRewards.Sum();

    public bool IsLive => status is Seating or Running;

    public bool IsOver => status is Ended or Cancelled;

    /// <summary>Nobody has signed up or taken a seat yet.</summary>
    public bool IsEmpty => (playerRegesteredCount, playerJoinedCount, playerPaticipatedCount) is (0, 0, 0);

    public long KickStart => timeKickStart == -1 ? timeStart + joinTimeLimit : timeKickStart;

    static long _Now => (long)User.Now;

    JsonObject? _Rules => itemConf?.Settings;

    /// <summary>Takes over what has changed. The rules are read once and stay.</summary>
    public void UpdateData(JsonObject info)
    {
        timeStart = info.Long("ta", timeStart);
        timeKickStart = info.Long("tr", timeKickStart);
        timeEnd = info.Long("te", timeEnd);
        status = info.Text("s") ?? status;
        playerRegesteredCount = info.Int("mc_r", playerRegesteredCount);
        playerJoinedCount = info.Int("mc_j", playerJoinedCount);
        playerPaticipatedCount = info.Int("mc_p", playerPaticipatedCount);
        roomsCount = info.Int("rc", (int)roomsCount);
        roomsCreatedCount = info.Int("rc_c", (int)roomsCreatedCount);
        winners = info["winners"] as JsonArray ?? winners;
        if (itemConf is null && info.Long("item_id") is { } item) _ReadRules(Items.instance.GetItem((int)item));
    }

    public long GetTimeTillStart() => timeStart - _Now;

    public long GetJoinTimeLimit() => timeStart + joinTimeLimit - _Now;

    public long GetRunningTime() => _Now - KickStart;

    public long GetReJoinTimeLimit() => KickStart + rejoinTimeLimit - _Now;

    public long GetTimeDuration() => timeEnd - KickStart;

    public long GetMinimumCashPool() => minimumPlayerLimit * (linkedTableConfig?.pokerTableInfo?.maxBuyIn ?? 0);

    /// <summary>The part of the pool that a rank wins, in percent.</summary>
    public long GetRewardPercentage(int rank) => _rankRewards.Of(rank).GetValueOrDefault("c");

    void _ReadRules(Items.ItemConf? item)
    {
        itemConf = item;
        linkedTableConfig = Items.instance.GetItem(_Rules.Text("lt"));
        _rankRewards = new RankTable(_Rules?["rrp"] as JsonObject);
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
