using Avalonia.Media;

namespace Quillmoor.Ui.Texts;

/// <summary>What the player pays with or wins, by the server's keys.</summary>
public static class Currency
{
    public const string Chips = "c", Tokens = "sc", SlotChips = "slc", SpinChips = "spc";

    /// <summary>All that a reward or a purchase can bring, in the order in which it is shown.</summary>
    public static readonly IReadOnlyList<string> All = [Chips, Tokens, SlotChips, SpinChips];

    static readonly Color _slotChips = Color.Parse("#E0A63E"), _spinChips = Color.Parse("#7B4FD0");

    /// <summary>The colour of its chips, for art such as PileArt; none for those that come in all colours.</summary>
    public static Color? ColorOf(string key) => key switch
    {
        SlotChips => _slotChips,
        SpinChips => _spinChips,
        _ => null,
    };
}
