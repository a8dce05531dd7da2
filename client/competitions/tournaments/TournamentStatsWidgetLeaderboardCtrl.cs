using Quillmoor.Table;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>The player's place in his division, with the ones before and after him.</summary>
public sealed class TournamentStatsWidgetLeaderboardCtrl : RankTickerCtrl
{
    protected override string _RankingId => _Division?.tournamentDivisionId ?? "";

    static TournamentDivisionBase? _Division => User.instance.GetTournamentDivision();

    /// <summary>Why the hand has won more points than others do.</summary>
    static string _Bonus => TournamentManager.instance.currentTournament switch
    {
        { } tournament when tournament.IsHeatMode() => $" {Term("tournament/heat_mode_points")}",
        { sitngoPointsMultiplier: > 1 } when PokerRoomCtrl.instance?.gameMode == PokerLobbyGameTypes.SitNGO => $" {Term("tournament/sng_points")}",
        _ => "",
    };

    protected override List<Standing> _FetchMembers() => [.. (_Division?.membersList ?? []).Select(member => new Standing(member.userId, member.rank, member.points))];

    /// <summary>The points that he has won, and how many he has passed; one who shares his rank now isn't passed. That others have passed him he reads at a table alone.</summary>
    protected override string _NewsOf(Standing before, Standing now)
    {
        if (now.Points == before.Points && OpenTable.instance is null) return "";
        var passed = before.Rank - now.Rank - (_Division?.membersList.Count(member => member.rank == now.Rank) > 1 ? 1 : 0);
        string[] news =
        [
            now.Points > before.Points ? $"+{TournamentTexts.Points(now.Points - before.Points)}{_Bonus}" : "",
            now.Rank == before.Rank ? "" : passed > 0 ? Term("tournament/toast_passed", ("count", $"{passed:N0}")) : Term(now.Rank < before.Rank ? "show_down/rnk_up_msg" : "show_down/rnk_down_msg"),
        ];
        return string.Join('\n', news.Where(text => text.Length > 0));
    }
}
