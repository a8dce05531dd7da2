namespace Quillmoor.Competitions.Boards;

/// <param name="Row">The place.</param>
/// <param name="Prize">What it wins, 0 for nothing.</param>
public sealed record EnhancedLeaderboardItemOptions(BoardRow Row, long Prize) : BaseComponentOptions
{
    /// <summary>What it wins besides.</summary>
    public RankExtra Extra { get; init; }
}

/// <summary>A place on a board.</summary>
public sealed class EnhancedLeaderboardItemCtrl : DataListItemCtrl<EnhancedLeaderboardItemOptions>
{
    [Part] readonly RankRow _place = null!;

    protected override void _SetOptions(EnhancedLeaderboardItemOptions item)
    {
        var row = item.Row;
        _place.Show(row.UserId, row.Rank, Figures.Short(row.Value), item.Prize, item.Extra);
        if (row.Above <= row.Value) return;
        var missing = Figures.Short(row.Above - row.Value);
        _place.ShowNote(Term("leaderboard/more_for_rank", ("amount", missing), ("rank", $"{row.Rank - 1:N0}")));
    }
}
