/*
 * Shows the days of a streak as a grid, with the reward of the current day below and a button to
 * claim it. _SetOptions builds one StreakItemCtrl for each day and reads the amounts from Streak;
 * _Claim sends the request and hands what the server granted to the collecting window. The amounts
 * shown before the claim are computed here, those shown after it come from the reply. Window and
 * items both number the days through NumberOf.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Streaks;

/// <param name="Streak">What is shown.</param>
public sealed record StreakWindowOptions(Streak Streak) : ClosableWindowOptions;

/// <summary>The days of a streak, and what today brings.</summary>
public sealed class StreakWindowCtrl : ClosableWindowCtrl<StreakWindowOptions>
{
    [Part] readonly Grid _list = null!;
    [Part] readonly TextBlock _currentDay = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Control _tokens = null!;
    [Part] readonly TextBlock _tokenCount = null!;
    [Part] readonly Control _slotChips = null!;
    [Part] readonly TextBlock _slotChipCount = null!;
    [Part] readonly Control _spinChips = null!;
    [Part] readonly TextBlock _spinChipCount = null!;
    [Part] readonly Control _leagueInfo = null!;
    [Part] readonly LeagueArt _league = null!;
    [Part] readonly TextBlock _leagueBonus = null!;
    [Part] readonly Button _claimButton = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _claimButton.Click += (_, _) => _Claim();
    }

    protected override void _SetOptions(StreakWindowOptions options)
    {
        var streak = options.Streak;
        // Options can be set again on the same window; the old items must go before new ones fill
        // the grid.
        Util.DestroyChildren(_list);
        var columns = streak.IsWeek ? 4 : 7; // a single week would stand there in seven narrow strips
        // Rounds up, so a begun row counts: 7 days in 4 columns give 10 / 4 = 2 rows, 30 days in 7
        // columns give 36 / 7 = 5.
        var rows = (streak.Days.Count + columns - 1) / columns;
        _list.ColumnDefinitions = [.. Enumerable.Repeat(0, columns).Select(_ => new ColumnDefinition(GridLength.Star))];
        _list.RowDefinitions = [.. Enumerable.Repeat(0, rows).Select(_ => new RowDefinition(GridLength.Star))];
        for (var day = 0; day < streak.Days.Count; day++)
        {
            var item = Util.CreateInstance(R.data.monthlyStreak.StreakItem, _list);
            item.SetOptions(new StreakItemOptions(streak, day));
            Grid.SetRow(item, day / columns);
            Grid.SetColumn(item, day % columns);
            // With 7 days in 4 columns the last stands in column 2 and spans 2; with 30 in 7 it
            // stands in column 1 and spans 6.
            if (day == streak.Days.Count - 1) Grid.SetColumnSpan(item, columns - day % columns); // the best day ends the row
        }
        // Needs a ladder with at least one day, since RewardOf reads the day at Current, which is
        // 0 even for an empty ladder.
        var reward = streak.RewardOf(streak.Current);
        // Taken from chips that RewardOf has already multiplied by the player's level, so the
        // bonus grows with the level too.
        var bonus = streak.BonusOf(reward);
        _currentDay.Text = $"{Term("common/day_label")} {NumberOf(streak, streak.Current)}";
        _description.Text = streak.Description;
        _chips.Text = $"{reward.Long("c", 0):N0}";
        _ShowExtra(_tokens, _tokenCount, reward, "sc");
        _ShowExtra(_slotChips, _slotChipCount, reward, "slc");
        _ShowExtra(_spinChips, _spinChipCount, reward, "spc");
        _leagueInfo.IsVisible = bonus > 0;
        _league.League = Competitions.Tournaments.TournamentTexts.EmblemOf(User.instance.info.tournamentLeagueItemConf);
        _leagueBonus.Text = $"+{bonus:N0}";
        // Read once, when the options are set; the button doesn't follow the clock while the
        // window stands open.
        _claimButton.IsEnabled = streak.IsOpen;
        SoundController.instance.Play("window_success");
    }

    /// <summary>
    /// Counts on through the rounds: day index 4 in the third round of a 30-day ladder is 2 × 30 +
    /// 4 + 1 = 65. For the daily streak Rounds is 0, which leaves the index plus one.
    /// </summary>
    internal static int NumberOf(Streak streak, int day) => streak.Rounds * streak.Days.Count + day + 1;

    /// <summary>What there is besides the chips.</summary>
    static void _ShowExtra(Control panel, TextBlock text, JsonObject reward, string currency)
    {
        // A missing currency reads as 0 and hides its panel.
        var amount = reward.Long(currency, 0);
        panel.IsVisible = amount > 0;
        text.Text = $"{amount:N0} {Util.NameOf(currency, amount)}";
    }

    /// <summary>What the day has brought is shown even when the window was closed in the meantime.</summary>
    void _Claim()
    {
        var streak = Options!.Streak;
        // Disabled before the request goes out, so that a second click can't send another claim
        // while the first is under way.
        _claimButton.IsEnabled = false;
        // Kept now because the reply may arrive after the window and its texts are gone.
        var title = _currentDay.Text ?? "";
        IO.Api($"{streak.Name}streak/claim", null, reply =>
        {
            if (reply.IsDone && reply.json![streak.RewardKey] is JsonObject claim)
            {
                // Either part of the claim may be missing from the reply; with neither, no
                // collecting window opens.
                List<StatsCollectReward> rewards = [];
                if (claim["dbup"] is JsonObject gain) rewards.Add(new(title, null, gain));
                if (claim["bonus"] is JsonObject bonus)
                    rewards.Add(LeagueBonus.Of(bonus) with { subTitle = streak.IsMonthly ? "+" : null });
                if (rewards.Count > 0) UIController.ShowStatsCollectWindowWithTemplate(rewards, R.data.monthlyStreak.StreakOpenBox);
            }
            else if (reply is { IsDone: false, isCancelled: false })
            {
                // These two codes get the text about the day; other errors get the general one,
                // and a cancelled request stays silent.
                var isTooSoon = reply.Error is "dsrgi" or "msrgi";
                UIController.Flier(Term(isTooSoon ? "flier/cannot_claim_for_this_day" : "common/unknown_error_text"));
            }
            // Reached after success, failure and cancellation alike, unless the window has already
            // been destroyed.
            if (!IsDestroyed) Close();
        }, User.Signed);
    }
}

public sealed record StreakItemOptions(Streak Streak, int Day) : WidgetItemOptions;

/// <summary>One day of a streak.</summary>
public sealed class StreakItemCtrl : WidgetItemCtrl<StreakItemOptions>
{
    /// <summary>
    /// An amount must exceed this to replace the chips: 5 tokens still show the chips, 6 show the
    /// tokens. Of several that do, the first in the order "sc", "spc", "slc" wins.
    /// </summary>
    const int FewMachineChips = 5;
    const double LargeIcon = 72;

    [Part] readonly Border _dayBG = null!;
    [Part] readonly TextBlock _day = null!;
    [Part] readonly ChipArt _chipsIcon = null!;
    [Part] readonly PileArt _specialChipsIcon = null!;
    [Part] readonly TextBlock _rewardCount = null!;
    [Part] readonly Control _collectedTick = null!;

    protected override void _SetOptions(StreakItemOptions options)
    {
        var (streak, day) = (options.Streak, options.Day);
        // Days before the current one count as collected. When a monthly round ends or the daily
        // streak lapses, Current returns to 0 and the ticks vanish with it.
        var (isCollected, reward) = (day < streak.Current, streak.RewardOf(day));
        // many tokens or machine chips say more about the day than its chips
        var currency = ((string[])["sc", "spc", "slc"]).FirstOrDefault(key => reward.Long(key, 0) > FewMachineChips, "c");
        if (streak.IsWeek)
        {
            (_chipsIcon.Width, _chipsIcon.Height) = (LargeIcon, LargeIcon);
            _rewardCount.Classes.Add("title");
        }
        _dayBG.Classes.Set("done", isCollected);
        _dayBG.Classes.Set("now", day == streak.Current);
        _day.Text = $"{StreakWindowCtrl.NumberOf(streak, day)}";
        _collectedTick.IsVisible = isCollected;
        // A day not yet collected shows exactly one icon, the pile for "sc" and the chip for the
        // rest; a collected day shows the tick instead.
        _chipsIcon.IsVisible = !isCollected && currency != "sc";
        // A currency without a colour leaves the chip as it was.
        if (Currency.ColorOf(currency) is { } color) _chipsIcon.Color = color;
        _specialChipsIcon.IsVisible = !isCollected && currency == "sc";
        _rewardCount.IsVisible = !isCollected;
        _rewardCount.Classes.Set("tokens", currency == "sc");
        _rewardCount.Classes.Set("money", currency != "sc");
        _rewardCount.Text = Util.FormatNumber(reward.Long(currency, 0));
    }
}
