using Quillmoor.Server.Poker;

namespace Quillmoor.Tools.Hands;

/// <summary>Ranks hands the way a person does. A better hand gives a text that comes later in ordinal order.</summary>
public static class SlowHand
{
    public static string Best(int[] cards)
    {
        var best = "";
        for (var first = 0; first < cards.Length; first++)
        {
            for (var second = first + 1; second < cards.Length; second++)
            {
                var hand = _Rank([.. cards.Where((_, i) => i != first && i != second)]);
                best = string.CompareOrdinal(hand, best) > 0 ? hand : best;
            }
        }
        return best;
    }

    static string _Rank(int[] five)
    {
        // The heights, the most frequent first: kings and fives are K K K 5 5.
        int[] heights = [.. five.Select(Cards.Height)];
        int[] counts = [.. heights.Select(h => heights.Count(other => other == h))];
        int[] order = [.. heights.Select((h, i) => -(counts[i] * 13 + h))];
        Array.Sort(order, heights);
        Array.Sort(counts);

        var isFlush = five.All(c => Cards.Suit(c) == Cards.Suit(five[0]));
        var isWheel = heights is [12, 3, 2, 1, 0];
        var isStraight = isWheel || counts[4] == 1 && heights[0] - heights[4] == 4;
        var kind = counts switch
        {
            _ when isStraight && isFlush => 8,
            [.., 4] => 7,
            [2, 2, 3, 3, 3] => 6,
            _ when isFlush => 5,
            _ when isStraight => 4,
            [.., 3] => 3,
            [1, 2, 2, 2, 2] => 2,
            [.., 2] => 1,
            _ => 0,
        };
        return kind + string.Concat((isWheel ? [3] : heights).Select(h => (char)('a' + h)));
    }
}
