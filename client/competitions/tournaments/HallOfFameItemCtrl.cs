using Avalonia.Controls;
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="Row">The winner, with his prize.</param>
/// <param name="Points">His points.</param>
/// <param name="Wins">The hands that he won.</param>
public sealed record HallOfFameItemOptions(BoardRow Row, long Points, long Wins) : BaseComponentOptions
{
    /// <summary>How many of each kind.</summary>
    public string WinsByKind { get; init; } = "";

    /// <summary>The ring that he has won.</summary>
    public RankExtra Extra { get; init; }
}

/// <summary>One of the best of a past tournament.</summary>
public sealed class HallOfFameItemCtrl : DataListItemCtrl<HallOfFameItemOptions>
{
    [Part] readonly RankRow _place = null!;
    [Part] readonly TextBlock _wins = null!;
    [Part] readonly TextBlock _points = null!;

    protected override void _SetOptions(HallOfFameItemOptions item)
    {
        _wins.Text = item.Wins.ToString("N0");
        ToolTip.SetTip(_wins, item.WinsByKind);
        _points.Text = item.Points.ToString("N0");
        _place.Show(item.Row.UserId, item.Row.Rank, Figures.Short(item.Row.Value), extra: item.Extra);
    }
}
