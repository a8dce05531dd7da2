namespace Quillmoor.Competitions;

/// <summary>A place in a ranking, with the points that it is for.</summary>
public readonly record struct Standing(string UserId, int Rank, long Points);

public enum RankState
{
    RankUp,
    RankDown,

    /// <summary>The same rank with more points.</summary>
    PointsUp,
    NoChange,
}

/// <summary>
/// The way of one row past a window of three, whose rows are 0, 1 and 2: from its old place to the new one in the window as
/// it was, then along with the window to where the player's own row comes to rest.
/// </summary>
public readonly record struct RowWay(Standing Before, Standing Now, int From, int Between, int To);

/// <summary>Decides how three rows of a ranking, the player's own among them, show that it has changed.</summary>
public sealed record RankTicker(RankState State, string? Passed, IReadOnlyList<RowWay> Rows)
{
    const int Window = 3;

    /// <summary>Compares two rankings, each in its order.</summary>
    public static RankTicker Of(IReadOnlyList<Standing> before, IReadOnlyList<Standing> now, string userId)
    {
        var (old, own) = (_IndexOf(before, userId), _IndexOf(now, userId));
        var (oldTop, newTop) = (_TopOf(before, old), _TopOf(now, own));
        var slide = Math.Clamp(oldTop - newTop, -Window, Window); // all rows go equally far, or they would lie over each other
        var rows = new List<RowWay>();
        foreach (var (index, standing) in now.Index())
        {
            var oldIndex = _IndexOf(before, standing.UserId);
            var from = _Clamp(oldIndex >= 0 ? oldIndex - oldTop : index - oldTop);
            var (between, to) = (_Clamp(index - oldTop), _Clamp(index - newTop));
            if (index == own) between = Math.Clamp(between, 0, Window - 1); // the player never leaves the window
            else if (_IsSeen(between)) to = between + slide;
            else if (_IsSeen(to)) between = to - slide;
            if (!_IsSeen(from) && !_IsSeen(between) && !_IsSeen(to)) continue;
            rows.Add(new RowWay(oldIndex >= 0 ? before[oldIndex] : standing, standing, from, between, to));
        }
        var state = _StateOf(old >= 0 ? before[old] : null, own >= 0 ? now[own] : null);
        var passed = state == RankState.RankUp && own < before.Count && before[own].UserId != userId ? before[own].UserId : null;
        return new RankTicker(state, passed, rows);
    }

    static int _IndexOf(IReadOnlyList<Standing> list, string userId)
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].UserId == userId) return i;
        }
        return -1;
    }

    /// <summary>The player stands in the middle, the first one above and the last one below.</summary>
    static int _TopOf(IReadOnlyList<Standing> list, int index) => Math.Clamp(index - 1, 0, Math.Max(0, list.Count - Window));

    /// <summary>Who is further away comes from a place just out of sight.</summary>
    static int _Clamp(int row) => Math.Clamp(row, -Window, 2 * Window - 1);

    static bool _IsSeen(int row) => row is >= 0 and < Window;

    static RankState _StateOf(Standing? before, Standing? now) => (before, now) switch
    {
        ({ } old, { } own) when own.Rank < old.Rank => RankState.RankUp,
        ({ } old, { } own) when own.Rank > old.Rank => RankState.RankDown,
        ({ } old, { } own) when own.Points > old.Points => RankState.PointsUp,
        _ => RankState.NoChange,
    };
}
