/*
 * Adds the view templates of the slide-in panels, the notification drawer and the sit-n-go row to
 * R.data. Each property holds one instance, made when its class is initialised, and its type
 * argument ties it to the controller that will handle the options. Code such as User and Unlocks
 * passes a template together with an options record, and the two must belong to the same
 * controller.
 */
using Quillmoor.Guidance.Notices;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<NotificationWindowCtrl> NotificationWindow { get; } = new();
            public static ViewTemplate<SlideInPanelItemBestHandCtrl> SlideInPanelItemBestHand { get; } = new();
            public static ViewTemplate<SlideInPanelItemBiggestWinCtrl> SlideInPanelItemBiggestWin { get; } = new();
            public static ViewTemplate<SlideInPanelItemDivisionChatCtrl> SlideInPanelItemDivisionChat { get; } = new();
            public static ViewTemplate<SlideInPanelItemLevelUpCtrl> SlideInPanelItemLevelUp { get; } = new();
            public static ViewTemplate<SlideInPanelItemMaintenanceCtrl> SlideInPanelItemMaintenance { get; } = new();
            public static ViewTemplate<SlideInPanelItemPushMessageCtrl> SlideInPanelItemPushMessage { get; } = new();
            public static ViewTemplate<SlideInPanelItemShowdownRewardCtrl> SlideInPanelItemShowdownReward { get; } = new();
            public static ViewTemplate<SlideInPanelItemTableUnLockCtrl> SlideInPanelItemTableUnLock { get; } = new();
            public static ViewTemplate<SlideInPanelUnlockItemCtrl> SlideInPanelUnlockItem { get; } = new();
            /// <summary>
            /// Serves two kinds of notice: its controller accepts the options for a club's new
            /// level and those for a club's reward.
            /// </summary>
            public static ViewTemplate<SlideInPanelItemClanLevelUpCtrl> SlideInPanelItemClanLevelUp { get; } = new();
            public static ViewTemplate<SlideInPanelItemXpGainCtrl> SlideInPanelItemXpGain { get; } = new();
            /// <summary>
            /// The property's name ends in Reward though its controller's name doesn't, so a search
            /// for one won't find the other.
            /// </summary>
            public static ViewTemplate<SlideInPanelItemSitNGoCtrl> SlideInPanelItemSitNGoReward { get; } = new();
            public static ViewTemplate<SlideInPanelItemLocalNotificationCtrl> SlideInPanelItemLocalNotification { get; } = new();
        }

        public static partial class sitngo
        {
            /// <summary>
            /// A row within the sit-n-go panel, not a panel of its own: SlideInPanelItemSitNGoCtrl
            /// passes it to its list as the item template.
            /// </summary>
            public static ViewTemplate<SitNGoRewardListItemCtrl> SitNGoRewardListItem { get; } = new();
        }
    }
}
