using Avalonia.Media;

namespace Quillmoor;

public static partial class Util
{
    /// <summary>The colour that an HTML colour text names, such as "#00A5FF" or "green"; transparent black for anything else.</summary>
    public static Color ParseHtmlColor(string? colorCode)
    {
        var code = colorCode?.Trim() ?? "";
        // HTML writes the opacity last, Avalonia first
        code = code switch
        {
            ['#', _, _, _, var a] => $"#{a}{code[1..4]}",
            ['#', _, _, _, _, _, _, var a, var b] => $"#{a}{b}{code[1..7]}",
            _ => code,
        };
        return Color.TryParse(code, out var color) ? color : default;
    }
}
