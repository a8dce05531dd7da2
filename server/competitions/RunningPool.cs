namespace Quillmoor.Server.Competitions;

/// <summary>A prize pool of which each rank takes its part of what those above have left, but never less than the least prize.</summary>
struct RunningPool(long chips, long least)
{
    long _left = chips, _prize, _rank;

    /// <summary>The prize of the next one in the ranking. Who shares a rank gets the same.</summary>
    /// <param name="rank">His rank.</param>
    /// <param name="percent">The part of this rank.</param>
    public long Take(long rank, long percent)
    {
        if (rank != _rank) _prize = Math.Max(least, percent * _left / 100);
        _rank = rank;
        _left -= _prize;
        return _prize;
    }

    /// <summary>The prize of a rank when nobody shares one.</summary>
    public static long PrizeOf(long rank, long chips, long least, Func<long, long> percentOf)
    {
        var pool = new RunningPool(chips, least);
        var prize = 0L;
        for (var above = 1L; above <= rank; above++) prize = pool.Take(above, percentOf(above));
        return prize;
    }
}
