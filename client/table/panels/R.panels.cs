/*
 * Gives the controls of the table panels their view templates, grouped under R.data by poker,
 * profile, settings and metro. Code that needs a view names the property, and the type argument
 * ties it to its control. The properties are static and get-only, so readers share one instance,
 * and no initializer reads another, so their order doesn't matter.
 */
using Quillmoor.Table.Panels;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            /// <summary>
            /// PokerHandRanksPanelCtrl passes this to its list as the template for each kind of
            /// hand.
            /// </summary>
            public static ViewTemplate<PokerHandRankItemCtrl> PokerHandRankItem { get; } = new();
            public static ViewTemplate<PokerHandRanksPanelCtrl> PokerHandRanksPanel { get; } = new();
            public static ViewTemplate<PokerHandStrengthPanelCtrl> PokerHandStrengthPanel { get; } = new();
            public static ViewTemplate<RoomActionsWidgetCtrl> RoomActionsWidget { get; } = new();
            public static ViewTemplate<RoomActionsWidgetItemCtrl> RoomActionsWidgetItem { get; } = new();
            public static ViewTemplate<SuggestedTablesPanelCtrl> SuggestedTablesPanel { get; } = new();
            public static ViewTemplate<SuggestedTablesItemCtrl> SuggestedTablesItem { get; } = new();
            public static ViewTemplate<PokerTableSettingsPanelCtrl> PokerTableSettingsPanel { get; } = new();
            public static ViewTemplate<PokerTableToolsPanelCtrl> PokerTableToolsPanel { get; } = new();
            public static ViewTemplate<SidePotItemCtrl> SidePotItem { get; } = new();
            public static ViewTemplate<SidePotSeatItemCtrl> SidePotSeatItem { get; } = new();
            public static ViewTemplate<SidePotsHeaderPanelCtrl> SidePotsHeaderPanel { get; } = new();
            public static ViewTemplate<SidePotsWidgetCtrl> SidePotsWidget { get; } = new();
        }

        public static partial class profile
        {
            public static ViewTemplate<TableProfilePanelCtrl> TableProfilePanel { get; } = new();
        }

        public static partial class settings
        {
            /// <summary>
            /// PokerTableSettingsPanelCtrl draws its switches with this one, whose control also
            /// updates the table when a switch is pressed.
            /// </summary>
            public static ViewTemplate<PokerTableSettingItemCtrl> TableSettingItem { get; } = new();
        }

        public static partial class metro
        {
            /// <summary>
            /// The property has the name of its own control. That compiles because a type argument
            /// is looked up among types only.
            /// </summary>
            public static ViewTemplate<MetroButtonsPvtRoomPanelCtrl> MetroButtonsPvtRoomPanelCtrl { get; } = new();
        }
    }
}
