namespace Quillmoor.Server.Competitions;

/// <summary>All who take part in a tournament, at one moment.</summary>
sealed class World
{
    /// <summary>The last rank that wins something.</summary>
    public const int LastPrize = 1000;

    readonly (int Person, long Points)[] _ranking;

    public World(TournamentWeek week, double heat, double time)
    {
        Time = time;
        _ranking = [.. Enumerable.Range(0, Crowd.Size).Select(person => (person, Crowd.ScoreOf(person, week, heat, time).Points)).OrderByDescending(p => p.Item2)];
        Points = _ranking.Sum(p => p.Points);
    }

    public double Time { get; }

    /// <summary>What all have earned together.</summary>
    public long Points { get; }

    /// <summary>The best of the house's players, in their order.</summary>
    public IEnumerable<(int Person, long Points)> Ranking => _ranking;

    /// <summary>The rank that somebody with so many points has among them.</summary>
    public long RankOf(long points)
    {
        int from = 0, to = _ranking.Length;
        while (from < to)
        {
            int middle = (from + to) / 2;
            (from, to) = _ranking[middle].Points > points ? (middle + 1, to) : (from, middle);
        }

        return from + 1;
    }

    /// <summary>What a rank wins: its part of what those above have left, but never less than the least prize.</summary>
    public static long Prize(long rank, long pool, long percent, long least)
    {
        long prize = 0;
        for (long above = 0; above < Math.Min(rank, LastPrize); above++)
        {
            prize = Math.Max(least, percent * pool / 100);
            pool -= prize;
        }

        return rank is > 0 and <= LastPrize ? prize : 0;
    }
}
