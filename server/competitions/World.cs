namespace Quillmoor.Server.Competitions;

/// <summary>All who take part in a tournament, at one moment.</summary>
sealed class World
{
    /// <summary>The last rank that wins something.</summary>
    public const int LastPrize = 1000;

    readonly (int Person, long Points)[] _ranking;

    /// <summary>Each number of points that somebody has, the most first. Who has as many as another shares his rank.</summary>
    readonly long[] _steps;

    public World(TournamentWeek week, double heat, double time)
    {
        _ranking = [.. Enumerable.Range(0, Crowd.Size)
            .Select(person => (person, Crowd.ScoreOf(person, week, heat, time).Points))
            .OrderByDescending(p => p.Points)];
        _steps = [.. _ranking.Select(p => p.Points).Distinct()];
        Points = _ranking.Sum(p => p.Points);
    }

    /// <summary>What all have earned together.</summary>
    public long Points { get; }

    /// <summary>The best of the house's players, in their order.</summary>
    public IEnumerable<(int Person, long Points)> Ranking => _ranking;

    /// <summary>The rank that somebody with so many points has among them and the guests.</summary>
    public long RankOf(long points, IEnumerable<long> guests) =>
        _StepsAbove(points) + guests.Where(other => other > points && !_Has(other)).Distinct().Count() + 1;

    bool _Has(long points) => _StepsAbove(points) is var step && step < _steps.Length && _steps[step] == points;

    int _StepsAbove(long points)
    {
        var (from, to) = (0, _steps.Length);
        while (from < to)
        {
            var middle = (from + to) / 2;
            (from, to) = _steps[middle] > points ? (middle + 1, to) : (from, middle);
        }
        return from;
    }

    /// <summary>What a rank wins.</summary>
    public static long Prize(long rank, long chips, long percent, long least) =>
        rank <= LastPrize ? RunningPool.PrizeOf(rank, chips, least, _ => percent) : 0;
}
