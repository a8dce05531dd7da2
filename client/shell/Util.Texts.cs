namespace Quillmoor;

// Texts in the player's language.
public static partial class Util
{
    /// <summary>A text of the game such as "room/player_won"; its named places, such as {0} or {name}, are filled in.</summary>
    public static string Term(string term, params (string Name, object? Value)[] values) => values.Length == 0
        ? LocalizationHandler.GetLocaleByKey(term)
        : LocalizationHandler.GetLocaleWithParams(term, values.ToDictionary(value => value.Name, value => value.Value?.ToString()));

    /// <summary>A place in a row, like "1st" or "12th".</summary>
    public static string AddOrdinal(long num)
    {
        var ending = (num, num % 100, num % 10) switch
        {
            (1, _, _) => "1",
            (_, 11 or 12 or 13, _) => "4",
            (_, _, 1) => "21",
            (_, _, 2) => "2",
            (_, _, 3) => "3",
            _ => "4",
        };
        return num > 0 ? Term($"common/ordinal_{ending}", ("number", num)) : $"{num}";
    }

    /// <summary>How long ago something was, like "1h 30m ago".</summary>
    /// <param name="timestamp">A time of the server's clock.</param>
    /// <param name="extraShort">True for the shortest form, like "1h30m".</param>
    public static string TimeAgo(double timestamp, bool extraShort = false)
    {
        var parts = FormatTimeDuration(Math.Floor(User.Now - timestamp));
        return (parts.Count, extraShort) switch
        {
            (0, true) => Term("common/time_now"),
            (0, false) => Term("common/time_just_now"),
            (_, true) => string.Concat(parts),
            _ => Term("common/time_ago", ("time", string.Join(' ', parts))),
        };
    }

    /// <summary>How a club takes in members.</summary>
    /// <param name="mode">0 on request, 1 open, 2 closed.</param>
    /// <param name="formatColor">True for capitals in the colour of the mode.</param>
    public static string GetClanRecruitModeText(long mode, bool formatColor = false)
    {
        var (term, color) = mode switch
        {
            0 => ("clubs/club_recruit_mode_request", "#00A5FF"),
            1 => ("clubs/club_recruit_mode_open", "green"),
            2 => ("clubs/club_recruit_mode_closed", "red"),
            _ => ("", ""),
        };
        if (term == "") return "Unknown";
        var text = LocalizationHandler.GetLocaleByKey(term);
        return formatColor ? $"<color={color}>{text.ToUpperInvariant()}</color>" : text;
    }

    /// <summary>Where a player's picture comes from.</summary>
    public static string GetSourceNameFromAvatarHash(string? avatarHash) => avatarHash?.Split(':')[0] switch
    {
        "fb" => "Facebook",
        "gpg" => "Google Play Games",
        "gr" => "Gravatar",
        "st" => "Steam",
        _ => LocalizationHandler.GetLocaleByKey("common/default_text"),
    };
}
