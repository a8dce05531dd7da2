/*
 * Names the view templates for talk and gifts, each typed by the controller it belongs to, so that
 * code can pass them to Util.CreateInstance or as the componentTemplate of a list. A property
 * makes its template object once and hands out the same one at every read.
 */
using Quillmoor.Table.Talk;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<ChatOptionsPanelCtrl> ChatOptionsPanel { get; } = new();
            public static ViewTemplate<ChatSuggestionPanelCtrl> ChatSuggestionPanel { get; } = new();
            /// <summary>
            /// Four templates share one controller, so a change to PokerChatMessageCtrl reaches
            /// them all.
            /// </summary>
            public static ViewTemplate<PokerChatMessageCtrl> PokerChatMessageLeft { get; } = new();
            public static ViewTemplate<PokerChatMessageCtrl> PokerChatMessageLeftDown { get; } = new();
            public static ViewTemplate<PokerChatMessageCtrl> PokerChatMessageRight { get; } = new();
            public static ViewTemplate<PokerChatMessageCtrl> PokerChatMessageRightDown { get; } = new();
            public static ViewTemplate<ProfileSliderPanelCtrl> ProfileSliderPanel { get; } = new();
            public static ViewTemplate<QuickChatItemCtrl> QuickChatItemFlat { get; } = new();
            /// <summary>
            /// QuickChatWidgetCtrl takes this one when emojiOnly is set, else the one above.
            /// </summary>
            public static ViewTemplate<QuickChatItemCtrl> QuickChatItemFlatEmoji { get; } = new();
            public static ViewTemplate<QuickChatWidgetCtrl> QuickChatWidget { get; } = new();
            public static ViewTemplate<TableGiftItemCtrl> TableGiftItem { get; } = new();
            public static ViewTemplate<TablePurchaseListItemCtrl> TablePurchaseListItem { get; } = new();
            public static ViewTemplate<TablePurchaseWidgetCtrl> TablePurchaseWidget { get; } = new();
            public static ViewTemplate<TablePurchaseWidgetCtrl> TablePurchaseWidget_ChatSuggestion { get; } = new();
            /// <summary>
            /// ChatOptionsPanelCtrl makes its tabs from this at the first Toggle and keeps them.
            /// </summary>
            public static ViewTemplate<TalkTabsCtrl> TalkTabs { get; } = new();
        }

        public static partial class gifting
        {
            public static ViewTemplate<GiftSelectionWidgetCtrl> GiftSelectionWidget { get; } = new();
            /// <summary>
            /// This and the next are the rows of the two lists in GiftSelectionWidgetCtrl.
            /// </summary>
            public static ViewTemplate<GiftPurchaseListItemCtrl> GiftPurchaseListItem { get; } = new();
            public static ViewTemplate<GiftPlayersListItemCtrl> GiftPlayersListItem { get; } = new();
        }
    }
}
