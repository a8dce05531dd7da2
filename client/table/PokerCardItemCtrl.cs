using Quillmoor.Art;

namespace Quillmoor.Table;

/// <param name="cardIndex">1 to 52; anything else is a card that lies on its face.</param>
public sealed record PokerCardItemOptions(int cardIndex = PokerCardItemCtrl.FaceDown) : BaseComponentOptions;

public sealed class PokerCardItemCtrl : PokerAnimateItemCtrl<PokerCardItemOptions>
{
    public const int FaceDown = -1;

    const string Ranks = "A23456789TJQK", Suits = "shdc";

    [Part] readonly CardArt _art = null!;

    int _cardIndex = FaceDown;

    /// <summary>A card as the drawings name it: "As" for the ace of spades, "" for one on its face.</summary>
    public static string NameOf(int card)
    {
        if (card is >= 1 and <= 52) return $"{Ranks[card % 13]}{Suits[(card - 1) / 13]}";
        if (card != FaceDown) Util.LogError($"There is no card {card}.");
        return "";
    }

    public int GetCardIndex() => _cardIndex;

    public void SetCardIndex(int card)
    {
        _cardIndex = card;
        _art.Card = NameOf(card);
    }

    public Task TurnTo(int card) => Turn(this, () => SetCardIndex(card));

    protected override void _SetOptions(PokerCardItemOptions options) => SetCardIndex(options.cardIndex);
}
