/*
 * Names the view templates of the tournament screens, so that callers write
 * R.data.tournament.HallOfFameItem instead of building a template. The type argument ties each one
 * to the controller that runs the view. Windows, rows and widgets stand under tournament, the
 * slide-in notices under coreUtil.
 */
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class tournament
        {
            /// <summary>
            /// These properties have no setter and are filled once, so callers share a single
            /// template object per name, and the same object comes back at each reading.
            /// </summary>
            public static ViewTemplate<TournamentWindowCtrl> TournamentWindow { get; } = new();
            public static ViewTemplate<TournamentLeagueLeaderboardCtrl> TournamentLeagueLeaderboard { get; } = new();
            public static ViewTemplate<TournamentLeagueLeaderboardItemCtrl> TournamentLeagueLeaderboardItem { get; } = new();
            public static ViewTemplate<TournamentWorldCtrl> TournamentWorld { get; } = new();
            public static ViewTemplate<TournamentMilestonesCtrl> TournamentMilestones { get; } = new();
            public static ViewTemplate<TournamentMilestoneItemCtrl> TournamentMilestoneItem { get; } = new();
            public static ViewTemplate<TournamentInfoWindowCtrl> TournamentInfoWindow { get; } = new();
            public static ViewTemplate<TournamentInfoItemCtrl> TournamentInfoItem { get; } = new();
            public static ViewTemplate<TournamentRewardWindowCtrl> TournamentRewardWindow { get; } = new();
            public static ViewTemplate<HallOfFameWindowCtrl> HallOfFameWindow { get; } = new();
            public static ViewTemplate<HallOfFameItemCtrl> HallOfFameItem { get; } = new();
            public static ViewTemplate<TournamentStatsPanelCtrl> TournamentStatsPanel { get; } = new();
            public static ViewTemplate<TournamentStatsWidgetCtrl> TournamentStatsWidget { get; } = new();
            /// <summary>
            /// Shares its controller with TournamentStatsWidget but is a template object of its
            /// own, so the two names are not interchangeable though their types are equal.
            /// </summary>
            public static ViewTemplate<TournamentStatsWidgetCtrl> TournamentStatsWidgetRoom { get; } = new();
            /// <summary>
            /// The property name lacks the "Stats" of its controller, which matters when searching
            /// for uses.
            /// </summary>
            public static ViewTemplate<TournamentStatsWidgetLeaderboardCtrl> TournamentWidgetLeaderboard { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemTournamentMilestoneCtrl> SlideInPanelItemTournamentMilestone { get; } = new();
            public static ViewTemplate<SlideInPanelItemTournamentDivisionCtrl> SlideInPanelItemTournamentDivision { get; } = new();
        }
    }
}
