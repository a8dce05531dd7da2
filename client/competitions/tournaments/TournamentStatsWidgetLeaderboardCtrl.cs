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
        { sitngoPointsMultiplier: > 1 } when PokerRoomCtrl.instance?.gameMode == PokerLobbyGameTypes.SitNGO =>
            $" {Term("tournament/sng_points")}",
        _ => "",
    };

    protected override List<Standing> _FetchMembers() =>
        [.. (_Division?.membersList ?? []).Select(member => new Standing(member.userId, member.rank, member.points))];

    /// <summary>The points that he has won, and how many he has passed. That others have passed him he reads at a table alone.</summary>
    protected override string _NewsOf(Standing before, Standing now)
    {
        if (now.Points == before.Points && OpenTable.instance is null) return "";
        var won = now.Points > before.Points ? $"+{TournamentTexts.Points(now.Points - before.Points)}{_Bonus}" : "";
        return string.Join('\n', new[] { won, _WayOf(before.Rank, now.Rank) }.Where(text => text.Length > 0));
    }

    static string _WayOf(int before, int now)
    {
        if (now == before) return "";
        var isShared = _Division?.membersList.Count(member => member.rank == now) > 1; // who shares his rank now isn't passed
        var passed = before - now - (isShared ? 1 : 0);
        if (passed > 0) return Term("tournament/toast_passed", ("count", $"{passed:N0}"));
        return Term(now < before ? "show_down/rnk_up_msg" : "show_down/rnk_down_msg");
    }
}
