using System.Globalization;
using System.Text.RegularExpressions;

namespace Quillmoor.Social;

/// <summary>Lines that everybody reads in his own language: the server knows only their set and number.</summary>
public static partial class ReadyLines
{
    const string BuddySign = "\U0001F465", ClubSign = "\U0001F918";

    /// <summary>All lines of a set of the catalogue, each at its number.</summary>
    public static string[] Of(string set) =>
        Items.instance.GetGroupItem("QUICK_CHAT", set) is { } item ? [.. LocalizationHandler.GetLocaleDynaConf(item, "v").Split("<br/>").Select(Clean)] : [];

    public static string Clean(string line) => (Util.DecodeEncodedNonAsciiCharacters(line) ?? "").Replace("\n", "").Replace("\r", "").Trim();

    /// <summary>What somebody has said; a ready line in the player's own language.</summary>
    /// <param name="text">As it was sent, perhaps to one player: "@Mina: Nice hand!".</param>
    /// <param name="code">The line's set and number, and what stands in its open place, such as a name; or nothing.</param>
    public static string Translate(string text, string code)
    {
        if (code.Split(':', 3) is not [var set, var number, .. var name] || !int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var index)
            || Of(set).ElementAtOrDefault(index) is not { Length: > 0 } line) return text;
        if (name is [var value]) return _Place().Replace(line, _ => value);
        var end = text.StartsWith('@') ? text.IndexOf(": ", StringComparison.Ordinal) : -1;
        return end < 0 ? line : text[..(end + 2)] + line;
    }

    /// <summary>"Add me: 731 482 096", as a player leaves his code with others.</summary>
    public static string BuddyCode(string code) => Term("buddy/add_me", ("emoji", BuddySign), ("code", code));

    /// <summary>"Join my club: 731 482".</summary>
    public static string ClubCode(string code) => Term("clubs/join_my_club", ("emoji", ClubSign), ("code", code));

    /// <summary>The game writes these lines in the author's language: all others read them in their own, too.</summary>
    public static string TranslateCode(string text) => _CodeLine().Match(text) switch
    {
        { Success: false } => text,
        var line when line.Groups["buddy"].Success => BuddyCode(line.Groups["code"].Value),
        var line => ClubCode(line.Groups["code"].Value),
    };

    [GeneratedRegex(@"\{\w+\}")]
    private static partial Regex _Place();

    [GeneratedRegex($@"^(?:(?<buddy>{BuddySign})|{ClubSign}) [^\d:]{{5,24}}: (?<code>\d{{3}} \d{{3}}(?(buddy) \d{{3}}))$")]
    private static partial Regex _CodeLine();
}
