using Quillmoor.Art;

namespace Quillmoor.Table.Felt;

/// <param name="cardIndex">1 to 52; anything else is a card that lies on its face.</param>
public sealed record PokerCardItemOptions(int cardIndex = PokerCardItemCtrl.FaceDown) : BaseComponentOptions;

public sealed class PokerCardItemCtrl : PokerAnimateItemCtrl<PokerCardItemOptions>
{
    public const int FaceDown = -1;

    const double TimeToMark = 0.5;

    [Part] readonly CardArt _art = null!;

    int _cardIndex = FaceDown;
    double _mark;

    /// <summary>A card as the drawings name it: "As" for the ace of spades, "" for one on its face.</summary>
    public static string NameOf(int card)
    {
        var name = CardArt.NameOf(card);
        if (name.Length == 0 && card != FaceDown) Util.LogError($"There is no card {card}.");
        return name;
    }

    public int GetCardIndex() => _cardIndex;

    public void SetCardIndex(int card)
    {
        _cardIndex = card;
        _art.Card = NameOf(card);
    }

    /// <summary>
    /// Marks a card of the viewer's made hand with how strong that is; 0 takes the mark away at once: one that runs empty tells of
    /// a hand that gets weak.
    /// </summary>
    public void SetStripes(double handStrength)
    {
        _mark = handStrength;
        if (handStrength == 0) _art.Mark = 0;
        else if (_art.Mark != handStrength) Run(() => CountInSteps(_art.Mark, handStrength, TimeToMark, mark =>
        {
            if (_mark == handStrength) _art.Mark = mark;
        }));
    }

    public Task TurnTo(int card) => Turn(this, () => SetCardIndex(card));

    protected override void _SetOptions(PokerCardItemOptions options) => SetCardIndex(options.cardIndex);
}
