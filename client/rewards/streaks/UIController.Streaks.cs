using Quillmoor.Rewards.Streaks;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The calendar of rewards, when there is something to claim.</summary>
    /// <returns>Whether it opens.</returns>
    public static bool ShowMonthlyStreakWindow() => _ShowStreak(Streak.Monthly, "MonthlyStreak", "dailystreak/monthly_title");

    /// <inheritdoc cref="ShowMonthlyStreakWindow"/>
    public static bool ShowDailyStreakWindow() => _ShowStreak(Streak.Daily, "DailyStreak", "dailystreak/title");

    static bool _ShowStreak(Streak streak, string id, string title)
    {
        if (!streak.IsOpen) return false;
        WindowOverlayManager.instance.ShowWindow(R.data.monthlyStreak.StreakWindow, new StreakWindowOptions(streak) { windowId = id, title = Term(title), closableOnExitButton = true });
        return true;
    }
}
