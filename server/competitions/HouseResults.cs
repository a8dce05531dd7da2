using System.Collections.Concurrent;

namespace Quillmoor.Server.Competitions;

/// <summary>
/// What the house's players have won in a day or a season. It follows from the time alone, so it can be counted beside the
/// game, on any thread: a season has millions of hands.
/// </summary>
sealed class HouseResults(TournamentPlan weeks)
{
    const int MostKept = 12;

    static readonly long[] _records = [.. Enumerable.Range(0, Crowd.Size).Select(person => HousePast.Of(person).Biggest)];

    readonly ConcurrentDictionary<(double From, double To), Lazy<(long Hands, long Biggest)[]>> _counted = [];

    /// <summary>The hands that each has won, and his biggest win, by his number.</summary>
    /// <param name="from">The beginning, in seconds.</param>
    /// <param name="end">The end; what comes after now isn't known.</param>
    /// <param name="now">The time at this moment.</param>
    /// <param name="pace">While it runs, it is counted once in so many seconds.</param>
    public (long Hands, long Biggest)[] Of(double from, double end, double now, double pace)
    {
        var to = Math.Min(end, Math.Floor(now / pace) * pace);
        if (_counted.Count > MostKept) _counted.Clear();
        return _counted.GetOrAdd((from, to), period => new(() => _Count(period.From, period.To))).Value;
    }

    (long Hands, long Biggest)[] _Count(double from, double to)
    {
        var results = new (long Hands, long Biggest)[Crowd.Size];
        for (var week = weeks.At(from); week.Start < to; week = weeks.Of(week.Number + 1))
        {
            for (var person = 0; person < results.Length; person++)
            {
                var (hands, biggest) = (0L, 0.0);
                foreach (var win in Crowd.Play(person, week, heat: 0))
                {
                    if (win.Time >= from && win.Time < to) (hands, biggest) = (hands + 1, Math.Max(biggest, _PartOfRecord(win)));
                }
                if (hands > 0)
                {
                    var (before, record) = results[person];
                    results[person] = (before + hands, Math.Max(record, (long)(biggest * _records[person])));
                }
            }
        }
        return results;
    }

    /// <summary>The more points a win brought, the nearer it came to his biggest one ever.</summary>
    static double _PartOfRecord(Win win) => Math.Pow((win.Points - Score.FewestPoints + 1 + win.Time % 1) / (Score.MostExtra + 2), 3);
}
