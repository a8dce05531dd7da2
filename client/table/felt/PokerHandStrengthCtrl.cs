using Avalonia.Controls;

namespace Quillmoor.Table.Felt;

/// <param name="Hand">Its name, as in "Two pair, jacks and nines".</param>
/// <param name="Strength">How good it is, from 0 to 1; null where others have laid theirs open.</param>
public sealed record PokerHandStrengthOptions(string Hand, double? Strength) : BaseComponentOptions;

/// <summary>What the viewer's own cards are worth.</summary>
public sealed class PokerHandStrengthCtrl : BaseComponent<PokerHandStrengthOptions>
{
    const int Bars = 5;

    [Part] readonly TextBlock _hand = null!;
    [Part] readonly ProgressBar _strength = null!;

    protected override void _SetOptions(PokerHandStrengthOptions options)
    {
        _hand.Text = options.Hand;
        _strength.IsVisible = options.Strength is not null;
        if (options.Strength is { } strength) Run(() => Count(_strength.Value, strength * Bars, 0.5, shown => _strength.Value = shown));
    }
}
