namespace Quillmoor.Competitions.Tournaments;

/// <summary>The player's place in his division, with the ones before and after him.</summary>
public sealed class TournamentStatsWidgetLeaderboardCtrl : RankTickerCtrl
{
    protected override string _RankingId => User.instance.GetTournamentDivision()?.tournamentDivisionId ?? "";

    protected override List<Standing> _FetchMembers() =>
        [.. (User.instance.GetTournamentDivision()?.membersList ?? []).Select(member => new Standing(member.userId, member.rank, member.points))];
}
