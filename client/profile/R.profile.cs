using Quillmoor.Profile;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>Who a player is, and what he can change about himself.</summary>
        public static partial class profile
        {
            public static ViewTemplate<LikeButtonCtrl> LikeButton { get; } = new();
            public static ViewTemplate<PerformanceStatsWidgetCtrl> PerformanceStatsWidget { get; } = new();
            public static ViewTemplate<ProfilePanelCtrl> ProfilePanel { get; } = new();
            public static ViewTemplate<ProfileStatItemCtrl> ProfileStatItem { get; } = new();
            public static ViewTemplate<ProfileStatsBestGameCtrl> ProfileStatsBestGame { get; } = new();
            public static ViewTemplate<ProfileStatsGroupCtrl> ProfileStatsGroup { get; } = new();
            public static ViewTemplate<ProfileStatsPanelCtrl> ProfileStatsPanel { get; } = new();
            public static ViewTemplate<ProfileStatsTabCtrl> ProfileStatsTab { get; } = new();
            public static ViewTemplate<ProfileTabsCtrl> ProfileTabs { get; } = new();
            public static ViewTemplate<ProfileWindowCtrl> ProfileWindow { get; } = new();
        }
    }
}
