/*
 * Adds the templates of the slide-in panel, its items and the sit-n-go reward row to the shared
 * class R.data; each is created once and reused.
 */
using Quillmoor.Guidance;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelCtrl> SlideInPanel { get; } = new();
            public static ViewTemplate<SlideInPanelItemClanLevelUpCtrl> SlideInPanelItemClanLevelUp { get; } = new();
            public static ViewTemplate<SlideInPanelItemXpGainCtrl> SlideInPanelItemXpGain { get; } = new();
            /// <summary>
            /// The property's name ends in Reward, but the control is SlideInPanelItemSitNGoCtrl.
            /// </summary>
            public static ViewTemplate<SlideInPanelItemSitNGoCtrl> SlideInPanelItemSitNGoReward { get; } = new();
            /// <summary>
            /// LocalPushNotificationHandler shows this one when the desktop has not shown the note.
            /// </summary>
            public static ViewTemplate<SlideInPanelItemLocalNotificationCtrl> SlideInPanelItemLocalNotification { get; } = new();
        }

        public static partial class sitngo
        {
            public static ViewTemplate<SitNGoRewardListItemCtrl> SitNGoRewardListItem { get; } = new();
        }
    }
}
