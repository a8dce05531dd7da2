namespace Quillmoor.Competitions;

/// <summary>What all rankings have in common.</summary>
static class Ranking
{
    /// <summary>Gives a sorted list its ranks. Equal ones share a rank, and the next gets the next number.</summary>
    public static IEnumerable<(T Member, int Rank)> Number<T>(IEnumerable<T> sorted, Func<T, T, bool> areEqual) where T : class
    {
        T? reference = null;
        var rank = 0;
        foreach (var member in sorted)
        {
            if (reference is null || !areEqual(member, reference)) (reference, rank) = (member, rank + 1);
            yield return (member, rank);
        }
    }
}

/// <summary>A prize pool of which each rank takes its part of what those above have left, but never less than the least prize.</summary>
struct RunningPool(long chips, long percent, long least)
{
    long _left = chips, _prize;
    int _rank;

    /// <summary>The prize of the next one in the ranking. Who shares a rank gets the same.</summary>
    public long Take(int rank)
    {
        if (rank != _rank) _prize = Math.Max(least, percent * _left / 100);
        _rank = rank;
        _left -= _prize;
        return _prize;
    }
}
