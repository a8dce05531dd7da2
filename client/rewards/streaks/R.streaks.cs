/*
 * Adds the templates for the streak window, its day items and its reward box to R.data, each
 * created once and then shared.
 */
using Quillmoor.Rewards.Streaks;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class monthlyStreak
        {
            public static ViewTemplate<StreakWindowCtrl> StreakWindow { get; } = new();
            public static ViewTemplate<StreakItemCtrl> StreakItem { get; } = new();
            public static ViewTemplate<StreakOpenBoxCtrl> StreakOpenBox { get; } = new();
        }
    }
}
