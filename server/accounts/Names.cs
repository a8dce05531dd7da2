using System.Globalization;
using System.Text;

namespace Quillmoor.Server;

/// <summary>What players may write about themselves.</summary>
static class Names
{
    const int LongestName = 30, LongestTagLine = 140;

    /// <summary>The name as it is kept, or null if nobody may be called so.</summary>
    public static string? Clean(string text) =>
        _Clean(text, LongestName) is { Length: > 0 } name && name.Any(char.IsLetterOrDigit) ? name : null;

    public static string? CleanTagLine(string text) => _Clean(text, LongestTagLine);

    /// <summary>Names that look the same are the same.</summary>
    public static string Key(string name) => name.Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    /// <summary>Without blanks around it; null if it is too long or holds what can't be seen.</summary>
    static string? _Clean(string text, int most)
    {
        text = string.Join(' ', text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        var isReadable = text.Length <= most * 4 && new StringInfo(text).LengthInTextElements <= most && text.All(_IsVisible);
        return isReadable ? text : null;
    }

    static bool _IsVisible(char letter) => char.GetUnicodeCategory(letter) switch
    {
        UnicodeCategory.Control or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned => false,
        UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator => false,
        UnicodeCategory.Format => letter is '\u200C' or '\u200D', // they join letters of some scripts, and the parts of an emoji
        UnicodeCategory.OtherLetter => letter is not ('\u115F' or '\u1160' or '\u3164' or '\uFFA0'), // Korean ones that fill an empty place
        _ => true,
    };
}
