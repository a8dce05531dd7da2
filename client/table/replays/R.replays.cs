/*
 * Gathers the templates of the replay views in three groups, fairPlay, poker and feed, which
 * callers reach through R.data. Each is a static property without a setter, so all callers share
 * one instance, and its type argument names the control it stands for.
 */
using Quillmoor.Table.Replays;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class fairPlay
        {
            public static ViewTemplate<FairPlayWindowCtrl> FairPlayWindow { get; } = new();
            public static ViewTemplate<FairPlayHandItemCtrl> FairPlayHandItem { get; } = new();
            public static ViewTemplate<FairPlayCardItemCtrl> FairPlayCardItem { get; } = new();
        }

        public static partial class poker
        {
            public static ViewTemplate<PokerPauseOverlayCtrl> PokerPauseOverlay { get; } = new();
            public static ViewTemplate<PokerGameStatsWindowCtrl> PokerGameStatsWindow { get; } = new();
            public static ViewTemplate<PokerGameStatsItemCtrl> PokerGameStatsItem { get; } = new();
            public static ViewTemplate<PokerHandHistoryPanelCtrl> PokerHandHistoryPanel { get; } = new();
            public static ViewTemplate<PokerHandHistoryGroupItemCtrl> PokerHandHistoryGroupItem { get; } = new();
            public static ViewTemplate<PokerHandHistoryItemCtrl> PokerHandHistoryItem { get; } = new();
            public static ViewTemplate<PokerReplayEndWindowCtrl> PokerReplayEndWindow { get; } = new();
            public static ViewTemplate<PokerReplayControlsCtrl> PokerRoomReplayControls { get; } = new();
            /// <summary>
            /// PokerReplayEndWindowCtrl._Render passes this to Util.CreateInstance once per listed
            /// player and then calls SetOptions on the resulting row.
            /// </summary>
            public static ViewTemplate<PokerSeatItemEndWindowCtrl> PokerSeatItem_EndWindow { get; } = new();
        }

        public static partial class feed
        {
            /// <summary>
            /// ReplayItemHandListCtrl hands this to its data list as the component template, with
            /// one options record for each hand that FindHands returns.
            /// </summary>
            public static ViewTemplate<ReplayItemHandInfoCtrl> ReplayItemHandInfo { get; } = new();
            public static ViewTemplate<ReplayItemHandListCtrl> ReplayItemHandList { get; } = new();
        }
    }
}
