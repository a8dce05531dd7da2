/*
 * Holds the view templates of the boards, from the window down to a row and a podium step.
 */
using Quillmoor.Competitions.Boards;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class leaderboard
        {
            public static ViewTemplate<WorldLeaderboardWindowCtrl> WorldLeaderboardWindow { get; } = new();
            public static ViewTemplate<LeaderboardWidgetCtrl> LeaderboardWidget { get; } = new();
            public static ViewTemplate<BestPlayersWidgetCtrl> BestPlayersWidget { get; } = new();
            /// <summary>
            /// One object for good: the leaderboard widget compares its Row with it to tell players
            /// from clubs, so a new template per call would break that.
            /// </summary>
            public static ViewTemplate<EnhancedLeaderboardItemCtrl> EnhancedLeaderboardItem { get; } = new();
            public static ViewTemplate<LeaderboardWinnerItemCtrl> LeaderboardWinnerItem { get; } = new();
        }
    }
}
