/*
 * Holds the view templates for buddies, invitations and blocked players, grouped in nested classes
 * of R.data, so that code picks a view by a property and not by a string. The type argument ties
 * each template to its controller. Lists take them as componentTemplate, as MobListWidgetCtrl does
 * with mob.MobItem.
 */
using Quillmoor.Social.Buddies;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class mob
        {
            /// <summary>
            /// An initializer and not an arrow: the template is created once, and each read gives
            /// the same object.
            /// </summary>
            public static ViewTemplate<MobListWidgetCtrl> MobListWidget { get; } = new();
            /// <summary>
            /// MobItemCtrl takes MobItemOptions, so a list drawn with this template must hold items
            /// of that type, as MobListWidgetCtrl._Sort provides.
            /// </summary>
            public static ViewTemplate<MobItemCtrl> MobItem { get; } = new();
            public static ViewTemplate<MobShareItemCtrl> MobShareItem { get; } = new();
            public static ViewTemplate<RoomInviteWidgetCtrl> RoomInviteWidget { get; } = new();
            public static ViewTemplate<RoomInviteItemCtrl> RoomInviteItem { get; } = new();
            public static ViewTemplate<ReferralPanelCtrl> ReferralPanel { get; } = new();
            public static ViewTemplate<MobCodePanelCtrl> MobCodePanel { get; } = new();
            public static ViewTemplate<MobAddWidgetCtrl> MobAddWidget { get; } = new();
            public static ViewTemplate<MobGiftWidgetCtrl> MobGiftWidget { get; } = new();
            public static ViewTemplate<MobGiftListWidgetCtrl> MobGiftListWidget { get; } = new();
        }

        public static partial class feed
        {
            public static ViewTemplate<BlockListWidgetCtrl> BlockListWidget { get; } = new();
            public static ViewTemplate<BlockListItemCtrl> BlockListItem { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemRoomInviteCtrl> SlideInPanelRoomInvite { get; } = new();
            public static ViewTemplate<FriendInviteOfferWindowCtrl> FriendInviteOfferWindow { get; } = new();
        }

        public static partial class pokerBuddies
        {
            public static ViewTemplate<PokerBuddiesWindowCtrl> PokerBuddiesWindow { get; } = new();
            public static ViewTemplate<BuddyRecommendWidgetCtrl> BuddyRecommendWidget { get; } = new();
            /// <summary>
            /// A second template for the same controller: a change in BuddyRecommendWidgetCtrl
            /// affects both.
            /// </summary>
            public static ViewTemplate<BuddyRecommendWidgetCtrl> BuddyRecommendPanel { get; } = new();
            /// <summary>
            /// The row in both of the above; _Render hands it BuddySuggestion items, which is the
            /// type its controller is declared for.
            /// </summary>
            public static ViewTemplate<BuddyRecommendItemCtrl> BuddyRecommendItem { get; } = new();
        }
    }
}
