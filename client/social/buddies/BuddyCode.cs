using System.Text.RegularExpressions;

namespace Quillmoor.Social.Buddies;

/// <summary>The nine digits by which a player is found.</summary>
public static partial class BuddyCode
{
    public const int Length = 9;

    const string LinkPath = "/BuddyInvite/";

    /// <summary>Adds the player to the buddies of whoever follows it.</summary>
    public static string Link => $"{__Config.apiPath}{__Config.deepLinkPath}{LinkPath}{User.instance.info.mobCode}";

    /// <summary>Finds the code in what a player has typed or pasted: digits in groups or not, a link, or a whole message.</summary>
    /// <returns>At most nine digits.</returns>
    public static string Read(string? text)
    {
        text ??= "";
        if (_InText().Match(text) is { Success: true } code) text = code.Groups["code"].Value.PadLeft(Length, '0'); // links leave leading zeros out
        return string.Concat(text.Where(char.IsAsciiDigit).Take(Length));
    }

    /// <summary>In groups of three: "731 482 096".</summary>
    public static string Show(string digits) => string.Join(' ', digits.Chunk(3).Select(group => new string(group)));

    [GeneratedRegex(LinkPath + @"(?<code>\d+)|(?<!\d)(?<code>\d{3} ?\d{3} ?\d{3})(?!\d)")]
    private static partial Regex _InText();
}
