namespace Quillmoor;

public static partial class Util
{
    /// <summary>Describes a hand in words. It sorts the cards that it is given, also those of the shown hands.</summary>
    /// <param name="handId">The catalogue id of the hand's kind.</param>
    /// <param name="handStrength">How strong it is among its kind.</param>
    /// <param name="openHandStrengthInfos">The hands that are shown at the table: kind "h", strength "hstr", cards "crds".</param>
    /// <param name="winningCards">The cards that make the hand.</param>
    /// <param name="tableCards">The cards on the board.</param>
    public static string GetPokerHandSummary(
        int handId, float handStrength, JsonArray? openHandStrengthInfos, JsonArray winningCards, JsonArray tableCards)
    {
        var rivals = _FindRivals(handId, handStrength, openHandStrengthInfos ?? []);
        foreach (var cards in rivals) SortCards(cards, handId);
        var decides = _FindDecidingRank(rivals, winningCards);
        SortCards(winningCards, handId);
        if (Items.instance.GetItem(handId) is not { } hand) return "";
        var kicker = _Numbers(GetCardDiff(winningCards, tableCards)).FirstOrDefault(card => _RankValue(card) == decides);
        return new HandSummary(hand, _Numbers(winningCards), kicker).Write();
    }

    /// <summary>The shown hands of one kind; none if there is only one, or if all tie.</summary>
    static JsonArray[] _FindRivals(int handId, float handStrength, JsonArray shownHands)
    {
        var sameKind = shownHands.OfType<JsonObject>().Where(hand => hand.Long("h", -1) == handId).ToArray();
        var equalCount = sameKind.Count(hand => GetFloat(hand, ["hstr"]) == handStrength);
        return sameKind.Length < 2 || equalCount == sameKind.Length ? [] : [.. sameKind.Select(hand => hand["crds"]).OfType<JsonArray>()];
    }

    /// <summary>The rank in which the shown hands differ first; 0 when that is no single card.</summary>
    static int _FindDecidingRank(JsonArray[] rivals, JsonArray cards)
    {
        var hands = rivals.Select(GetWinningCardsByIndexCount).ToArray();
        var (rank, count) = GetWinningCardsByIndexCount(cards).Index()
            .FirstOrDefault(own => hands.Any(other => own.Index >= other.Count || other[own.Index].Key != own.Item.Key)).Item;
        return count == 1 ? rank : 0;
    }
}
