namespace Quillmoor;

// Cards are numbers from 1 to 52: 1 to 13 are the deuce to the ace of one suit, and so on.
public static partial class Util
{
    const int CardsOfSuit = 13;
    const int Ace = 14;

    static readonly int[] _straights = [2975, 2979]; // catalogue ids of the straight flush and the straight

    /// <summary>Sorts cards in place, aces last.</summary>
    public static void SortCards(JsonArray cards) => _Reorder(cards, _DisplayRank);

    /// <summary>Sorts the cards of a hand in place. The ace of a straight from ace to five comes first.</summary>
    /// <param name="cards">The cards.</param>
    /// <param name="handId">The catalogue id of the hand's kind, or -1.</param>
    public static void SortCards(JsonArray cards, int handId)
    {
        if (handId == -1)
        {
            SortCards(cards);
            return;
        }
        var isAceLow = _straights.Contains(handId) && _Numbers(cards).Any(card => _RankValue(card) == 2);
        _Reorder(cards, card => (isAceLow && _RankValue(card) == Ace ? -1 : _DisplayRank(card), -card));
    }

    /// <summary>The cards of the first list that the second doesn't hold.</summary>
    public static JsonArray GetCardDiff(JsonArray? cards, JsonArray? otherCards) =>
        cards == null || otherCards == null ? [] : [.. _Numbers(cards).Except(_Numbers(otherCards)).Select(card => (JsonNode)card)];

    /// <summary>How many cards there are of each rank (2 to 14), most of a kind first, higher ranks first among equals.</summary>
    public static IReadOnlyList<KeyValuePair<int, int>> GetWinningCardsByIndexCount(JsonArray cards) =>
        [.. _Numbers(cards).CountBy(_RankValue).OrderByDescending(rank => rank.Value).ThenByDescending(rank => rank.Key)];

    /// <summary>The names of a card's rank, or null for no card.</summary>
    public static Items.LocaleInfo? GetCardName(int cardNumber) =>
        cardNumber == 0 ? null : Items.instance.GetCardItemByIndex(cardNumber)?.locale;

    static int _DisplayRank(int card) => (card - 1) % CardsOfSuit;

    static int _RankValue(int card) => _DisplayRank(card) + 2;

    static int[] _Numbers(JsonArray cards) => [.. cards.Select((_, i) => _Card(cards, i))];

    static int _Card(JsonArray cards, int index) => cards[index] is JsonValue card ? (int)_WholeNumber(card) : 0;

    static void _Reorder<TKey>(JsonArray cards, Func<int, TKey> order)
    {
        var sorted = _Numbers(cards).OrderBy(order).ToArray();
        cards.Clear();
        foreach (var card in sorted) cards.Add((JsonNode)card);
    }
}
