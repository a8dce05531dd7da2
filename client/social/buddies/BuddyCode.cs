namespace Quillmoor.Social.Buddies;

/// <summary>The nine digits by which a player is found. Zeros at their beginning may be missing.</summary>
public static class BuddyCode
{
    const int Length = 9;

    /// <summary>Adds the player to the buddies of whoever follows it.</summary>
    public static string Link => $"{__Config.apiPath}{__Config.deepLinkPath}/BuddyInvite/{User.instance.info.mobCode}";

    /// <summary>The digits of what a player has typed, in whichever script: at most nine.</summary>
    public static string Read(string? text) =>
        string.Concat((text ?? "").Where(char.IsDigit).Take(Length).Select(digit => (int)char.GetNumericValue(digit)));

    /// <summary>In groups of three: "731 482 096".</summary>
    public static string Show(string digits) => string.Join(' ', digits.Chunk(3).Select(group => new string(group)));

    /// <summary>The words by which the player offers his code to others.</summary>
    public static string Invitation =>
        Term("buddy/add_me", ("emoji", "\U0001F465"), ("code", Util.FormatMobCode(User.instance.info.mobCode)));
}
