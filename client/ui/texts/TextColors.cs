using Avalonia;
using Avalonia.Media;

namespace Quillmoor.Ui.Texts;

/// <summary>
/// The colours that texts ask for, in the tones of the theme: each bright colour becomes the theme's own for that hue,
/// so that a text of the server never shouts.
/// </summary>
static class TextColors
{
    /// <param name="value">A name such as "yellow", or "#RRGGBB" with or without the two digits of its opacity.</param>
    public static IBrush? Find(string value)
    {
        if (_Parse(value) is not { } color) return null;
        var hsv = color.ToHsv();
        var name = (hsv.S, hsv.V, hsv.H) switch
        {
            ( < 0.2, > 0.9, _) => "TextStrong",
            ( < 0.2, > 0.6, _) => "TextSoft",
            ( < 0.2, _, _) => "TextFaint",
            (_, _, < 15 or >= 335) => "TextAlert",
            (_, _, < 66) => "TextMoney",
            (_, _, < 160) => "Good",
            (_, _, < 205) => "TextTokens",
            _ => "TextAccent",
        };
        return Application.Current!.TryGetResource(name, null, out var brush) ? (IBrush?)brush : null;
    }

    static Color? _Parse(string value)
    {
        // opacity comes last in texts, but first for the toolkit
        if (value is ['#', _, _, _, _, _, _, _, _]) value = value[..7];
        return Color.TryParse(value, out var color) ? color : null;
    }
}
