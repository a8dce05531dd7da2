using Avalonia.Controls;

namespace Quillmoor.Table.Felt;

/// <param name="Winner">Who wins, as in "You win".</param>
/// <param name="Hand">The name of the winning hand.</param>
/// <param name="Chips">What is won with it.</param>
public sealed record PokerHandNameOptions(string Winner, string Hand, long Chips) : BaseComponentOptions;

/// <summary>Calls out the winner and his hand.</summary>
public sealed class PokerHandNameCtrl : BaseComponent<PokerHandNameOptions>
{
    [Part] readonly TextBlock _winner = null!;
    [Part] readonly TextBlock _hand = null!;
    [Part] readonly Amount _chips = null!;

    protected override void _SetOptions(PokerHandNameOptions options)
    {
        _winner.Text = options.Winner;
        _hand.Text = options.Hand;
        _chips.Text = options.Chips.ToString("N0");
        Pose.Of(this).Scale = 0.8;
        Run(() => Fade(this, 1, 0.15));
        Run(() => Scale(this, 1, 0.35, new Avalonia.Animation.Easings.BackEaseOut()));
    }

    public void Hide() => Run(() => Fade(this, 0, 0.2));
}
