using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <summary>A board that goes on as far as one scrolls. The player's own place stays in sight below.</summary>
public sealed class LeaderboardWidgetCtrl : BaseComponent
{
    /// <summary>The next page is asked for when so much of the list is left below.</summary>
    const double RoomForNextPage = 800;

    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly EnhancedLeaderboardItemCtrl _viewerLeaderboardItem = null!;

    readonly BoardPages _pages = new();
    readonly List<object> _items = [];
    Func<int, long> _prizeOf = _ => 0;
    int _hidden;
    bool _isFilled;

    /// <summary>A board that opens a little later.</summary>
    BoardQuery? _waiting;

    bool IsOfPlayers => Row == R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>Shows a place: a player's, unless something else is said.</summary>
    public IViewTemplate<DataListItemCtrl> Row { get; set; } = R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>The best of a board that was just opened.</summary>
    public event Action<IReadOnlyList<BoardRow>>? OnFirstPage;

    /// <summary>Shows another board.</summary>
    /// <param name="query">Which one.</param>
    /// <param name="prizeOf">What a rank wins, 0 or less for nothing.</param>
    /// <param name="hidden">So many of the best are shown elsewhere.</param>
    public void Open(BoardQuery query, Func<int, long> prizeOf, int hidden = 0)
    {
        (_prizeOf, _hidden, _isFilled, _message.Text, _scroller.Offset) = (prizeOf, hidden, false, "", default);
        _waiting = query.IsPreparing ? query : null;
        if (_waiting is null)
        {
            _pages.Open(query);
            return;
        }
        _list.RenderItems(new DataListOptions { items = [], componentTemplate = Row, isLive = true });
        _message.Text = Term("leaderboard/leaderboard_wait_sometime");
        _ShowOwnPlace(null);
        OnFirstPage?.Invoke([]);
    }

    protected override void OnCreated()
    {
        _pages.OnPage += _ShowPage;
        _pages.OnOwnPlace += _ShowOwnPlace;
        _scroller.ScrollChanged += (_, _) => _LoadWhenNeeded();
        Follow(Main.instance?.Second, _LoadWhenNeeded); // also a page that failed is asked for again
    }

    void _LoadWhenNeeded()
    {
        if (_waiting is { } soon)
        {
            if (!soon.IsPreparing) Open(soon, _prizeOf, _hidden);
            return;
        }
        if (_pages.Query is null || !IsVisible) return;
        if (!_isFilled || _scroller.Offset.Y + _scroller.Viewport.Height > _scroller.Extent.Height - RoomForNextPage) _pages.LoadNext();
    }

    void _ShowPage(IReadOnlyList<BoardRow> rows)
    {
        if (IsDestroyed) return;
        var isFirst = !_isFilled;
        _isFilled = true;
        if (isFirst) _items.Clear();
        _items.AddRange(rows.Skip(isFirst ? _hidden : 0).Select(row => new EnhancedLeaderboardItemOptions(row, _prizeOf(row.Rank))));
        _list.RenderItems(new DataListOptions { items = [.. _items], componentTemplate = Row, isLive = true });
        if (!isFirst) return;
        _message.Text = rows.Count == 0 ? Term(IsOfPlayers ? "leaderboard/leaderboard_no_player_to_show" : "clubs/no_clubs_here") : "";
        OnFirstPage?.Invoke(rows);
    }

    void _ShowOwnPlace(BoardRow? own)
    {
        if (IsDestroyed) return;
        _viewerLeaderboardItem.IsVisible = own is not null && IsOfPlayers;
        if (own is not null) _viewerLeaderboardItem.SetOptions(new EnhancedLeaderboardItemOptions(own, _prizeOf(own.Rank)));
    }
}
