using Quillmoor.Competitions.Boards;
using Avalonia.Controls;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="Row">The winner, with his prize.</param>
/// <param name="Points">His points.</param>
/// <param name="Wins">The hands that he won.</param>
public sealed record HallOfFameItemOptions(BoardRow Row, long Points, long Wins) : BaseComponentOptions;

/// <summary>One of the best of a past tournament.</summary>
public sealed class HallOfFameItemCtrl : DataListItemCtrl<HallOfFameItemOptions>
{
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _wins = null!;
    [Part] readonly TextBlock _points = null!;
    [Part] readonly Amount _cash = null!;

    RowPlayer? _player;

    protected override void _SetOptions(HallOfFameItemOptions item)
    {
        _row.Classes.Set("own", item.Row.UserId == User.instance.userId);
        _rank.Text = $"{item.Row.Rank}";
        _wins.Text = item.Wins.ToString("N0");
        _points.Text = item.Points.ToString("N0");
        _cash.Text = Util.FormatNumber(item.Row.Value);
        (_player ??= new RowPlayer(this, _thumb, _name)).Show(item.Row.UserId);
    }
}
