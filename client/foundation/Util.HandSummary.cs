namespace Quillmoor;

public static partial class Util
{
    /// <summary>Describes a hand in words. It sorts the cards that it is given, also those of the shown hands.</summary>
    /// <param name="handId">The catalogue id of the hand's kind.</param>
    /// <param name="handStrength">How strong it is among its kind.</param>
    /// <param name="openHandStrengthInfos">The hands that are shown at the table: kind "h", strength "hstr", cards "crds".</param>
    /// <param name="winningCards">The cards that make the hand.</param>
    /// <param name="tableCards">The cards on the board.</param>
    public static string GetPokerHandSummary(int handId, float handStrength, JsonArray? openHandStrengthInfos, JsonArray winningCards, JsonArray tableCards)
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
        var sameKind = shownHands.OfType<JsonObject>().Where(hand => hand.WholeNumber("h", -1) == handId).ToArray();
        var equalCount = sameKind.Count(hand => GetFloat(hand, ["hstr"]) == handStrength);
        return sameKind.Length < 2 || equalCount == sameKind.Length ? [] : [.. sameKind.Select(hand => hand["crds"]).OfType<JsonArray>()];
    }

    /// <summary>The rank by which a hand differs from the one of its kind that is most like it: what both have decides nothing. 0 when that is no single card.</summary>
    static int _FindDecidingRank(JsonArray[] rivals, JsonArray cards)
    {
        var own = GetWinningCardsByIndexCount(cards);
        var place = rivals.Select(GetWinningCardsByIndexCount)
            .Select(other => own.Index().Where(rank => rank.Index >= other.Count || other[rank.Index].Key != rank.Item.Key).Select(rank => rank.Index).DefaultIfEmpty(-1).First()).DefaultIfEmpty(-1).Max();
        return place >= 0 && own[place].Value == 1 ? own[place].Key : 0;
    }
}
