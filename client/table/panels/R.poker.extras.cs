/*
 * Gives view templates to controls for statistics, hand history, replays, leaving a table and the
 * table panels, grouped under R.data by poker, profile and settings. The controls come from the
 * Panels and Replays namespaces, yet callers find them in one place. Each property makes its
 * template in its initializer and has no setter, so the same instance serves every reader.
 */
using Quillmoor.Table.Panels;
using Quillmoor.Table.Replays;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerGameStatsWindowCtrl> PokerGameStatsWindow { get; } = new();
            public static ViewTemplate<PokerGameStatsItemCtrl> PokerGameStatsItem { get; } = new();
            public static ViewTemplate<PokerHandHistoryPanelCtrl> PokerHandHistoryPanel { get; } = new();
            public static ViewTemplate<PokerHandHistoryGroupItemCtrl> PokerHandHistoryGroupItem { get; } = new();
            public static ViewTemplate<PokerHandHistoryItemCtrl> PokerHandHistoryItem { get; } = new();
            public static ViewTemplate<PokerHandRankItemCtrl> PokerHandRankItem { get; } = new();
            public static ViewTemplate<PokerHandRanksPanelCtrl> PokerHandRanksPanel { get; } = new();
            public static ViewTemplate<PokerHandStrengthPanelCtrl> PokerHandStrengthPanel { get; } = new();
            public static ViewTemplate<PokerReplayEndWindowCtrl> PokerReplayEndWindow { get; } = new();
            /// <summary>
            /// The property's name differs from the control's, so a search for one doesn't find all
            /// uses of the other; callers depend on the property name, and the type argument
            /// decides which control it stands for.
            /// </summary>
            public static ViewTemplate<PokerReplayControlsCtrl> PokerRoomReplayControls { get; } = new();
            /// <summary>
            /// Here, too, the names differ: the underscore is only in the property.
            /// </summary>
            public static ViewTemplate<PokerSeatItemEndWindowCtrl> PokerSeatItem_EndWindow { get; } = new();
            public static ViewTemplate<RoomActionsWidgetCtrl> RoomActionsWidget { get; } = new();
            public static ViewTemplate<RoomActionsWidgetItemCtrl> RoomActionsWidgetItem { get; } = new();
            public static ViewTemplate<SuggestedTablesPanelCtrl> SuggestedTablesPanel { get; } = new();
            public static ViewTemplate<SuggestedTablesItemCtrl> SuggestedTablesItem { get; } = new();
            public static ViewTemplate<PokerTableLeaveOptionsCtrl> PokerTableLeaveOptions { get; } = new();
            public static ViewTemplate<PokerTableSettingsPanelCtrl> PokerTableSettingsPanel { get; } = new();
            public static ViewTemplate<PokerTableToolsPanelCtrl> PokerTableToolsPanel { get; } = new();
        }

        public static partial class profile
        {
            public static ViewTemplate<TableProfilePanelCtrl> TableProfilePanel { get; } = new();
        }

        public static partial class settings
        {
            /// <summary>
            /// Lists that draw table settings refer to this by the shorter name, without "Poker".
            /// Another control put here must accept the same list items, as
            /// PokerTableSettingsPanelCtrl hands them over without knowing the control.
            /// </summary>
            public static ViewTemplate<PokerTableSettingItemCtrl> TableSettingItem { get; } = new();
        }
    }
}
