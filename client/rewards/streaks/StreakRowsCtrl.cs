/*
 * Offers a button for the monthly and one for the daily streak window. Both are rewritten from the
 * current state of Streak when options arrive and whenever Main's Second fires, so a countdown
 * gives way to the badge while the player watches.
 */
using Avalonia.Controls;

namespace Quillmoor.Rewards.Streaks;

public sealed record StreakRowsOptions : WidgetItemOptions;

/// <summary>The ways to the calendars of rewards. A badge says that there is something to collect.</summary>
public sealed class StreakRowsCtrl : WidgetItemCtrl<StreakRowsOptions>
{
    [Part] readonly Button _monthlyButton = null!;
    [Part] readonly Button _dailyButton = null!;

    protected override void OnCreated()
    {
        _monthlyButton.Click += (_, _) => UIController.ShowMonthlyStreakWindow(onlyIfOpen: false);
        _dailyButton.Click += (_, _) => UIController.ShowDailyStreakWindow(onlyIfOpen: false);
        Follow(Main.instance?.Second, _ShowOpen);
    }

    protected override void _SetOptions(StreakRowsOptions options) => _ShowOpen();

    void _ShowOpen()
    {
        foreach (var (button, streak) in new[] { (_monthlyButton, Streak.Monthly), (_dailyButton, Streak.Daily) })
        {
            // A ladder whose days are missing from the catalogue has nothing to open, so its
            // button is hidden.
            button.IsVisible = streak.Days.Count > 0;
            Badge.SetText(button, streak.IsOpen ? "1" : null);
            // Badge and countdown exclude each other: null clears whichever doesn't apply.
            Row.SetNote(button, streak.IsOpen ? null : Util.NextIn(streak.SecondsLeft));
            ToolTip.SetTip(button, streak.Description);
        }
    }
}
