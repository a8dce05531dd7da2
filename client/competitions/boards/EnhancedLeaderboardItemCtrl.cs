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

    protected override void _SetOptions(EnhancedLeaderboardItemOptions item) => _place.Show(item.Row.UserId, item.Row.Rank, Figures.Short(item.Row.Value), item.Prize, item.Extra);
}
