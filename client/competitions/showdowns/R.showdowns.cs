/*
 * Holds the view templates of the showdown controls, grouped under R.data by showdown, poker and
 * coreUtil. Each template is bound by its type argument to one control and is created once, so all
 * readers share the same instance. A list gets its template as componentTemplate, together with
 * items of the option type that the control takes.
 */
using Quillmoor.Competitions.Showdowns;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class showdown
        {
            public static ViewTemplate<HallOfFameShowdownWidgetCtrl> HallOfFameShowdownWidget { get; } = new();
            /// <summary>
            /// Goes with HallOfFameShowdownWidgetItemOption items; changing the control's option
            /// type means changing the list that fills it too.
            /// </summary>
            public static ViewTemplate<HallOfFameShowdownWidgetItemCtrl> HallOfFameShowdownWidgetItem { get; } = new();
            /// <summary>
            /// Used within each hall-of-fame card, with one HallOfFameShowdownWinnerItemOption per
            /// winner.
            /// </summary>
            public static ViewTemplate<HallOfFameShowdownWinnerItemCtrl> HallOfFameShowdownWinnerItem { get; } = new();
            public static ViewTemplate<ShowdownWindowCtrl> ShowdownWindow { get; } = new();
            public static ViewTemplate<ShowdownRewardWindowCtrl> ShowdownRewardWindow { get; } = new();
            public static ViewTemplate<ShowdownTopPanelCtrl> ShowdownTopPanel { get; } = new();
            public static ViewTemplate<ShowdownStatsPanelCtrl> ShowdownStatsPanel { get; } = new();
            public static ViewTemplate<ShowdownInfoItemCtrl> ShowdownInfoItem { get; } = new();
            public static ViewTemplate<ShowdownPlayerClusterCtrl> ShowdownPlayerCluster { get; } = new();
            public static ViewTemplate<ShowdownPlayerGroupItemCtrl> ShowdownPlayerGroupItem { get; } = new();
            public static ViewTemplate<ShowdownRewardListItemCtrl> ShowdownRewardListItem { get; } = new();
            /// <summary>
            /// The property's name ends in Room, but its control is the plain
            /// ShowdownStatsWidgetCtrl.
            /// </summary>
            public static ViewTemplate<ShowdownStatsWidgetCtrl> ShowdownStatsWidgetRoom { get; } = new();
            public static ViewTemplate<ShowdownStatsWidgetLeaderboardCtrl> ShowdownStatsWidgetLeaderboard { get; } = new();
        }

        public static partial class poker
        {
            /// <summary>
            /// Found under R.data.poker, although its control belongs to the showdowns namespace.
            /// </summary>
            public static ViewTemplate<ShowdownGameResultWindowCtrl> ShowdownGameResultWindow { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemShowdownStartCtrl> SlideInPanelItemShowdownStart { get; } = new();
            public static ViewTemplate<SlideInPanelItemShowdownJoinCtrl> SlideInPanelItemShowdownJoin { get; } = new();
            public static ViewTemplate<SlideInPanelItemShowdownKickedOutCtrl> SlideInPanelItemShowdownKickedOut { get; } = new();
            public static ViewTemplate<SlideInPanelItemShowdownMergeCtrl> SlideInPanelItemShowdownMerge { get; } = new();
        }
    }
}
