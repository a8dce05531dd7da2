using Quillmoor.Economy;
using Quillmoor.Rewards;

namespace Quillmoor.Lobby;

/// <summary>A gift that fills up from one time to the next. It may be taken before it is full.</summary>
/// <param name="Chips">What a player of the first level gets when it is full.</param>
/// <param name="Interval">The seconds in which it fills.</param>
/// <param name="Level">The player's level: the gift grows with it.</param>
/// <param name="Elapsed">Seconds since he took the last one.</param>
public readonly record struct AnyTimeBonus(long Chips, long Interval, long Level, long Elapsed)
{
    const long Step = 10;

    /// <summary>The player's own gift as it is now; none where there is no such gift.</summary>
    public static AnyTimeBonus? Find()
    {
        if (Items.instance.GetGroupItem("OFFERS", "ANYTIME_BONUS") is not { } offer) return null;
        var chips = offer.Reward.Long("c", 0);
        var elapsed = (long)User.Now - User.instance.offers.GetValue(offer.itemId, 0);
        return new(chips, offer.Settings.Long("rgi", 0), User.instance.stats.level, elapsed);
    }

    /// <summary>Collects it and shows what it has brought.</summary>
    /// <param name="whenDone">Runs in any case.</param>
    public static void Claim(Action whenDone)
    {
        if (Items.instance.GetItemByName("ANYTIME_BONUS") is not { } offer)
        {
            whenDone();
            return;
        }
        Offers.Claim(offer.itemId, reply =>
        {
            List<StatsCollectReward> rewards = [];
            var given = reply?["_ofcl"];
            if (given?["dbup"] is JsonObject gain) rewards.Add(new(LocalizationHandler.GetLocaleDynaConf(offer, "n"), null, gain));
            if (given?["bonus"] is JsonObject bonus) rewards.Add(LeagueBonus.Of(bonus));
            if (rewards.Count > 0) UIController.ShowStatsCollectWindow(rewards, showWhileInPokerRoom: false);
            whenDone();
        });
    }

    public long SecondsLeft => Math.Max(0, Interval - Elapsed);

    /// <summary>The chips so far, in whole tens.</summary>
    public long Amount => (long)((decimal)Chips * Math.Max(1, Level) * _Filled / Math.Max(1, Interval) / Step) * Step;

    /// <summary>How far it is filled, from 0 to 1; 0 while there is nothing to take.</summary>
    public double Fraction => Amount < Step ? 0 : (double)_Filled / Math.Max(1, Interval);

    long _Filled => Interval <= 0 ? 1 : Math.Clamp(Elapsed, 0, Interval);

    /// <summary>What the player's league adds.</summary>
    /// <param name="percent">May have a fraction.</param>
    public long GetExtra(decimal percent) => (long)(percent * Amount / 100);
}
