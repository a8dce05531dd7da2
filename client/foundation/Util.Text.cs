using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Quillmoor;

public static partial class Util
{
    /// <summary>How a text names the characters that it can't hold itself.</summary>
    public enum UTFEncodeFormat
    {
        UTF8 = 0,
        UTF16 = 1,
        UTF32 = 2,
    }

    /// <summary>The beginning of a long text; it never ends in the middle of an emoji.</summary>
    public static string? ShortString(string? value, int maxLength = 20, string postFix = "...")
    {
        if (value == null || value.Length <= maxLength) return value;
        var end = maxLength > 0 && char.IsHighSurrogate(value[maxLength - 1]) ? maxLength - 1 : maxLength;
        return value[..end] + postFix;
    }

    /// <summary>The text with a capital at its beginning.</summary>
    public static string ToTitleCase(string text) => text.Length == 0 ? text : char.ToUpperInvariant(text[0]) + text[1..];

    /// <summary>The text without anything in angle brackets.</summary>
    public static string StripTagsCharArray(string source)
    {
        var text = new StringBuilder(source.Length);
        var isInside = false;
        foreach (var character in source)
        {
            if (character is '<' or '>') isInside = character == '<';
            else if (!isInside) text.Append(character);
        }
        return text.ToString();
    }

    /// <summary>Turns the escapes of texts from the server ("%20", "\u00e9", "\n") into the characters they stand for.</summary>
    public static string? DecodeEncodedNonAsciiCharacters(string? value)
    {
        if (value == null) return null;
        var text = _UnicodeEscape().Replace(Uri.UnescapeDataString(value), escape =>
        {
            var code = escape.Groups["Value"].Value;
            if (ushort.TryParse(code, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var character))
                return ((char)character).ToString();
            LogError($"{code}   value {value}");
            return "";
        });
        return text.Replace("\\n", "\r\n");
    }

    /// <summary>Turns the escapes of a name from a social network into the characters they stand for.</summary>
    public static string ConvertUTFtoUnicode(string text, UTFEncodeFormat encodeFormat)
    {
        var escapes = encodeFormat == UTFEncodeFormat.UTF8 ? _ByteEscape() : _CharacterEscape();
        return escapes.Replace(text, escape =>
            ((char)ushort.Parse(escape.Groups[1].Value, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture)).ToString());
    }

    public static bool IsFirstWordHindi(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return words is [var first, ..] && first.Any(character => character is >= '\u0900' and <= '\u097f');
    }

    /// <summary>The message as it is sent. The screen shapes every script by itself, Hindi too.</summary>
    public static string ConvertMessageToTextRenderSupport(string message) => message;

    [GeneratedRegex(@"\\u(?<Value>[a-zA-Z0-9]{4})")]
    private static partial Regex _UnicodeEscape();

    [GeneratedRegex(@"\\x([0-9a-fA-F]{2})")]
    private static partial Regex _ByteEscape();

    [GeneratedRegex(@"\\u([0-9a-fA-F]{4})")]
    private static partial Regex _CharacterEscape();
}
