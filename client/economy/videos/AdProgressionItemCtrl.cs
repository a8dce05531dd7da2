/*
 * Draws one step of a round of videos: the further along the round, the higher its stair and the
 * bigger its pile, with the chips from VideoRound.ChipsOf.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy.Videos;

/// <param name="Step">Its place, from 0.</param>
/// <param name="Count">How many there are.</param>
/// <param name="Seen">How many of them are collected.</param>
public sealed record AdProgressionItemOptions(int Step, int Count, int Seen) : BaseComponentOptions;

/// <summary>One video of a round and what it brings.</summary>
public sealed class AdProgressionItemCtrl : BaseComponent<AdProgressionItemOptions>
{
    const double Lowest = 66, Highest = 256;
    const int SmallPile = 1, MorePiles = 9;

    [Part] readonly PileArt _coin = null!;
    [Part] readonly Control _collected = null!;
    [Part] readonly Border _edge = null!;
    [Part] readonly Border _stair = null!;
    [Part] readonly TextBlock _coinText = null!;

    protected override void _SetOptions(AdProgressionItemOptions options)
    {
        // The height runs from 0 to 1 over the round. Of 5 steps, step 2 gets 0.5, hence a pile of
        // 1 + (int)4.5 = 5 and a stair of 66 + 0.5 * 190 = 161. Math.Max keeps a round of one from
        // dividing by zero.
        var (step, height) = (options.Step, (double)options.Step / Math.Max(1, options.Count - 1));
        var isDone = step < options.Seen;
        _coin.Size = SmallPile + (int)(height * MorePiles);
        (_coin.IsVisible, _collected.IsVisible) = (!isDone, isDone);
        _stair.Height = Lowest + height * (Highest - Lowest);
        // With 2 seen, steps 0 and 1 are done, step 2 is now, and later ones are neither.
        foreach (var part in new[] { _edge, _stair })
        {
            part.Classes.Set("done", isDone);
            part.Classes.Set("now", step == options.Seen);
        }
        _coinText.Text = Util.FormatNumber(VideoRound.ChipsOf(step));
    }
}
