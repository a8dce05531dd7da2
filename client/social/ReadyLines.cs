using System.Globalization;

namespace Quillmoor.Social;

/// <summary>Lines that everybody reads in his own language: the server knows only their set and number.</summary>
public static class ReadyLines
{
    /// <summary>All lines of a set of the catalogue, each at its number.</summary>
    public static string[] Of(string set) => Items.instance.GetGroupItem("QUICK_CHAT", set) is { } item
        ? [.. LocalizationHandler.GetLocaleDynaConf(item, "v").Split("<br/>").Select(Clean)]
        : [];

    public static string Clean(string line) =>
        (Util.DecodeEncodedNonAsciiCharacters(line) ?? "").Replace("\n", "").Replace("\r", "").Trim();

    /// <summary>What somebody has said; a ready line in the player's own language.</summary>
    /// <param name="text">As it was sent.</param>
    /// <param name="code">The line's set and number, or nothing. A line that is gone is read as it was sent.</param>
    public static string Translate(string text, string code)
    {
        if (code.Split(':') is not [var set, var number, ..]) return text;
        if (!int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var index)) return text;
        return Of(set).ElementAtOrDefault(index) is { Length: > 0 } line ? line : text;
    }
}
