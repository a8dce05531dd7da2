using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <summary>One of the best three, on his step of the podium. The class "first", "second" or "third" says on which.</summary>
public sealed class LeaderboardWinnerItemCtrl : BaseComponent
{
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _count = null!;
    [Part] readonly TextBlock _rank = null!;

    RowPlayer? _player;

    /// <summary>Shows a winner, or an empty step.</summary>
    public void Show(BoardRow? winner)
    {
        Opacity = winner is null ? 0 : 1;
        if (winner is null) return;
        _count.Text = Figures.Short(winner.Value);
        _rank.Text = $"{winner.Rank}";
        (_player ??= new RowPlayer(this, _thumb, _name)).Show(winner.UserId);
    }
}
