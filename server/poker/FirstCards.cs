namespace Quillmoor.Server.Poker;

/// <summary>Tells better first cards from worse ones.</summary>
static class FirstCards
{
    static readonly int[] _heightPoints = [2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 14, 16, 20];
    static readonly int[] _gapPoints = [0, 0, -2, -4, -8];
    static readonly int[] _all = [.. _AllWorths().Order()];

    /// <summary>In thousandths, from all hands on all boards: FirstCardsTests finds them.</summary>
    public static IReadOnlyList<int> Beats { get; } =
    [
        503, 323, 332, 343, 341, 346, 368, 391, 417, 443, 473, 505, 549,
        360, 537, 351, 363, 361, 366, 375, 400, 426, 453, 482, 514, 558,
        368, 386, 570, 382, 380, 385, 394, 407, 435, 462, 491, 523, 567,
        378, 397, 415, 603, 399, 405, 414, 427, 443, 472, 501, 533, 577,
        377, 395, 413, 431, 633, 423, 432, 445, 461, 478, 510, 542, 577,
        382, 400, 418, 437, 454, 662, 451, 463, 479, 497, 518, 552, 588,
        403, 409, 427, 445, 462, 479, 692, 481, 497, 515, 536, 560, 599,
        424, 433, 439, 457, 474, 491, 508, 721, 515, 533, 554, 578, 608,
        448, 457, 465, 472, 489, 506, 523, 540, 750, 552, 573, 597, 627,
        474, 482, 491, 500, 506, 523, 540, 557, 575, 775, 581, 606, 636,
        502, 510, 519, 528, 536, 543, 560, 577, 595, 603, 799, 615, 644,
        532, 541, 549, 558, 566, 575, 583, 600, 618, 626, 634, 824, 653,
        574, 582, 590, 599, 599, 610, 619, 628, 646, 654, 662, 670, 852,
    ];

    /// <summary>The part of all first cards that is better than these: 0 for a pair of aces, near 1 for the worst.</summary>
    public static double Rank(int[] cards)
    {
        var worth = Worth(cards[0], cards[1]);
        return _all.Count(other => other > worth) / (double)_all.Length;
    }

    /// <summary>The part of all other first cards that these beat on all boards that may come. Of equal hands they beat half.</summary>
    public static double Beaten(int[] cards) => Beats[PlaceOf(cards[0], cards[1])] / 1000.0;

    /// <summary>Where the table has two cards: those of one suit in the row of the higher card, others in that of the lower one.</summary>
    public static int PlaceOf(int a, int b)
    {
        var (high, low) = (Math.Max(Cards.Height(a), Cards.Height(b)), Math.Min(Cards.Height(a), Cards.Height(b)));
        return Cards.Suit(a) == Cards.Suit(b) ? 13 * high + low : 13 * low + high;
    }

    /// <summary>Points for height, pairs, one suit and neighbours.</summary>
    public static int Worth(int a, int b)
    {
        var (high, gap) = (Math.Max(Cards.Height(a), Cards.Height(b)), Math.Abs(Cards.Height(a) - Cards.Height(b)));
        if (gap == 0) return Math.Max(10, 2 * _heightPoints[high]);
        return _heightPoints[high] + (gap < _gapPoints.Length ? _gapPoints[gap] : -10)
            + (Cards.Suit(a) == Cards.Suit(b) ? 4 : 0) + (gap < 3 && high < 10 ? 2 : 0);
    }

    static IEnumerable<int> _AllWorths()
    {
        for (var a = 1; a <= Cards.Count; a++)
        {
            for (var b = a + 1; b <= Cards.Count; b++) yield return Worth(a, b);
        }
    }
}
