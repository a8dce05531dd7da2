using Avalonia.Controls;
using Quillmoor.Clans;

namespace Quillmoor.Competitions.Boards;

/// <summary>One of the best three, on his step of the podium. The class "first", "second" or "third" says on which.</summary>
public sealed class LeaderboardWinnerItemCtrl : BaseComponent
{
    [Part] readonly Control _face = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _count = null!;
    [Part] readonly TextBlock _rank = null!;

    RowPlayer? _player;

    /// <summary>Shows a winner, or an empty step.</summary>
    public void Show(BoardRow? winner)
    {
        if (_ShowStep(winner, isClan: false)) (_player ??= new RowPlayer(this, _thumb, _name)).Show(winner!.UserId);
    }

    /// <summary>Shows a club that has won.</summary>
    public void Show(BoardRow winner, ClanBase? clan)
    {
        _ShowStep(winner, isClan: true);
        _player?.Forget();
        _clanThumb.SetUrl(clan?.info.Picture);
        RichText.Show(_name, RichText.Escape(Util.FilterLanguage(clan?.info.name ?? Term("common/unknown"))));
    }

    bool _ShowStep(BoardRow? winner, bool isClan)
    {
        Opacity = winner is null ? 0 : 1;
        (_face.IsVisible, _clanThumb.IsVisible) = (!isClan, isClan);
        if (winner is null) return false;
        _count.Text = Figures.Short(winner.Value);
        _rank.Text = $"{winner.Rank}";
        return true;
    }
}
