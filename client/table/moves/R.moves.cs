/*
 * Gives the move controls their view templates under R.data.poker, as static get-only properties,
 * so that all readers share one instance of each.
 */
using Quillmoor.Table.Moves;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerAutoPlayOptionsCtrl> PokerAutoPlayOptions { get; } = new();
            public static ViewTemplate<PokerRaiseSliderCtrl> PokerRaiseSlider { get; } = new();
            public static ViewTemplate<PokerPlayOptionsCtrl> PokerPlayOptions { get; } = new();
        }
    }
}
