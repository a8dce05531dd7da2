/*
 * Works out which reminders the player should get, and in how many seconds, from what the game
 * knows of him now. FindAll is the way in: it joins the results of five private iterators, for
 * offers, the streak, videos, tasks and contests, and any of them may yield nothing. The contests
 * lean on OfTournament and BeforeStart, which can also be called from outside. Nothing is stored
 * or scheduled here, so a caller has to ask again once things have changed.
 */
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy;
using Quillmoor.Lobby;
using Quillmoor.Rewards.Streaks;
using Quillmoor.Rewards.Tasks;

namespace Quillmoor.Guidance;

/// <summary>Something that the player would want to know.</summary>
/// <param name="Key">Names it: of each there is one.</param>
/// <param name="Delay">In how many seconds.</param>
/// <param name="Title">What it is about.</param>
/// <param name="Text">What he reads.</param>
public sealed record Reminder(string Key, long Delay, string Title, string Text)
{
    const long Minute = 60, Hour = 3600;

    /// <summary>All that there is to remember, as things stand now: for a newcomer who still looks for a name, nothing.</summary>
    public static IEnumerable<Reminder> FindAll()
    {
        if (!User.instance.HasName()) return [];
        // Read once and cut to whole seconds, so that offers and videos count from the same
        // moment; the other groups get time spans that are already relative.
        var now = (long)User.Now;
        // The spreads run the iterators to their end here, so the caller holds a finished list and
        // not a query that would read later state.
        return [.. _OfOffers(now), .. _OfStreak(), .. _OfVideos(now), .. _OfTasks(), .. _OfContests()];
    }

    /// <summary>Before the last hour, in which wins earn more, and before the end.</summary>
    public static IEnumerable<Reminder> OfTournament(long secondsLeft, long heat)
    {
        const string name = "TRNM_HEAT_MODE_REMINDER_1MIN";
        // With 7200 seconds left and a heat of 3600, beforeHeat is 3600 and the first reminder is
        // due in 3540; BeforeStart then adds the end's own at 3600 and 7140.
        var (title, beforeHeat) = (Term("profile_panel/tournament_title_profile"), secondsLeft - heat);
        if (beforeHeat > Minute) yield return new(name, beforeHeat - Minute, title, _Text(name, User.instance.info.name));
        foreach (var reminder in BeforeStart("TRNM_END_REMINDER", "", secondsLeft, title)) yield return reminder;
    }

    /// <summary>An hour before something begins, and a minute before it; what is over already is left out.</summary>
    public static IEnumerable<Reminder> BeforeStart(string name, string number, long secondsLeft, string title)
    {
        // In the local mode the early reminder comes two minutes ahead instead of an hour, but
        // keeps the 1HR key and text.
        var longBefore = __Config.MODE == ConfigModes.Local ? 2 * Minute : Hour;
        foreach (var (seconds, moment) in new[] { (longBefore, "1HR"), (Minute, "1MIN") })
        {
            // Keeps the delay above zero: with 1800 seconds left the hour is skipped, and the
            // minute's reminder is due in 1740.
            if (secondsLeft <= seconds) continue;
            var text = _Text($"{name}_{moment}", User.instance.info.name);
            // The number goes into the key only, so that several events share one text and still
            // have separate keys.
            yield return new($"{name}_{moment}{number}", secondsLeft - seconds, title, text);
        }
    }

    static IEnumerable<Reminder> _OfOffers(long now)
    {
        // A sale without an end has nothing to count towards, and is passed over.
        if (Offers.GetActiveSale() is { } sale && sale.As(OfferTerms.Read).End is { } end)
        {
            var name = LocalizationHandler.GetLocaleDynaConf(sale, "n");
            yield return new("SALE", end - now - Hour, name, _Text("SALE_END", name));
        }

        if (AnyTimeBonus.Find() is { SecondsLeft: > 0 } bonus)
        {
            var name = LocalizationHandler.GetLocaleDynaConf(Items.instance.GetItemByName("ANYTIME_BONUS")!, "n");
            // The amount is read from a copy whose interval has fully elapsed, so the text names
            // what will be there when the reminder comes, not what has gathered so far.
            var chips = (bonus with { Elapsed = bonus.Interval }).Amount.ToString("N0");
            yield return new("ANYTIME_BONUS", bonus.SecondsLeft, name, _Text("INSTANT_BONUS_COLLECT", chips));
        }

        var lastPurchase = User.instance.info.lastPurchaseTime;
        // If NPOD is 86400 and the purchase was 7200 seconds ago, this gives 75600, an hour before
        // the offer ends. A lastPurchase of zero yields no reminder.
        var left = lastPurchase + Items.instance.GetGameConfig("NPOD", 0) - now - Hour;
        if (lastPurchase > 0 && left >= 1)
            yield return new("NEXT_PURCHASE_OFFER", left, Term("market/next_purchase_offer"), _Text("NEXT_PURCHASE_OFFER_EXPIRE", ""));
    }

    static IEnumerable<Reminder> _OfStreak()
    {
        // An empty ladder stops here, before Days is indexed by Current.
        if (Streak.Daily is not { Days.Count: > 0 } streak) yield break;
        var (title, day) = (Term("dailystreak/title"), LocalizationHandler.GetLocaleDynaConf(streak.Days[streak.Current], "n"));
        // Zero counts too: a day that can be collected now gives a reminder without delay.
        if (streak.SecondsLeft >= 0)
            yield return new("DS_COLLECT_READY", streak.SecondsLeft, title, _Text("DAILY_STREAK_COLLECT", day));
        // who has begun the ladder falls back to its first day
        if (streak is { Current: > 0, SecondsToRemind: > 0 })
            yield return new("DS_COLLECT_EXPIRE", streak.SecondsToRemind, title, _Text("DAILY_STREAK_EXPIRE", day));
    }

    /// <summary>The time without videos ends.</summary>
    static IEnumerable<Reminder> _OfVideos(long now)
    {
        var free = User.instance.info.noAdSubscriptionValidTillTime - now;
        if (free <= 0) yield break;
        // The pattern binds the difference only when it is positive. By default this comes six
        // hours before the end: with 30000 seconds free, lastDay is 8400 and lastHour below is
        // 26400.
        if (free - Items.instance.GetGameConfig("NND", 21600) is > 0 and var lastDay)
        {
            yield return new("NO_AD_SUBSCRIPTION_LAST_DAY_REMINDER", lastDay,
                Term("notifications/no_ads_day_title"), Term("notifications/no_ads_day"));
        }
        if (free - Items.instance.GetGameConfig("NNH", 3600) is > 0 and var lastHour)
        {
            yield return new("NO_AD_SUBSCRIPTION_LAST_HOUR_REMINDER", lastHour,
                Term("notifications/no_ads_hour_title"), Term("notifications/no_ads_hour"));
        }
    }

    /// <summary>The evening's word on what is still to do or to collect, and the next day's, if he hasn't come by noon.</summary>
    static IEnumerable<Reminder> _OfTasks()
    {
        var (tasks, left) = (TaskOfDay.Today, User.instance.dailyTask.GetDailyTaskTimeRemaining());
        // One lies before the tasks' reset, the other after it: with 36000 seconds left, a DTNT of
        // 10800 and a DTRI of 86400, evening is 25200 and noon 79200.
        var (evening, noon) = (left - Items.instance.GetGameConfig("DTNT", 0), left + Items.instance.GetGameConfig("DTRI", 0) / 2);
        // A task with a count of zero goes before a reward to collect. Both branches use the same
        // key, so at most one of them is yielded; if neither fits, only the noon reminder remains.
        if (tasks.Any(task => task.Count == 0))
        {
            yield return new("DAILY_TASK", evening,
                Term("notifications/dytwt"), Term("notifications/complete_daily_challenge_reset"));
        }
        else if (tasks.Any(task => task.IsCompleted))
        {
            yield return new("DAILY_TASK", evening,
                Term("notifications/unclaimed_rewards"), Term("notifications/claimed_daily_challenges_reward"));
        }
        yield return new("DAILY_TASK_REMINDER", noon,
            Term("notifications/going_to_hold_fold"), Term("notifications/dailychallenges_active"));
    }

    static IEnumerable<Reminder> _OfContests()
    {
        if (TournamentManager.instance.currentTournament is { } tournament)
        {
            var title = Term("profile_panel/tournament_title_profile");
            foreach (var reminder in BeforeStart("TRNM_START_REMINDER", "", tournament.GetTimeTillStart(), title)) yield return reminder;
            // The product is cut to whole seconds, as OfTournament counts in long.
            var heat = (long)(tournament.heatModeDuration * tournament.heatModeDurationMultiplier);
            foreach (var reminder in OfTournament(tournament.GetTimeTillEnd(), heat)) yield return reminder;
        }

        var showdowns = ShowdownManager.instance.GetShowdownList()
            .Where(showdown => showdown.ShowdownInfo.status == ShowdownInfo.SigningUp);
        // Counting from one gives keys such as SHDW_START_REMINDER_1HR_1. The number is the place
        // in the filtered list, so it can pass to another showdown when the list changes.
        foreach (var (place, showdown) in showdowns.Index())
        {
            var (left, title) = (showdown.ShowdownInfo.GetTimeTillStart(), Term("notifications/showdown"));
            foreach (var reminder in BeforeStart("SHDW_START_REMINDER", $"_{place + 1}", left, title)) yield return reminder;
        }
    }

    /// <summary>
    /// A text missing from the catalogue becomes an empty string, and the reminder is still
    /// yielded.
    /// </summary>
    static string _Text(string name, string value) => Items.instance.GetLanguageItem(name) is { } text
        ? LocalizationHandler.GetLocaleDynaConf(text, "v", new Dictionary<string, string?> { ["0"] = value })
        : "";
}
