using Avalonia.Media;

namespace Quillmoor.Ui;

/// <summary>What money of each kind looks like.</summary>
public static class Currency
{
    static readonly Color _slotChips = Color.Parse("#E0A63E"), _spinChips = Color.Parse("#7B4FD0");

    /// <summary>The colour of the chips for a machine; none for ordinary chips, which are mixed.</summary>
    public static Color? ColorOf(string key) => key switch
    {
        "slc" => _slotChips,
        "spc" => _spinChips,
        _ => null,
    };
}
