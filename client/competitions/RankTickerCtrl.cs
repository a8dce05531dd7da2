using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Competitions;

/// <summary>
/// Three rows of a ranking. When the player wins, his row lifts and goes to its new place, the one he passes falls, and the
/// numbers run. What changes meanwhile is shown as one further step. What others do is there at once: it changes all the time,
/// and ranks that run never fit.
/// </summary>
public abstract class RankTickerCtrl : BaseComponent
{
    const double RowHeight = 34, JumpTime = 3, Lifted = 1.12;

    /// <summary>The part of the time in which he takes the other's place; in the rest the list follows him.</summary>
    const double PassingShare = 0.3;

    [Part] readonly Panel _scroller = null!;
    [Part] readonly Panel _overlayContainer = null!;
    [Part] readonly Border _rankUpLabel = null!;

    readonly Dictionary<string, RankTickerRowCtrl> _rows = [];
    List<Standing>? _shown;
    (string Ranking, string Followed) _shownPart;
    bool _isRankChangeAnimOn, _isUpdateRequestOnQueue;

    /// <summary>The rows show another moment of the ranking.</summary>
    public Change ShownChanged { get; } = new();

    /// <summary>The player's rank as it is shown, which may follow what has happened some seconds later; 0 for none.</summary>
    public int ShownRank => _shown?.Find(standing => standing.UserId == User.instance.userId).Rank ?? 0;

    /// <summary>Shows the ranking as it is now: at once the first time, else by moving the rows.</summary>
    public void UpdateData()
    {
        if (_isRankChangeAnimOn)
        {
            _isUpdateRequestOnQueue = true;
            return;
        }
        if ((_RankingId, _Followed) is var part && part != _shownPart) _Clear();
        _shownPart = part;
        var now = _FetchMembers();
        if (_shown is not null && _shown.SequenceEqual(now)) return;
        var ticker = RankTicker.Of(_shown ?? now, now, _Followed);
        _shown = now;
        ShownChanged.Tell();
        if (ticker.State is RankState.RankUp or RankState.PointsUp) Run(() => _Play(ticker));
        else _ShowAtOnce(ticker.State);
    }

    /// <summary>Whose row the window follows; "" for the best. Another part of the ranking is there at once, as another ranking is.</summary>
    protected virtual string _Followed => User.instance.userId;

    /// <summary>Which ranking it is. Another one is there at once: nobody has moved in it.</summary>
    protected virtual string _RankingId => "";

    /// <summary>The ranking of this moment.</summary>
    protected abstract List<Standing> _FetchMembers();

    static Point _PlaceOf(int row) => new(0, row * RowHeight);

    static bool _StaysInSight(RowWay way) => way.To is >= 0 and <= 2;

    void _Clear()
    {
        foreach (var row in _rows.Values) row.Destroy();
        _rows.Clear();
        _shown = null;
    }

    void _ShowAtOnce(RankState state)
    {
        if (state != RankState.NoChange) SoundController.instance.PlayWithTimeCheck("leaderboard_point_up", JumpTime);
        var ways = RankTicker.Of(_shown!, _shown!, _Followed).Rows;
        _Keep(ways);
        foreach (var way in ways)
        {
            var row = _RowOf(way);
            row.ShowNumbers(way.Now);
            Pose.Of(row).Position = _PlaceOf(way.To);
        }
    }

    /// <summary>All other rows are out of sight.</summary>
    void _Keep(IEnumerable<RowWay> ways)
    {
        var kept = ways.Where(_StaysInSight).Select(way => way.Now.UserId).ToHashSet();
        foreach (var (user, row) in _rows.Where(row => !kept.Contains(row.Key)).ToArray())
        {
            _rows.Remove(user);
            row.Destroy();
        }
    }

    async Task _Play(RankTicker ticker)
    {
        _isRankChangeAnimOn = true;
        try
        {
            SoundController.instance.Play("leaderboard_point_up");
            if (ticker.State == RankState.RankUp) Run(_ShowRankUp);
            await Task.WhenAll(ticker.Rows.Select(way => _MoveRow(way, ticker)));
        }
        finally
        {
            _isRankChangeAnimOn = false;
        }
        _Keep(ticker.Rows);
        if (!_isUpdateRequestOnQueue) return;
        _isUpdateRequestOnQueue = false;
        UpdateData();
    }

    async Task _MoveRow(RowWay way, RankTicker ticker)
    {
        var row = _RowOf(way);
        var isOwn = way.Now.UserId == User.instance.userId;
        row.Mark(isUp: isOwn && ticker.State == RankState.RankUp, isPassed: way.Now.UserId == ticker.Passed);
        var counts = _StaysInSight(way) ? row.Count(way.Before, way.Now, JumpTime) : Task.CompletedTask; // who leaves takes his old place along
        if (isOwn) Run(() => Scale(row, Lifted, JumpTime * 0.1, new BackEaseOut()));
        await Move(row, _PlaceOf(way.Between), JumpTime * PassingShare, new QuadraticEaseInOut());
        if (isOwn) Run(() => Scale(row, 1, JumpTime * (1 - PassingShare), new SineEaseInOut()));
        await Move(row, _PlaceOf(way.To), JumpTime * (1 - PassingShare), new SineEaseInOut());
        await counts;
        row.Mark(isUp: false, isPassed: false);
    }

    async Task _ShowRankUp()
    {
        Pose.Of(_rankUpLabel).Position = new Point(0, 24);
        Run(() => Move(_rankUpLabel, default, 0.6, new CubicEaseOut()));
        await Fade(_rankUpLabel, 1, 0.3);
        await Wait(JumpTime * 0.6);
        await Fade(_rankUpLabel, 0, 0.5);
    }

    RankTickerRowCtrl _RowOf(RowWay way)
    {
        if (_rows.TryGetValue(way.Now.UserId, out var known)) return known;
        // the player's row may leave the frame a little when it lifts
        var isOwn = way.Now.UserId == User.instance.userId;
        var row = _rows[way.Now.UserId] = Util.CreateInstance(R.data.competitions.RankTickerRow, isOwn ? _overlayContainer : _scroller);
        row.Show(way.Before);
        Pose.Of(row).Position = _PlaceOf(way.From);
        return row;
    }
}
