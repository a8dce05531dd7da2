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

    /// <summary>All that there is to remember, as things stand now.</summary>
    public static IEnumerable<Reminder> FindAll()
    {
        var now = (long)User.Now;
        if (Offers.GetActiveSale() is { } sale && sale.As(OfferTerms.Read).End is { } end)
            yield return new("SALE", end - now - Hour, LocalizationHandler.GetLocaleDynaConf(sale, "n"), _Text("SALE_END", LocalizationHandler.GetLocaleDynaConf(sale, "n")));

        if (AnyTimeBonus.Find() is { SecondsLeft: > 0 } bonus)
            yield return new("ANYTIME_BONUS", bonus.SecondsLeft, LocalizationHandler.GetLocaleDynaConf(Items.instance.GetItemByName("ANYTIME_BONUS")!, "n"), _Text("INSTANT_BONUS_COLLECT", (bonus with { Elapsed = bonus.Interval }).Amount.ToString("N0")));

        if (User.instance.info.lastPurchaseTime + Items.instance.GetGameConfig("NPOD", 0) - now - Hour is >= 1 and var offerEnds && User.instance.info.lastPurchaseTime > 0)
            yield return new("NEXT_PURCHASE_OFFER", offerEnds, Term("market/next_purchase_offer"), _Text("NEXT_PURCHASE_OFFER_EXPIRE", ""));

        if (Streak.Daily is { Days.Count: > 0 } streak)
        {
            var day = LocalizationHandler.GetLocaleDynaConf(streak.Days[streak.Current], "n");
            if (streak.SecondsLeft >= 0) yield return new("DS_COLLECT_READY", streak.SecondsLeft, Term("dailystreak/title"), _Text("DAILY_STREAK_COLLECT", day));
            // who has begun the ladder falls back to its first day
            if (streak is { Current: > 0, SecondsToRemind: > 0 }) yield return new("DS_COLLECT_EXPIRE", streak.SecondsToRemind, Term("dailystreak/title"), _Text("DAILY_STREAK_EXPIRE", day));
        }

        if (User.instance.info.noAdSubscriptionValidTillTime - now is > 0 and var free)
        {
            if (free - Items.instance.GetGameConfig("NND", 21600) is > 0 and var lastDay)
                yield return new("NO_AD_SUBSCRIPTION_LAST_DAY_REMINDER", lastDay, Term("notifications/no_ads_day_title"), Term("notifications/no_ads_day"));
            if (free - Items.instance.GetGameConfig("NNH", 3600) is > 0 and var lastHour)
                yield return new("NO_AD_SUBSCRIPTION_LAST_HOUR_REMINDER", lastHour, Term("notifications/no_ads_hour_title"), Term("notifications/no_ads_hour"));
        }

        // the evening's word on what is still to do or to collect
        var (tasks, tasksEnd) = (TaskOfDay.Today.ToArray(), User.instance.dailyTask.GetDailyTaskTimeRemaining() - Items.instance.GetGameConfig("DTNT", 0));
        if (tasks.Any(task => task.Count == 0))
            yield return new("DAILY_TASK", tasksEnd, Term("notifications/dytwt"), Term("notifications/complete_daily_challenge_reset"));
        else if (tasks.Any(task => task.IsCompleted))
            yield return new("DAILY_TASK", tasksEnd, Term("notifications/unclaimed_rewards"), Term("notifications/claimed_daily_challenges_reward"));

        // and the next day, if he hasn't come by noon
        yield return new("DAILY_TASK_REMINDER", User.instance.dailyTask.GetDailyTaskTimeRemaining() + Items.instance.GetGameConfig("DTRI", 0) / 2, Term("notifications/going_to_hold_fold"), Term("notifications/dailychallenges_active"));

        if (TournamentManager.instance.currentTournament is { } tournament)
        {
            foreach (var reminder in BeforeStart("TRNM_START_REMINDER", "", tournament.GetTimeTillStart(), Term("profile_panel/tournament_title_profile"))) yield return reminder;
            foreach (var reminder in OfTournament(tournament.GetTimeTillEnd(), (long)(tournament.heatModeDuration * tournament.heatModeDurationMultiplier))) yield return reminder;
        }

        var number = 0;
        foreach (var showdown in ShowdownManager.instance.GetShowdownList().Where(showdown => showdown.ShowdownInfo.status == ""))
        {
            number++;
            foreach (var reminder in BeforeStart("SHDW_START_REMINDER", $"_{number}", showdown.ShowdownInfo.GetTimeTillStart(), Term("notifications/showdown"))) yield return reminder;
        }
    }

    /// <summary>Before the last hour, in which wins earn more, and before the end.</summary>
    public static IEnumerable<Reminder> OfTournament(long secondsLeft, long heat)
    {
        var title = Term("profile_panel/tournament_title_profile");
        if (secondsLeft - heat > Minute) yield return new("TRNM_HEAT_MODE_REMINDER_1MIN", secondsLeft - heat - Minute, title, _Text("TRNM_HEAT_MODE_REMINDER_1MIN", User.instance.info.name));
        foreach (var reminder in BeforeStart("TRNM_END_REMINDER", "", secondsLeft, title)) yield return reminder;
    }

    /// <summary>An hour before something begins, and a minute before it; what is over already is left out.</summary>
    public static IEnumerable<Reminder> BeforeStart(string name, string number, long secondsLeft, string title) =>
        from moment in new[] { (Seconds: __Config.MODE == ConfigModes.Local ? 2 * Minute : Hour, Name: "1HR"), (Seconds: Minute, Name: "1MIN") }
        where secondsLeft > moment.Seconds
        select new Reminder($"{name}_{moment.Name}{number}", secondsLeft - moment.Seconds, title, _Text($"{name}_{moment.Name}", User.instance.info.name));

    static string _Text(string name, string value) => Items.instance.GetLanguageItem(name) is { } text
        ? LocalizationHandler.GetLocaleDynaConf(text, "v", new Dictionary<string, string?> { ["0"] = value }) : "";
}
