namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownStatsWidgetLeaderboardOptions : BaseComponentOptions
{
    public string ShowdownId { get; init; } = "";
}

/// <summary>The live ranking of a showdown at its table.</summary>
public sealed class ShowdownStatsWidgetLeaderboardCtrl : RankTickerCtrl
{
    Showdown? _Showdown =>
        ShowdownManager.instance.GetShowdown((GetOptions() as ShowdownStatsWidgetLeaderboardOptions)?.ShowdownId);

    /// <summary>The model gives ranks only when nobody can join any more.</summary>
    protected override List<Standing> _FetchMembers() => _Showdown is not { } showdown ? []
        : [.. from entry in ShowdownRanks.RanksOf(showdown.GetJoinedMembers())
              let rank = showdown.ShowdownInfo.status == ShowdownInfo.Seating ? 0 : entry.Rank
              select new Standing(entry.Member.userId, rank, entry.Member.showdownChips)];
}
