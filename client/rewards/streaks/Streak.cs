namespace Quillmoor.Rewards.Streaks;

/// <summary>A ladder of days with rewards; each claim leads one step up.</summary>
/// <param name="Group">Its group in the catalogue.</param>
/// <param name="FirstDay">The ladder's first item.</param>
/// <param name="Name">The beginning of its calls and texts.</param>
/// <param name="RewardKey">What the server answers to a claim.</param>
/// <param name="BonusKey">The league's percentage.</param>
/// <param name="IsMonthly">Goes on for ever; the other one ends with its last day and lapses.</param>
public sealed record Streak(string Group, string FirstDay, string Name, string RewardKey, string BonusKey, bool IsMonthly)
{
    public static Streak Daily { get; } = new("DAILY_STREAK", "DAY_1", "daily", "_dscl", "bp_ds", false);

    public static Streak Monthly { get; } = new("MONTHLY_STREAK", "DAY_01", "monthly", "_mscl", "bp_ms", true);

    public IReadOnlyList<Items.ItemConf> Days => _First?.masteries ?? [];

    /// <summary>So few days that each can be shown large.</summary>
    public bool IsWeek => Days.Count <= 7;

    /// <summary>
    /// When the next reward comes, and what happens to those who miss it. It counts from the last one, not by the days of the
    /// calendar.
    /// </summary>
    public string Description => Term(IsMonthly ? "dailystreak/monthlystreak_description" : "dailystreak/dailystreak_description",
        ("0", TimeSpan.FromSeconds(_Pause).TotalHours), ("1", TimeSpan.FromSeconds(2 * _Pause).TotalHours), ("2", Days.Count));

    /// <summary>Seconds until the next claim; none or fewer when it is open.</summary>
    public long SecondsLeft => _LastClaim + _Pause - (long)User.Now;

    /// <summary>Seconds until half of the time for the next claim has gone by.</summary>
    public long SecondsToRemind => SecondsLeft + _Pause / 2;

    public bool IsOpen => Days.Count > 0 && SecondsLeft <= 0;

    /// <summary>The place of the day that is claimed next.</summary>
    public int Current
    {
        get
        {
            if (Days.Count == 0) return 0;
            if (IsMonthly) return _Level % Days.Count;
            var isLapsed = _LastClaim + 2 * _Pause < User.Now;
            return isLapsed ? 0 : Math.Min(_Level, Days.Count - 1);
        }
    }

    /// <summary>How often the player has been through the whole ladder.</summary>
    public int Rounds => IsMonthly && Days.Count > 0 ? _Level / Days.Count : 0;

    Items.ItemConf? _First => Items.instance.GetGroupItem(Group, FirstDay);

    int _Level => IsMonthly ? User.instance.info.monthlyStreakMasteryLevel : User.instance.info.dailyStreakMasteryLevel;

    long _LastClaim => _First is { } first ? User.instance.offers.list.GetValueOrDefault(first.itemId) : 0;

    long _Pause => _First?.Settings.Long("rgi", 0) ?? 0;

    /// <summary>What a day brings. Chips grow with the player's level; after the first round every day has those of the last.</summary>
    public JsonObject RewardOf(int day)
    {
        var reward = new JsonObject();
        foreach (var (currency, amount) in Days[day].Reward)
            reward[currency] = JsonFields.ToLong(amount) ?? 0;
        var chips = (Rounds > 0 ? Days[^1].Reward : reward).Long("c", 0);
        if (chips > 0) reward["c"] = chips * Math.Max(1, User.instance.stats.level);
        return reward;
    }

    /// <summary>The chips that the player's league adds.</summary>
    public long BonusOf(JsonObject reward)
    {
        var info = User.instance.info;
        if (info.tournamentLeague < 0 || info.tournamentLeagueItemConf is not { } league) return 0;
        return Util.GetPartialRewards(reward, (float)league.Settings.Double(BonusKey, 0), ["c"]).Long("c", 0);
    }
}
