/*
 * Adds the templates of the statistics controls to R.data.profile, where the tab, panel and group
 * look up what to create. Each property is set once, so its users share one template object for
 * each control.
 */
using Quillmoor.Profile.Stats;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class profile
        {
            public static ViewTemplate<PerformanceStatsWidgetCtrl> PerformanceStatsWidget { get; } = new();
            public static ViewTemplate<ProfileStatItemCtrl> ProfileStatItem { get; } = new();
            public static ViewTemplate<ProfileStatsBestGameCtrl> ProfileStatsBestGame { get; } = new();
            public static ViewTemplate<ProfileStatsGroupCtrl> ProfileStatsGroup { get; } = new();
            public static ViewTemplate<ProfileStatsPanelCtrl> ProfileStatsPanel { get; } = new();
            public static ViewTemplate<ProfileStatsTabCtrl> ProfileStatsTab { get; } = new();
        }
    }
}
