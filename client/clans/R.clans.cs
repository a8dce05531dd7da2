/*
 * Holds the view templates of the club screens, each tying a name under R.data.clan to the
 * controller class that runs the view. Other code passes them to Util.CreateInstance, to widget
 * lists or as row templates. They are get-only statics with an initialiser, so each is made once
 * and shared by all who use it.
 */
using Quillmoor.Clans;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>Clubs: lists of them, the page of one, and what its members do there.</summary>
        public static partial class clan
        {
            public static ViewTemplate<ClanHomeWidgetCtrl> ClanHomeWidget { get; } = new();
            public static ViewTemplate<ClanInvitesWidgetCtrl> ClanInvitesWidget { get; } = new();
            /// <summary>
            /// The tournament panel sets this as the row of its leaderboard.
            /// </summary>
            public static ViewTemplate<ClanLeaderboardItemCtrl> ClanLeaderboardItem { get; } = new();
            public static ViewTemplate<ClanListWidgetCtrl> ClanListWidget { get; } = new();
            public static ViewTemplate<ClanListWidgetItemCtrl> ClanListWidgetItem { get; } = new();
            public static ViewTemplate<ClanMembersEditItemCtrl> ClanMembersEditItem { get; } = new();
            public static ViewTemplate<ClanMembersListCtrl> ClanMembersList { get; } = new();
            public static ViewTemplate<ClanMembersListItemCtrl> ClanMembersListItem { get; } = new();
            /// <summary>
            /// Same controller as ClanMembersList under a template of its own; the tournament panel
            /// sets it apart through its options, with renderPanel "tournament" and the stats item
            /// as memberPrefab.
            /// </summary>
            public static ViewTemplate<ClanMembersListCtrl> ClanMemberStatsList { get; } = new();
            /// <summary>
            /// Shares its controller with ClanMembersListItem, so a change in that class affects
            /// the rows of both lists.
            /// </summary>
            public static ViewTemplate<ClanMembersListItemCtrl> ClanMemberStatsListItem { get; } = new();
            public static ViewTemplate<ClanProfileButtonCtrl> ClanProfileButton { get; } = new();
            public static ViewTemplate<ClanProfilePanelCtrl> ClanProfilePanel { get; } = new();
            public static ViewTemplate<ClanRewardCollectWindowCtrl> ClanRewardCollectWindow { get; } = new();
            public static ViewTemplate<ClanRewardPanelCtrl> ClanRewardPanel { get; } = new();
            public static ViewTemplate<ClanStatsPanelCtrl> ClanStatsPanel { get; } = new();
            public static ViewTemplate<ClanTournamentPanelCtrl> ClanTournamentPanel { get; } = new();
            public static ViewTemplate<ClanTournamentStatsPanelCtrl> ClanTournamentStatsPanel { get; } = new();
            public static ViewTemplate<ClanViewContainerCtrl> ClanViewContainer { get; } = new();
            /// <summary>
            /// The club page puts this in its content when the player has no club.
            /// </summary>
            public static ViewTemplate<CreateClanWidgetCtrl> CreateClanWidget { get; } = new();
        }
    }
}
