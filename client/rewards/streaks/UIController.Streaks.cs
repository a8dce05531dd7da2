/*
 * Opens the daily or the monthly streak window through one shared path. Both use the same view, so
 * the Streak in the options decides what it shows.
 */
using Quillmoor.Rewards.Streaks;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The calendar of rewards, when there is something to claim.</summary>
    public static void ShowMonthlyStreakWindow() => _ShowStreak(Streak.Monthly, "MonthlyStreak", "dailystreak/monthly_title");

    /// <inheritdoc cref="ShowMonthlyStreakWindow"/>
    public static void ShowDailyStreakWindow() => _ShowStreak(Streak.Daily, "DailyStreak", "dailystreak/title");

    static void _ShowStreak(Streak streak, string id, string title)
    {
        // A streak that isn't open ends the call silently, and no window appears.
        if (!streak.IsOpen) return;
        WindowOverlayManager.instance.ShowWindow(R.data.monthlyStreak.StreakWindow, new StreakWindowOptions(streak)
        {
            windowId = id, title = Term(title), closableOnExitButton = true,
        });
    }
}
