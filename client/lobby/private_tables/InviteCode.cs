using System.Text.RegularExpressions;

namespace Quillmoor.Lobby.PrivateTables;

/// <summary>The code that opens a private table.</summary>
public static partial class InviteCode
{
    public const int Length = 6;

    const string LinkPath = "/PrivateTableInvite/";

    /// <summary>
    /// Finds the code in what a player has typed or pasted: the code itself, in groups or not, a link, or a whole message.
    /// </summary>
    public static string Read(string? text)
    {
        text ??= "";
        if (_InLink().Match(text) is { Success: true } link) return link.Groups["code"].Value.ToUpperInvariant();
        var typed = _Letters(text);
        return typed.Length > Length && _InWords().Match(text) is { Success: true } word ? _Letters(word.Value) : typed;
    }

    /// <summary>Easier to read out: "Q7M 4KX".</summary>
    public static string Show(string code) => code.Insert(code.Length / 2, " ").Trim();

    /// <summary>Opens the table in the game of whoever follows it.</summary>
    public static string LinkTo(string code) => $"{__Config.apiPath}{__Config.deepLinkPath}{LinkPath}{code}";

    /// <summary>What the player may do next; it may hold markup.</summary>
    /// <param name="code">What he has typed so far.</param>
    /// <param name="created">The code of his own table, or "".</param>
    /// <param name="joined">The code that he used last, or "".</param>
    public static string Hint(string code, string created, string joined)
    {
        var next = Term("privatetable/cntnue_btn_msg");
        return code.Length switch
        {
            0 => Term("privatetable/enter_invite_code_continue"),
            < Length => $"<b>{Length - code.Length}</b> {Term("privatetable/more_digit_to-fill")}",
            > Length => Term("privatetable/lengthy_invite_code"),
            _ when code == created => $"{Term("privatetable/table_created")}\n{next}",
            _ when code == joined => $"{Term("privatetable/last_used_table")}\n{next}",
            _ => next,
        };
    }

    static string _Letters(string text) => string.Concat(text.Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant();

    [GeneratedRegex(LinkPath + "(?<code>[a-z0-9]{6})", RegexOptions.IgnoreCase)]
    private static partial Regex _InLink();

    // the last one: a message names its code at the end, and other words have six letters, too
    [GeneratedRegex(@"\b[A-Z0-9]{3} ?[A-Z0-9]{3}\b", RegexOptions.RightToLeft)]
    private static partial Regex _InWords();
}
