using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Competitions;

/// <summary>
/// Three rows of a ranking. When it changes, the player's row goes to its new place with its numbers running, and the one he
/// passes falls. What changes meanwhile is shown as one further step.
/// </summary>
public abstract class RankTickerCtrl : BaseComponent
{
    const double RowHeight = 34, JumpTime = 3, Lifted = 1.12;

    /// <summary>The part of the time in which he takes the other's place; in the rest the list follows him.</summary>
    const double PassingShare = 0.3;

    [Part] readonly Panel _scroller = null!;
    [Part] readonly Panel _overlayContainer = null!;
    [Part] readonly Border _rankUpLabel = null!;
    [Part] readonly TextBlock _news = null!;

    readonly Dictionary<string, RankTickerRowCtrl> _rows = [];
    List<Standing> _shown = [];
    string _shownRanking = "";
    bool _isRankChangeAnimOn, _isUpdateRequestOnQueue;

    /// <summary>Shows the ranking as it is now: at once the first time, else by moving the rows.</summary>
    public void UpdateData()
    {
        if (_isRankChangeAnimOn)
        {
            _isUpdateRequestOnQueue = true;
            return;
        }
        if (_RankingId != _shownRanking) _Clear();
        _shownRanking = _RankingId;
        var now = _FetchMembers();
        if (_shown.SequenceEqual(now)) return;
        var isFirst = _shown.Count == 0;
        var ticker = RankTicker.Of(isFirst ? now : _shown, now, User.instance.userId);
        _shown = now;
        if (!isFirst) Run(() => _Play(ticker));
        else foreach (var way in ticker.Rows) _RowOf(way);
    }

    /// <summary>Which ranking it is. Another one is there at once: nobody has moved in it.</summary>
    protected virtual string _RankingId => "";

    /// <summary>The ranking of this moment.</summary>
    protected abstract List<Standing> _FetchMembers();

    /// <summary>What the player reads beside his row when it has changed; "" for nothing.</summary>
    protected virtual string _NewsOf(Standing before, Standing now) => now.Rank < before.Rank ? Term("show_down/rnk_up_msg") : "";

    static Point _PlaceOf(int row) => new(0, row * RowHeight);

    void _Clear()
    {
        foreach (var row in _rows.Values) row.Destroy();
        _rows.Clear();
        _shown = [];
    }

    async Task _Play(RankTicker ticker)
    {
        _isRankChangeAnimOn = true;
        try
        {
            if (ticker.State != RankState.NoChange) SoundController.instance.Play("leaderboard_point_up");
            var own = ticker.Rows.FirstOrDefault(way => way.Now.UserId == User.instance.userId);
            if (_NewsOf(own.Before, own.Now) is { Length: > 0 } news) Run(() => _ShowNews(news));
            await Task.WhenAll(ticker.Rows.Select(way => _MoveRow(way, ticker)));
        }
        finally
        {
            _isRankChangeAnimOn = false;
        }
        var seen = ticker.Rows.Where(way => way.To is >= 0 and <= 2).Select(way => way.Now.UserId).ToHashSet();
        foreach (var (user, row) in _rows.Where(row => !seen.Contains(row.Key)).ToArray())
        {
            _rows.Remove(user);
            row.Destroy();
        }
        if (!_isUpdateRequestOnQueue) return;
        _isUpdateRequestOnQueue = false;
        UpdateData();
    }

    async Task _MoveRow(RowWay way, RankTicker ticker)
    {
        var row = _RowOf(way);
        var isOwn = way.Now.UserId == User.instance.userId;
        var isLifted = isOwn && ticker.State is RankState.RankUp or RankState.PointsUp;
        row.Mark(isOwn ? ticker.State : RankState.NoChange, isPassed: way.Now.UserId == ticker.Passed);
        if (!isOwn) row.ShowNumbers(way.Now);
        var counts = isOwn ? row.Count(way.Before, way.Now, JumpTime) : Task.CompletedTask;
        if (isLifted) Run(() => Scale(row, Lifted, JumpTime * 0.1, new BackEaseOut()));
        await Move(row, _PlaceOf(way.Between), JumpTime * PassingShare, new QuadraticEaseInOut());
        if (isLifted) Run(() => Scale(row, 1, JumpTime * (1 - PassingShare), new SineEaseInOut()));
        await Move(row, _PlaceOf(way.To), JumpTime * (1 - PassingShare), new SineEaseInOut());
        await counts;
        row.Mark(RankState.NoChange, isPassed: false);
    }

    async Task _ShowNews(string news)
    {
        _news.Text = news;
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
