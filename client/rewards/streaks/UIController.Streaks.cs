using Quillmoor.Rewards.Streaks;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The calendar of rewards; by itself it opens only when there is something to claim.</summary>
    /// <returns>Whether it opens.</returns>
    public static bool ShowMonthlyStreakWindow(bool onlyIfOpen = true) => _ShowStreak(Streak.Monthly, "MonthlyStreak", "dailystreak/monthly_title", onlyIfOpen);

    /// <inheritdoc cref="ShowMonthlyStreakWindow"/>
    public static bool ShowDailyStreakWindow(bool onlyIfOpen = true) => _ShowStreak(Streak.Daily, "DailyStreak", "dailystreak/title", onlyIfOpen);

    static bool _ShowStreak(Streak streak, string id, string title, bool onlyIfOpen)
    {
        if (streak.Days.Count == 0 || (onlyIfOpen && !streak.IsOpen)) return false;
        WindowOverlayManager.instance.ShowWindow(R.data.monthlyStreak.StreakWindow, new StreakWindowOptions(streak) { windowId = id, title = Term(title), closableOnExitButton = true });
        return true;
    }
}
