namespace Quillmoor.Server.Poker;

/// <summary>Tells better first cards from worse ones.</summary>
static class FirstCards
{
    static readonly int[] _heightPoints = [2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 14, 16, 20];
    static readonly int[] _gapPoints = [0, 0, -2, -4, -8];
    static readonly int[] _all = [.. AllWorths().Order()];

    /// <summary>The part of all first cards that is better than these: 0 for a pair of aces, near 1 for the worst.</summary>
    public static double Rank(int[] cards)
    {
        int worth = Worth(cards[0], cards[1]);
        return _all.Count(other => other > worth) / (double)_all.Length;
    }

    /// <summary>The part of all first cards that is worse than these, and half of those that are as good.</summary>
    public static double Beaten(int[] cards)
    {
        int worth = Worth(cards[0], cards[1]);
        return (_all.Count(other => other < worth) + (_all.Count(other => other == worth) / 2.0)) / _all.Length;
    }

    /// <summary>Points for height, pairs, one suit and neighbours.</summary>
    public static int Worth(int a, int b)
    {
        int high = Math.Max(Cards.Height(a), Cards.Height(b)), gap = Math.Abs(Cards.Height(a) - Cards.Height(b));
        if (gap == 0)
        {
            return Math.Max(10, 2 * _heightPoints[high]);
        }

        return _heightPoints[high] + (gap < _gapPoints.Length ? _gapPoints[gap] : -10)
            + (Cards.Suit(a) == Cards.Suit(b) ? 4 : 0) + (gap < 3 && high < 10 ? 2 : 0);
    }

    static IEnumerable<int> AllWorths()
    {
        for (int a = 1; a <= Cards.Count; a++)
        {
            for (int b = a + 1; b <= Cards.Count; b++)
            {
                yield return Worth(a, b);
            }
        }
    }
}
