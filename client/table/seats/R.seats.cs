using Quillmoor.Table.Seats;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerLeaveRoomWindowCtrl> PokerLeaveRoomWindow { get; } = new();
            public static ViewTemplate<PokerRejoinWindowCtrl> PokerRejoinWindow { get; } = new();
            public static ViewTemplate<PokerSeatItemCtrl> PokerSeatItem_Viewer { get; } = new();
            public static ViewTemplate<PokerFreeSeatCtrl> PokerSeatItem_EmptyLeft { get; } = new();
            public static ViewTemplate<PokerFreeSeatCtrl> PokerSeatItem_EmptyRight { get; } = new();
            public static ViewTemplate<PokerSeatItemCtrl> PokerSeatItemLeft { get; } = new();
            public static ViewTemplate<PokerSeatItemCtrl> PokerSeatItemRight { get; } = new();
            public static ViewTemplate<PokerTableLeaveOptionsCtrl> PokerTableLeaveOptions { get; } = new();
        }
    }
}
