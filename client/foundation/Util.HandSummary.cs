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
        var showKicker = _IsKickerShown(handId, handStrength, openHandStrengthInfos ?? []);
        SortCards(winningCards, handId);
        if (Items.instance.GetItem(handId) is not { } hand) return "";
        return new HandSummary(hand, _Numbers(winningCards), _Numbers(GetCardDiff(winningCards, tableCards)), showKicker).Write();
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
