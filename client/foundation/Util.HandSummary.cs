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
        var decides = _IsKickerShown(handId, handStrength, openHandStrengthInfos ?? []) ? _FindDecidingRank(handId, openHandStrengthInfos!, winningCards) : 0;
        SortCards(winningCards, handId);
        if (Items.instance.GetItem(handId) is not { } hand) return "";
        var kicker = _Numbers(GetCardDiff(winningCards, tableCards)).FirstOrDefault(card => _RankValue(card) == decides);
        return new HandSummary(hand, _Numbers(winningCards), kicker).Write();
    }

    /// <summary>The rank by which a hand differs from the one of its kind that is most like it: what both have decides nothing. 0 when that is no single card.</summary>
    static int _FindDecidingRank(int handId, JsonArray shownHands, JsonArray cards)
    {
        var own = GetWinningCardsByIndexCount(cards);
        var others = shownHands.OfType<JsonObject>().Where(hand => hand.WholeNumber("h", -1) == handId).Select(hand => hand["crds"]).OfType<JsonArray>().Select(GetWinningCardsByIndexCount);
        var place = others.Select(other => own.Index().Where(rank => rank.Index >= other.Count || other[rank.Index].Key != rank.Item.Key).Select(rank => rank.Index).DefaultIfEmpty(-1).First()).Max();
        return place >= 0 && own[place].Value == 1 ? own[place].Key : 0;
    }

    static bool _IsKickerShown(int handId, float handStrength, JsonArray shownHands)
    {
        var sameKind = shownHands.OfType<JsonObject>().Where(hand => hand.WholeNumber("h", -1) == handId).ToArray();
        var equalCount = sameKind.Count(hand => GetFloat(hand, ["hstr"]) == handStrength);
        if (sameKind.Length < 2 || equalCount == sameKind.Length) return false;
        var hands = sameKind.Select(hand => hand["crds"]).OfType<JsonArray>().ToArray();
        foreach (var cards in hands) SortCards(cards, handId);
        return HandSummary.DifferByKicker([.. hands.Select(GetWinningCardsByIndexCount)]);
    }
}
