using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <param name="Row">The place.</param>
/// <param name="Prize">What it wins, 0 for nothing.</param>
public sealed record EnhancedLeaderboardItemOptions(BoardRow Row, long Prize) : BaseComponentOptions;

/// <summary>A place on a board.</summary>
public sealed class EnhancedLeaderboardItemCtrl : DataListItemCtrl<EnhancedLeaderboardItemOptions>
{
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _position = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Panel _rewardPanel = null!;
    [Part] readonly TextBlock _reward = null!;
    [Part] readonly TextBlock _count = null!;

    RowPlayer? _player;

    protected override void _SetOptions(EnhancedLeaderboardItemOptions item)
    {
        _row.Classes.Set("own", item.Row.UserId == User.instance.userId);
        _position.Text = item.Row.Rank.ToString("N0");
        _rewardPanel.IsVisible = item.Prize > 0;
        _reward.Text = Util.FormatNumber(item.Prize);
        _count.Text = Figures.Short(item.Row.Value);
        (_player ??= new RowPlayer(this, _thumb, _name)).Show(item.Row.UserId);
    }
}
