/*
 * Tints a chip drawing with the colour from its options; the base class moves it, one flight at a
 * time.
 */
using Avalonia.Media;
using Quillmoor.Art;

namespace Quillmoor.Table.Felt;

public sealed record PokerChipOptions(Color Color) : BaseComponentOptions;

/// <summary>One flying chip.</summary>
public sealed class PokerChipCtrl : PokerAnimateItemCtrl<PokerChipOptions>
{
    [Part] readonly ChipArt _art = null!;

    protected override void _SetOptions(PokerChipOptions options) => _art.Color = options.Color;
}
