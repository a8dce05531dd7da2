/*
 * Names the view templates of the feed widgets, each made once and shared, so that callers such as
 * FeedTalkWidgetCtrl can hand one on.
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
            public static ViewTemplate<CommentItemCtrl> CommentItem { get; } = new();
            public static ViewTemplate<CommentItemVoiceCtrl> CommentItemVoice { get; } = new();
            /// <summary>
            /// The three event templates share EventItemCtrl, so a change to its parts has to suit
            /// them all.
            /// </summary>
            public static ViewTemplate<EventItemCtrl> EventItem { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItemGlobal { get; } = new();
            public static ViewTemplate<EventItemCtrl> EventItem_NoButton { get; } = new();
            public static ViewTemplate<FeedCollectItemCtrl> FeedCollectItem { get; } = new();
            public static ViewTemplate<FeedListWidgetCtrl> FeedListWidget { get; } = new();
            /// <summary>
            /// Both use FeedPostWidgetCtrl, so its required parts are needed in both.
            /// </summary>
            public static ViewTemplate<FeedPostWidgetCtrl> FeedPostWidget { get; } = new();
            public static ViewTemplate<FeedPostWidgetCtrl> FeedPostWidget_Chat { get; } = new();
        }
    }
}
