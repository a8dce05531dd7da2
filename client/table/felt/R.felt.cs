/*
 * Holds one template per kind of view on the felt, created once and shared. Code such as
 * TableCards hands a template to Util.CreateInstance with a parent panel, then sets the new view's
 * options.
 */
using Quillmoor.Table.Felt;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerCardItemCtrl> PokerCardDealt { get; } = new();
            /// <summary>
            /// For the viewer's own seat when dealing: it leaves the dealer at scale 0.3,
            /// PokerCardDealt at 1.
            /// </summary>
            public static ViewTemplate<PokerCardItemCtrl> PokerCardDealtToMe { get; } = new();
            public static ViewTemplate<PokerCardItemCtrl> PokerCardItem { get; } = new();
            public static ViewTemplate<PokerChipCtrl> PokerChip { get; } = new();
            public static ViewTemplate<PokerBoardCtrl> PokerBoard { get; } = new();
            public static ViewTemplate<PokerHandNameCtrl> PokerHandName { get; } = new();
            public static ViewTemplate<PokerHandStrengthCtrl> PokerHandStrength { get; } = new();
            public static ViewTemplate<PokerMoveStackCtrl> PokerMoveStack { get; } = new();
            public static ViewTemplate<PokerMoveStackCtrl> PokerPotItem { get; } = new();
            public static ViewTemplate<PokerRoundNameCtrl> PokerRoundName { get; } = new();
        }
    }
}
