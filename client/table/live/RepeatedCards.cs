namespace Quillmoor.Table.Live;

/// <summary>Cards that the viewer has had before, soon after he got them.</summary>
/// <param name="IsSame">True for the very same two cards, false for the same two ranks.</param>
/// <param name="HandGap">How many hands lie between: 0 for the hand before.</param>
/// <param name="Before">The cards of then.</param>
public sealed record RepeatedCards(bool IsSame, int HandGap, (int First, int Second) Before)
{
    /// <summary>How far back it is looked.</summary>
    public const int HandsCompared = 3;

    /// <param name="cards">The cards that he has got.</param>
    /// <param name="before">Those of the hands before, the last one first.</param>
    public static IReadOnlyList<RepeatedCards> Find((int First, int Second) cards, IReadOnlyList<(int First, int Second)> before)
    {
        var recent = before.Take(HandsCompared).Index().ToArray();
        var swapped = (cards.Second, cards.First);
        bool IsSame((int, int) hand) => hand == cards || hand == swapped;
        bool IsSimilar((int, int) hand) => !IsSame(hand) && (_AreRanksEqual(cards, hand) || _AreRanksEqual(swapped, hand));
        return
        [
            .. recent.Where(hand => IsSame(hand.Item)).Take(1).Select(hand => new RepeatedCards(true, hand.Index, hand.Item)),
            .. recent.Where(hand => IsSimilar(hand.Item)).Select(hand => new RepeatedCards(false, hand.Index, hand.Item)),
        ];
    }

    static bool _AreRanksEqual((int First, int Second) one, (int First, int Second) other) =>
        one.First % 13 == other.First % 13 && one.Second % 13 == other.Second % 13;
}
