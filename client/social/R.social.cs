/*
 * Holds the view templates from which feeds, walls, chats and poker voice posts are built, reached
 * as R.data.feed and R.data.poker. Each property creates its template once, when its class is
 * first initialized, and hands out that same instance at each read. The type argument names the
 * controller that runs the view, and so which options go with it. Where several templates name one
 * controller, they share its behaviour, and a caller picks among them by look alone.
 */
using Quillmoor.Social;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>Walls, chats and lists of events.</summary>
        public static partial class feed
        {
            /// <summary>
            /// A change to CommentItemCtrl reaches this template and the two below. This one serves
            /// the world chat, players' walls and the feedback wall; CommentItemDevs serves the
            /// release notes.
            /// </summary>
            public static ViewTemplate<CommentItemCtrl> CommentItem { get; } = new();
            public static ViewTemplate<CommentItemCtrl> CommentItemDevs { get; } = new();
            public static ViewTemplate<CommentItemCtrl> CommentItemChat { get; } = new();
            public static ViewTemplate<CommentItemClanInfoCtrl> CommentItemClanInfo { get; } = new();
            public static ViewTemplate<FacebookPostItemCtrl> FacebookPostItem { get; } = new();
            public static ViewTemplate<CommentItemVoiceCtrl> CommentItemVoice { get; } = new();
            /// <summary>
            /// Can be handed to UIController.FeedOf as a row, since that takes any IViewTemplate of
            /// DataListItemCtrl.
            /// </summary>
            public static ViewTemplate<EventItemCtrl> EventItem { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItemGlobal { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItem_NoButton { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItemIcon { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItemCasinoMachine { get; } = new();
            public static ViewTemplate<EventItemCtrl> NotificationItem { get; } = new();
            public static ViewTemplate<EventItemCtrl> ReplayItem { get; } = new();
            public static ViewTemplate<EventItemCtrl> ClanGameEventItem { get; } = new();
            public static ViewTemplate<EventItemExtra_AvatarUpdateCtrl> EventItemExtra_AvatarUpdate { get; } = new();
            public static ViewTemplate<FeedCollectItemCtrl> FeedCollectItem { get; } = new();
            public static ViewTemplate<FeedCollectItemCtrl> FeedCollectItemProfile { get; } = new();
            public static ViewTemplate<FeedCollectItemCtrl> FeedCollectItemBadge { get; } = new();
            public static ViewTemplate<FeedListWidgetCtrl> FeedListWidget { get; } = new();
            public static ViewTemplate<FeedPostWidgetCtrl> FeedPostWidget { get; } = new();
            public static ViewTemplate<FeedTalkWidgetCtrl> FeedTalkWidget { get; } = new();
            /// <summary>
            /// Takes the same FeedPostWidgetOptions as FeedPostWidget, so the two can be swapped
            /// without touching the options.
            /// </summary>
            public static ViewTemplate<FeedPostWidgetCtrl> FeedPostWidget_Chat { get; } = new();
            public static ViewTemplate<FeedPostWidgetCtrl> FeedPostWidget_ClubHangout { get; } = new();
        }

        public static partial class poker
        {
            public static ViewTemplate<FeedPostVoiceWidgetCtrl> FeedPostVoiceWidget { get; } = new();
            public static ViewTemplate<FeedPostVoiceWidgetCtrl> FeedPostVoiceWidget_Line { get; } = new();
        }
    }
}
