using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>Everybody in the player's division, with the lines where players go up and down. His own row stays in sight.</summary>
public sealed class TournamentLeagueLeaderboardCtrl : BaseComponent
{
    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TournamentLeagueLeaderboardItemCtrl _ownRow = null!;

    int _own = -1;
    bool _isPlaced;

    /// <summary>Shows the division as it is now. It stays where the player has scrolled it.</summary>
    public void Render(TournamentDivisionBase division)
    {
        var rows = Zones.Current.WithLines(division.membersList);
        rows.RemoveAll(row => row is TournamentMemberHeader line && division.GetLeague(line.IsUp ? 1 : -1) is null);
        _own = rows.FindIndex(row => row is TournamentMemberBase member && member.userId == User.instance.userId);
        var isEnded = TournamentManager.instance.currentTournament?.status == TournamentBase.Ended;
        var items = rows.Select(row => new TournamentLeagueLeaderboardItemOptions(row, division, isEnded)).ToArray();
        if (_own >= 0) _ownRow.SetOptions(items[_own]);
        if (_list.GetItemsCount() == items.Length)
        {
            // after a won hand two or three rows show something else
            foreach (var (index, item) in items.Index())
            {
                if (!item.Equals(_list.GetOptions()!.Rows[index])) _list.ChangeItem(index, item);
            }
            _KeepOwnRowInSight();
            return;
        }
        _list.OnNextRenderItemsComplete += _Place;
        _list.RenderItems(new DataListOptions { items = items, componentTemplate = R.data.tournament.TournamentLeagueLeaderboardItem });
    }

    protected override void OnCreated()
    {
        _scroller.ScrollChanged += (_, _) => _KeepOwnRowInSight();
        _scroller.SizeChanged += (_, _) => _Place();
    }

    /// <summary>At first the player's row stands in the middle.</summary>
    void _Place()
    {
        if (!_isPlaced && _list.BringIntoView(_own) is { } row)
        {
            _scroller.UpdateLayout();
            _isPlaced = _scroller.Viewport.Height > 0 && row.Bounds.Height > 0;
            _scroller.Offset = new Vector(0, Math.Max(0, row.Bounds.Center.Y - _scroller.Viewport.Height / 2));
        }
        _KeepOwnRowInSight();
    }

    void _KeepOwnRowInSight()
    {
        var top = _list.PlaceOf(_own)?.Top;
        var (isAbove, isBelow) = (top < 0, top + _ownRow.Bounds.Height > _scroller.Bounds.Height);
        _ownRow.Opacity = isAbove || isBelow ? 1 : 0;
        _ownRow.IsHitTestVisible = isAbove || isBelow;
        _ownRow.VerticalAlignment = isAbove ? VerticalAlignment.Top : VerticalAlignment.Bottom;
    }
}
