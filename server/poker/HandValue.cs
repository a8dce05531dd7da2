using System.Numerics;

namespace Quillmoor.Server.Poker;

public enum HandKind
{
    HighCard,
    Pair,
    TwoPair,
    ThreeOfAKind,
    Straight,
    Flush,
    FullHouse,
    FourOfAKind,
    StraightFlush,
    RoyalFlush,
}

/// <summary>What a hand is worth. Of two hands the one with the higher score wins; equal scores split.</summary>
public readonly record struct HandValue(int Score) : IComparable<HandValue>
{
    /// <summary>Scores per kind: five heights, the one that decides first in the highest place.</summary>
    const int KindSize = 13 * 13 * 13 * 13 * 13;
    const int AllHeights = 0x1fff;

    /// <summary>Where the strength of each kind begins.</summary>
    static readonly double[] _strengths = [0, 0.2, 0.42, 0.56, 0.66, 0.75, 0.83, 0.91, 0.97, 1, 1];

    /// <summary>The item of the high card; the better kinds count down from it.</summary>
    const int HighCardItem = 2983;

    public HandKind Kind => (HandKind)(Score / KindSize);

    /// <summary>The kind's item in the catalogue.</summary>
    public int ItemId => HighCardItem - (int)Kind;

    /// <summary>
    /// From 0 to 1, different for any two hands that don't tie, also in single precision. Players read it as "how good
    /// is my hand": so the kinds that one sees often take most of the scale.
    /// </summary>
    public float Strength
    {
        get
        {
            var (kind, rest) = Math.DivRem(Score, KindSize);
            return (float)(_strengths[kind] + (_strengths[kind + 1] - _strengths[kind]) * rest / KindSize);
        }
    }

    public int CompareTo(HandValue other) => Score.CompareTo(other.Score);

    public static HandValue Of(ReadOnlySpan<int> cards) => Of(Cards.Bits(cards));

    /// <summary>The best hand of five that two to seven cards make.</summary>
    public static HandValue Of(ulong cards)
    {
        var a = (int)cards & AllHeights;
        var b = (int)(cards >> 16) & AllHeights;
        var c = (int)(cards >> 32) & AllHeights;
        var d = (int)(cards >> 48) & AllHeights;

        var flush = _FlushOf(a, b, c, d);
        if (flush != 0 && _StraightTop(flush) is >= 0 and int top)
            return top == 12 ? _Make(HandKind.RoyalFlush, 12) : _Make(HandKind.StraightFlush, top);
        var any = a | b | c | d;
        var four = a & b & c & d;
        if (four != 0) return _Make(HandKind.FourOfAKind, _Highest(four), _Highest(any & ~four));
        var three = (a & b & (c | d)) | (c & d & (a | b));
        var two = ((a & b) | (c & d) | ((a | b) & (c | d))) & ~three;
        var trips = _Highest(three);
        var pairs = two | (three & ~(1 << Math.Max(trips, 0)));
        if (three != 0 && pairs != 0) return _Make(HandKind.FullHouse, trips, _Highest(pairs));
        if (flush != 0) return _MakeOfHeights(HandKind.Flush, 0, 0, flush, 5);
        if (_StraightTop(any) is >= 0 and int straight) return _Make(HandKind.Straight, straight);
        if (three != 0) return _MakeOfHeights(HandKind.ThreeOfAKind, trips, 1, any & ~three, 2);
        if (two == 0) return _MakeOfHeights(HandKind.HighCard, 0, 0, any, 5);
        var high = _Highest(two);
        var low = _Highest(two & ~(1 << high));
        return low >= 0
            ? _Make(HandKind.TwoPair, high, low, _Highest(any & ~(1 << high) & ~(1 << low)))
            : _MakeOfHeights(HandKind.Pair, high, 1, any & ~two, 3);
    }

    /// <summary>The five of up to seven cards that make this hand; all of them when there are no more than five.</summary>
    public static int[] BestFive(ReadOnlySpan<int> cards)
    {
        var value = Of(cards);
        var all = cards.ToArray();
        for (var set = 0; all.Length > 5 && set < 1 << all.Length; set++)
        {
            if (BitOperations.PopCount((uint)set) == 5)
            {
                int[] five = [.. all.Where((_, i) => (set & (1 << i)) != 0)];
                if (Of(five) == value) return five;
            }
        }
        return all;
    }

    /// <summary>
    /// The part of all hands that somebody else may hold that these cards beat, from 0 to 1. Of equal ones they beat half.
    /// </summary>
    public static double Beaten(int[] own, IReadOnlyCollection<int> board)
    {
        if (board.Count == 0) return FirstCards.Beaten(own);
        var known = Cards.Bits([.. board]);
        var value = Of(known | Cards.Bits(own));
        ulong[] others = [.. Enumerable.Range(1, Cards.Count).Except(board).Except(own).Select(Cards.Bit)];
        int[] results = [.. others.SelectMany((card, i) =>
            others.Skip(i + 1).Select(second => value.CompareTo(Of(known | card | second))))];
        return (results.Count(result => result > 0) + results.Count(result => result == 0) / 2.0) / results.Length;
    }

    static int _FlushOf(int a, int b, int c, int d) =>
        BitOperations.PopCount((uint)a) >= 5 ? a
        : BitOperations.PopCount((uint)b) >= 5 ? b
        : BitOperations.PopCount((uint)c) >= 5 ? c
        : BitOperations.PopCount((uint)d) >= 5 ? d
        : 0;

    /// <returns>The height of the highest card of a straight, or -1.</returns>
    static int _StraightTop(int heights)
    {
        var withLowAce = (heights << 1) | (heights >> 12);
        var runs = withLowAce & (withLowAce >> 1) & (withLowAce >> 2) & (withLowAce >> 3) & (withLowAce >> 4);
        return runs == 0 ? -1 : BitOperations.Log2((uint)runs) + 3;
    }

    static int _Highest(int heights) => heights == 0 ? -1 : BitOperations.Log2((uint)heights);

    static HandValue _Make(HandKind kind, int first, int second = 0, int third = 0) =>
        new((int)kind * KindSize + ((first * 13 + Math.Max(second, 0)) * 13 + Math.Max(third, 0)) * 13 * 13);

    static HandValue _MakeOfHeights(HandKind kind, int value, int places, int heights, int count)
    {
        for (; count > 0; count--, places++)
        {
            var height = Math.Max(_Highest(heights), 0);
            value = value * 13 + height;
            heights &= ~(1 << height);
        }
        for (; places < 5; places++) value *= 13;
        return new((int)kind * KindSize + value);
    }
}
