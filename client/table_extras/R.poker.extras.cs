/*
 * Holds the view templates of the poker extras, one shared instance for each control type, made
 * once when the class is first used. RoomActionsWidgetCtrl, for example, hands
 * RoomActionsWidgetItem to its list, which shows each line of the story with it.
 */
using Quillmoor.TableExtras;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerHandRankItemCtrl> PokerHandRankItem { get; } = new();
            public static ViewTemplate<PokerHandRanksPanelCtrl> PokerHandRanksPanel { get; } = new();
            public static ViewTemplate<PokerHandStrengthPanelCtrl> PokerHandStrengthPanel { get; } = new();
            public static ViewTemplate<RoomActionsWidgetCtrl> RoomActionsWidget { get; } = new();
            public static ViewTemplate<RoomActionsWidgetItemCtrl> RoomActionsWidgetItem { get; } = new();
            public static ViewTemplate<PokerTableLeaveOptionsCtrl> PokerTableLeaveOptions { get; } = new();
        }
    }
}
