using Avalonia.Media;
using Material.Icons;

namespace Quillmoor.Ui;

/// <summary>Icons by the names that options and the catalogue give them.</summary>
static class Sprites
{
    static readonly Dictionary<string, MaterialIconKind> _icons = new()
    {
        ["close_button"] = MaterialIconKind.Close,
    };

    /// <summary>None for an unknown or empty name.</summary>
    public static Geometry? FindIcon(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (_icons.TryGetValue(name, out var icon) || Enum.TryParse(name, out icon)) return Icon.Draw(icon);
        Util.LogError($"There is no icon {name}");
        return null;
    }
}
