using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Table.Felt;

/// <param name="Cards">The cards on the table; -1 for one that lies on its face.</param>
public sealed record PokerBoardOptions(IReadOnlyList<int> Cards) : BaseComponentOptions;

/// <summary>The cards in the middle and the slots of those to come.</summary>
public sealed class PokerBoardCtrl : BaseComponent<PokerBoardOptions>
{
    const double CardStep = 86, TimeToTurn = 0.2;

    static readonly Point _dealerHand = new(172, -110);

    [Part] readonly Panel _cards = null!;

    readonly List<PokerCardItemCtrl> _shown = [];

    /// <summary>A card has been turned, or all lie there anew.</summary>
    public Change Opened { get; } = new();

    /// <summary>Brings the board in line with the table: new cards come from the dealer and are turned one after the other.</summary>
    /// <returns>How many cards move.</returns>
    public int Show(IReadOnlyList<int> cards)
    {
        while (_shown.Count > cards.Count) _TakeBackLast();
        var moving = 0;
        for (var i = 0; i < cards.Count; i++)
        {
            if (i == _shown.Count) _Add(PokerCardItemCtrl.FaceDown).PlaceAt(_dealerHand, scale: 0.4);
            var (place, card) = (i, cards[i]);
            var isOpen = card != PokerCardItemCtrl.FaceDown && _shown[place].GetCardIndex() == card;
            if (!isOpen) Run(() => _Reveal(place, card, moving++ * TimeToTurn));
        }
        return moving;
    }

    /// <summary>Whether these cards can be read here.</summary>
    public bool Shows(IReadOnlyList<int> cards) =>
        cards.Count <= _shown.Count && cards.Index().All(card => _shown[card.Index].GetCardIndex() == card.Item);

    /// <summary>Lifts the cards that make the winning hand what it is, such as a pair. All others but its five fade.</summary>
    public void Light(IReadOnlyCollection<int> made, IReadOnlyCollection<int> hand) =>
        _LiftAndFade(card => (made.Contains(card) ? -10 : 0, hand.Contains(card) ? 1 : 0.45));

    /// <summary>Marks the cards that belong to the viewer's hand.</summary>
    public void SetStripes(IReadOnlyCollection<int> hand, double handStrength)
    {
        foreach (var card in _shown) card.SetStripes(hand.Contains(card.GetCardIndex()) ? handStrength : 0);
    }

    public void Unlight() => _LiftAndFade(_ => (0, 1));

    protected override void _SetOptions(PokerBoardOptions options)
    {
        Util.DestroyChildren(_cards);
        _shown.Clear();
        foreach (var card in options.Cards) _Add(card).PlaceAt(_PlaceOf(_shown.Count - 1));
        Opened.Tell();
    }

    async Task _Reveal(int place, int card, double delay)
    {
        var view = _shown[place];
        if (!await view.FlyTo(_PlaceOf(place), delay: delay, seconds: 0.35) || view.GetCardIndex() == card) return;
        SoundController.instance.Play("card_reveal");
        await view.TurnTo(card);
        Opened.Tell();
    }

    void _LiftAndFade(Func<int, (double Lift, double Opacity)> find)
    {
        for (var i = 0; i < _shown.Count; i++)
        {
            var (card, place) = (_shown[i], _PlaceOf(i));
            var (lift, opacity) = find(card.GetCardIndex());
            Run(() => Fade(card, opacity, 0.3));
            Run(() => card.FlyTo(place + new Point(0, lift), seconds: 0.3));
        }
    }

    void _TakeBackLast()
    {
        var card = _shown[^1];
        _shown.Remove(card);
        Run(async () =>
        {
            Run(() => Fade(card, 0, 0.3));
            await card.FlyTo(_dealerHand, scale: 0.4, seconds: 0.3);
            card.Destroy();
        });
    }

    PokerCardItemCtrl _Add(int card)
    {
        var view = Util.CreateInstance(R.data.poker.PokerCardItem, _cards);
        view.SetOptions(new PokerCardItemOptions(card));
        _shown.Add(view);
        return view;
    }

    static Point _PlaceOf(int place) => new(place * CardStep, 0);
}
