using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <summary>A board that goes on as far as one scrolls. The player's own place stays in sight below.</summary>
public sealed class LeaderboardWidgetCtrl : BaseComponent
{
    /// <summary>The next page is asked for when so much of the list is left below.</summary>
    const double RoomForNextPage = 800;

    /// <summary>So often it looks whether the results of a finished board are there, and who has come to one that has hardly begun.</summary>
    const int SecondsBetweenLooks = 35, SecondsOfCount = 30;

    /// <summary>So long the former board stays in sight while the next one is on its way.</summary>
    const int SecondsToKeep = 2;

    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly EnhancedLeaderboardItemCtrl _viewerLeaderboardItem = null!;

    readonly BoardPages _pages = new();
    readonly List<object> _items = [];
    Func<int, long> _prizeOf = _ => 0;
    Func<int, RankExtra>? _extraOf;
    int _hidden, _secondsToLook, _secondsOpen;
    bool _isFilled, _hasOwnPlace, _isOnPodium;

    /// <summary>A board that opens a little later.</summary>
    BoardQuery? _waiting;

    /// <summary>For this result the board was asked for anew. It may follow later than what the player knows.</summary>
    long _askedFor;

    bool IsOfPlayers => Row == R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>Shows a place: a player's, unless something else is said.</summary>
    public IViewTemplate<DataListItemCtrl> Row { get; set; } = R.data.leaderboard.EnhancedLeaderboardItem;

    /// <summary>The best of a board that was just opened.</summary>
    public event Action<IReadOnlyList<BoardRow>>? OnFirstPage;

    /// <summary>Shows another board.</summary>
    /// <param name="query">Which one.</param>
    /// <param name="prizeOf">What a rank wins, 0 or less for nothing.</param>
    /// <param name="hidden">So many of the best are shown elsewhere.</param>
    /// <param name="extraOf">What a rank wins besides.</param>
    public void Open(BoardQuery query, Func<int, long> prizeOf, int hidden = 0, Func<int, RankExtra>? extraOf = null)
    {
        (_prizeOf, _extraOf, _hidden, _isFilled, _secondsToLook, _secondsOpen, _message.Text, _scroller.Offset) = (prizeOf, extraOf, hidden, false, 0, 0, "", default);
        _waiting = query.IsPreparing ? query : null;
        if (_waiting is null)
        {
            _pages.Open(query);
            return;
        }
        _ShowNobody(Term("leaderboard/leaderboard_wait_sometime"));
    }

    /// <summary>Keeps the open board right while results come in.</summary>
    /// <param name="id">Who is known better than the others: the player's club.</param>
    /// <param name="value">What it has by now. Where its row tells something else, the board is asked for anew, unless one reads further down.</param>
    public void Update(string id, long value)
    {
        if (!_isFilled) return;
        var rows = _items.OfType<EnhancedLeaderboardItemOptions>().Select(place => place.Row).ToArray();
        if (value != _askedFor && rows.Length <= BoardPages.PageSize && rows.Any(row => row.UserId == id && row.Value != value))
        {
            _askedFor = value;
            _LookAgain();
        }
        else
        {
            _items.Clear();
            _items.AddRange(rows.Select(_PlaceOf)); // the prizes grow with the pool
            _RenderItems();
        }
    }

    protected override void OnCreated()
    {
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
        if (!_isFilled && _waiting is null && _pages.Query is not null && ++_secondsOpen == SecondsToKeep) _ShowNobody(Term("common/loading_please_wait"));
        if (_secondsToLook == 0) _LoadWhenNeeded(); // also a page that failed is asked for again
        else if (--_secondsToLook == 0) _LookAgain();
        else if (_pages.IsBeingCounted) _TellOfCount();
    }

    /// <summary>Asks for the same board anew. What is there stays until the reply comes.</summary>
    void _LookAgain()
    {
        (_isFilled, _secondsOpen) = (false, SecondsToKeep);
        _pages.Open(_pages.Query!);
    }

    void _ShowNobody(string reason)
    {
        _list.RenderItems(new DataListOptions { items = [], componentTemplate = Row, isLive = true });
        _message.Text = reason;
        _ShowOwnPlace(null);
        OnFirstPage?.Invoke([]);
    }

    void _TellOfCount()
    {
        var left = _secondsToLook - (SecondsBetweenLooks - SecondsOfCount);
        _message.Text = Term("leaderboard/leaderboard_auto_refresh", ("autorefreshtimelimit", $"{Math.Max(0, left)}"));
        if (left == 0) UIController.Flier(Term("flier/preparing_leaderboard"));
    }

    void _LoadWhenNeeded()
    {
        if (_waiting is { } soon)
        {
            if (!soon.IsPreparing) Open(soon, _prizeOf, _hidden, _extraOf);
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
        if (isFirst)
        {
            _items.Clear();
            _isOnPodium = rows.Take(_hidden).Any(row => row.UserId == User.instance.userId);
        }
        _items.AddRange(rows.Skip(isFirst ? _hidden : 0).Select(_PlaceOf));
        _RenderItems();
        if (!isFirst) return;
        _message.Text = rows.Count == 0 ? Term(IsOfPlayers ? "leaderboard/leaderboard_no_player_to_show" : "clubs/no_clubs_here") : "";
        if (_pages.IsBeingCounted || _pages is { IsComplete: true, Query.PeriodsBack: 0 }) _secondsToLook = SecondsBetweenLooks;
        if (_pages.IsBeingCounted) _TellOfCount();
        OnFirstPage?.Invoke(rows);
    }

    void _RenderItems()
    {
        _list.OnNextRenderItemsComplete += _HideDoubledPlace;
        _list.RenderItems(new DataListOptions { items = [.. _items], componentTemplate = Row, isLive = true });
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
        var own = _items.FindIndex(item => item is EnhancedLeaderboardItemOptions { Row: var row } && row.UserId == User.instance.userId);
        // the list gets the room when the place below it goes
        _viewerLeaderboardItem.IsVisible = _hasOwnPlace && !_isOnPodium && !Ranking.IsInSight(_list, own, Bounds.Height);
    }
}
