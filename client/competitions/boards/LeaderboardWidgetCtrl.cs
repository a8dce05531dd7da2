using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <summary>A board that goes on as far as one scrolls. The player's own place stays in sight below.</summary>
public sealed class LeaderboardWidgetCtrl : BaseComponent
{
    /// <summary>The next page is asked for when so much of the list is left below.</summary>
    const double RoomForNextPage = 800;

    /// <summary>
    /// So often it looks whether the results of a finished board are there. The player sees the first of these seconds counted.
    /// </summary>
    const int SecondsBetweenLooks = 35, SecondsOfCount = 30;

    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly Button _refreshButton = null!;
    [Part] readonly EnhancedLeaderboardItemCtrl _viewerLeaderboardItem = null!;

    readonly BoardPages _pages = new();

    /// <summary>All places that have come, also those of the best that are shown elsewhere.</summary>
    readonly List<EnhancedLeaderboardItemOptions> _items = [];

    Func<int, long> _prizeOf = _ => 0;
    Func<int, RankExtra>? _extraOf;
    int _hidden, _secondsToLook;
    bool _hasOwnPlace;

    bool IsOfPlayers => Row == R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>Shows a place: a player's, unless something else is said.</summary>
    public IViewTemplate<DataListItemCtrl> Row { get; set; } = R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>The best of a board that was just opened.</summary>
    public event Action<IReadOnlyList<EnhancedLeaderboardItemOptions>>? OnFirstPage;

    /// <summary>Shows another board.</summary>
    /// <param name="query">Which one.</param>
    /// <param name="prizeOf">What a rank wins, 0 or less for nothing.</param>
    /// <param name="hidden">So many of the best are shown elsewhere.</param>
    /// <param name="extraOf">What a rank wins besides.</param>
    public void Open(BoardQuery query, Func<int, long> prizeOf, int hidden = 0, Func<int, RankExtra>? extraOf = null)
    {
        _pages.Open(query.IsPreparing ? null : query);
        _items.Clear();
        (_prizeOf, _extraOf, _hidden, _secondsToLook, _scroller.Offset) = (prizeOf, extraOf, hidden, 0, default);
        _RenderItems();
        _refreshButton.IsVisible = false;
        _message.Text = Term(query.IsPreparing ? "leaderboard/leaderboard_wait_sometime" : "common/loading_please_wait");
        _ShowOwnPlace(null);
        OnFirstPage?.Invoke([]);
    }

    protected override void OnCreated()
    {
        _refreshButton.Click += (_, _) => _OpenAgain();
        _pages.OnPage += _ShowPage;
        _pages.OnOwnPlace += _ShowOwnPlace;
        _scroller.ScrollChanged += (_, _) =>
        {
            _LoadWhenNeeded();
            _HideDoubledPlace();
        };
        Follow(Main.instance?.Second, OnTimerTick);
    }

    internal void OnTimerTick()
    {
        if (!IsEffectivelyVisible) return;
        if (_secondsToLook == 0) _LoadWhenNeeded(); // also a page that failed is asked for again
        else if (--_secondsToLook == 0) _OpenAgain();
        else _TellOfCount();
    }

    void _OpenAgain() => Open(_pages.Query!, _prizeOf, _hidden, _extraOf);

    void _TellOfCount()
    {
        var left = _secondsToLook - (SecondsBetweenLooks - SecondsOfCount);
        _message.Text = Term("leaderboard/leaderboard_auto_refresh", ("autorefreshtimelimit", $"{Math.Max(0, left)}"));
        if (left == 0) UIController.Flier(Term("flier/preparing_leaderboard"));
    }

    void _LoadWhenNeeded()
    {
        if (_pages.Query is null || !IsVisible) return;
        var isEndInSight = _scroller.Offset.Y + _scroller.Viewport.Height > _scroller.Extent.Height - RoomForNextPage;
        if (_items.Count == 0 || isEndInSight) _pages.LoadNext();
    }

    void _ShowPage(IReadOnlyList<BoardRow> rows)
    {
        if (IsDestroyed) return;
        var isFirst = _items.Count == 0;
        _items.AddRange(rows.Select(_PlaceOf));
        _HideDoubledPlace(); // who stands above the list isn't seen below it for a moment
        _RenderItems();
        if (!isFirst) return;
        _message.Text = rows.Count == 0 ? Term(IsOfPlayers ? "leaderboard/leaderboard_no_player_to_show" : "clubs/no_clubs_here") : "";
        if (_pages.IsBeingCounted)
        {
            _refreshButton.IsVisible = true;
            _secondsToLook = SecondsBetweenLooks;
            _TellOfCount();
        }
        OnFirstPage?.Invoke(_items);
    }

    void _RenderItems()
    {
        _list.OnNextRenderItemsComplete += _HideDoubledPlace;
        _list.RenderItems(new DataListOptions { items = [.. _items.Skip(_hidden)], componentTemplate = Row, isLive = true });
    }

    EnhancedLeaderboardItemOptions _PlaceOf(BoardRow row) => new(row, _prizeOf(row.Rank)) { Extra = _extraOf?.Invoke(row.Rank) ?? default };

    void _ShowOwnPlace(BoardRow? own)
    {
        if (IsDestroyed) return;
        var country = _pages.Query?.Country ?? "";
        _hasOwnPlace = own is not null && IsOfPlayers && (country == "" || country == User.instance.info.countryCode);
        if (own is not null) _viewerLeaderboardItem.SetOptions(_PlaceOf(own));
        _HideDoubledPlace();
    }

    /// <summary>The player's place below the list is there as long as he can't be seen in the list or above all others.</summary>
    void _HideDoubledPlace()
    {
        if (IsDestroyed) return;
        var own = _items.FindIndex(item => item.Row.UserId == User.instance.userId);
        var isSeen = own >= 0 && (own < _hidden || Ranking.IsInSight(_list, own - _hidden, Bounds.Height));
        _viewerLeaderboardItem.IsVisible = _hasOwnPlace && !isSeen; // the list gets the room when the place below it goes
    }
}
