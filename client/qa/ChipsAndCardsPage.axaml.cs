/*
 * Lays out all 52 cards, suit by suit from ace to two, then one more under the name that CardArt
 * gives to 0.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Qa;

[GalleryPage("Art", "Chips and cards", Order = 1)]
public partial class ChipsAndCardsPage : UserControl
{
    public ChipsAndCardsPage()
    {
        InitializeComponent();
        // Names are rank before suit, such as "As".
        foreach (var suit in "shcd")
            foreach (var rank in "AKQJT98765432") _AddCard($"{rank}{suit}");
        _AddCard(CardArt.NameOf(0));
    }

    void _AddCard(string card) =>
        Cards.Children.Add(new CardArt { Card = card, Width = 54, Height = 76, Margin = new(0, 0, 8, 0) });
}
