/*
 * Ties the templates of the badge views to the controllers that drive them, so that a caller who
 * names a view under R.data gets the type of its controller checked by the compiler. Each template
 * is made once and then shared by all who ask for it, in window, profile and slide-in panel alike.
 */
using Quillmoor.Rewards.Badges;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class achievement
        {
            public static ViewTemplate<AchievementWindowCtrl> AchievementWindow { get; } = new();
            public static ViewTemplate<AchievementWindowGroupItemCtrl> AchievementWindowGroupItem { get; } = new();
            public static ViewTemplate<AchievementActiveListWidgetCtrl> AchievementActiveListWidget { get; } = new();
        }

        public static partial class profile
        {
            public static ViewTemplate<AchievementProfileGroupCtrl> AchievementGroupItem { get; } = new();
            public static ViewTemplate<AchievementProfileGroupItemCtrl> AchievementItem { get; } = new();
            public static ViewTemplate<AchievementProfleListWidgetCtrl> AchievementsListWidget { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemAchievementCtrl> SlideInPanelItemAchievement { get; } = new();
        }
    }
}
