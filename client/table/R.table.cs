/*
 * Declares the view templates of the table, its controls, its event ticker and the game result
 * window. UIController hands the table's to OpenScene and the result's to ShowWindow.
 */
using Quillmoor.Table;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerGameResultWindowCtrl> PokerGameResultWindow { get; } = new();
            public static ViewTemplate<PokerRoomCtrl> PokerRoom { get; } = new();
            public static ViewTemplate<PokerRoomControlsCtrl> PokerRoomControls { get; } = new();
            public static ViewTemplate<PokerEventTickerCtrl> PokerEventTicker { get; } = new();
        }
    }
}
