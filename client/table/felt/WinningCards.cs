namespace Quillmoor.Table.Felt;

/// <summary>Which cards of a hand make it what it is: the two of a pair, all five of a flush.</summary>
public static class WinningCards
{
    public static IReadOnlyCollection<int> Of(IReadOnlyList<int> cards, int handItemId) =>
        Of(cards, Items.instance.GetItem(handItemId)?.name);

    public static IReadOnlyCollection<int> Of(IReadOnlyList<int> cards, string? hand) => hand switch
    {
        "ROYAL_FLUSH" or "STRAIGHT_FLUSH" or "FLUSH" or "STRAIGHT" or "FULL_HOUSE" => [.. cards],
        "FOUR_OF_A_KIND" => _OfOneRank(cards, 4),
        "THREE_OF_A_KIND" => _OfOneRank(cards, 3),
        "TWO_PAIR" or "PAIR" => _OfOneRank(cards, 2),
        "HIGH_CARD" when cards.Count > 0 => [cards.MaxBy(_RankOf)],
        _ => [],
    };

    static int[] _OfOneRank(IReadOnlyList<int> cards, int least) =>
        [.. cards.GroupBy(_RankOf).Where(rank => rank.Count() >= least).SelectMany(rank => rank)];

    /// <summary>0 for a two to 12 for an ace.</summary>
    static int _RankOf(int card) => (card - 1) % 13;
}
