/*
 * Shows the joined members of a showdown with their ranks and, while rejoining is still possible,
 * the signed members below them with rank 0. A change in the showdown only marks the list as
 * stale; the tick of the second, or a call of ShowLatest, then draws it anew. Each drawing also
 * looks up the player's own row, and a copy of it is shown whenever the original is out of sight.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownPlayerClusterOptions(string showdownID) : WidgetItemOptions;

/// <summary>
/// Everybody in a showdown, the best first. The player's own row stays in sight: below the list while it is scrolled away.
/// </summary>
public sealed class ShowdownPlayerClusterCtrl : WidgetItemCtrl<ShowdownPlayerClusterOptions>
{
    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _intro = null!;
    [Part] readonly ShowdownPlayerGroupItemCtrl _ownRow = null!;

    int _own = -1;
    bool _isStale;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownID);

    /// <summary>Shows what has changed, without waiting for the next second.</summary>
    public void ShowLatest()
    {
        if (_isStale) _RenderClusterMembersList();
    }

    protected override void OnCreated()
    {
        _intro.Text = LocalizationHandler.GetLanguage("SHOWDOWN_INTRO");
        _scroller.ScrollChanged += (_, _) => _HideDoubledRow();
    }

    protected override void _SetOptions(ShowdownPlayerClusterOptions options)
    {
        Follow(_Showdown?.Changed, () => _isStale = true);
        Follow(Main.instance?.Second, ShowLatest); // dozens of players change something in every second
        _RenderClusterMembersList();
    }

    void _RenderClusterMembersList()
    {
        // Cleared before the rows are built, so that a change reported meanwhile marks the list
        // again.
        _isStale = false;
        if (_Showdown is not { } showdown) return;
        var joined = ShowdownRanks.RanksOf(showdown.GetJoinedMembers());
        var waiting = showdown.ShowdownInfo.GetReJoinTimeLimit() > 0 ? showdown.GetSignedMembers() : [];
        ShowdownPlayerGroupItemOptions[] rows =
        [
            .. joined.Select(entry => new ShowdownPlayerGroupItemOptions(showdown, entry.Member, entry.Rank)),
            .. waiting.Select(member => new ShowdownPlayerGroupItemOptions(showdown, member, 0)),
        ];
        _intro.IsVisible = showdown.ShowdownInfo.IsEmpty;
        // The very same member object is sought, not an equal user id. The index stays -1 for a
        // player without a row, which keeps the copy hidden.
        _own = Array.FindIndex(rows, row => row.showdownMember == showdown.viewer);
        if (_own >= 0) _ownRow.SetOptions(rows[_own]);
        // Attached before RenderItems, so that a rendering that ends within the call is noticed
        // too.
        _list.OnNextRenderItemsComplete += _HideDoubledRow;
        _list.RenderItems(new DataListOptions { items = rows, componentTemplate = R.data.showdown.ShowdownPlayerGroupItem });
    }

    void _HideDoubledRow() => _ownRow.IsVisible = _own >= 0 && !Ranking.IsInSight(_list, _own, Bounds.Height);
}
