namespace Quillmoor;

// Texts in the player's language.
public static partial class Util
{
    const long DaysWithoutClock = 2;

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

    /// <summary>
    /// A number of things with the word for one or for several of them, like "1 win" and "1.2K points". In French none is one, too.
    /// </summary>
    public static string Count(long number, string one, string several) =>
        Term(IsOne(number) ? one : several, ("count", FormatNumber(number)));

    /// <summary>Whether the player's language has the word for one beside this number.</summary>
    public static bool IsOne(long number) => number == 1 || number == 0 && LocalizationHandler.Calendar.TwoLetterISOLanguageName == "fr";

    /// <summary>How long something takes, like "1h 30m".</summary>
    public static string Duration(double seconds) => string.Join(' ', FormatTimeDuration(seconds).ConvertAll(_Translate));

    /// <summary>How long ago something was, like "1h 30m ago".</summary>
    /// <param name="timestamp">A time of the server's clock.</param>
    /// <param name="extraShort">True for the shortest form, like "1h30m".</param>
    public static string TimeAgo(double timestamp, bool extraShort = false)
    {
        var durations = FormatTimeDuration(Math.Floor(User.Now - timestamp));
        if (!extraShort && durations is [[.. var days, 'd']] && days != "1") return Term("common/days_ago", ("count", days));
        var parts = durations.ConvertAll(_Translate);
        return (parts.Count, extraShort) switch
        {
            (0, true) => Term("common/time_now"),
            (0, false) => Term("common/time_just_now"),
            (_, true) => string.Concat(parts),
            _ => Term("common/time_ago", ("time", string.Join(' ', parts))),
        };
    }

    /// <summary>How long something still runs: whole days, like "4d", and a clock for the last two of them.</summary>
    /// <param name="timestamp">Its end, a time of the server's clock.</param>
    public static string TimeLeft(double timestamp)
    {
        var seconds = Math.Max(0, Math.Floor(timestamp - User.Now));
        return seconds < DaysWithoutClock * SecondsPerDay ? FormatTimeRemaining(seconds) : _Translate(FormatTimeDuration(seconds)[0]);
    }

    /// <summary>A day with its year, like "24 Dec 2026". Where the number is read as a place in the month, a dot says so.</summary>
    public static string FormatDay(DateTime day)
    {
        var calendar = LocalizationHandler.Calendar;
        return day.ToString(calendar.DateTimeFormat.MonthDayPattern.StartsWith("d.") ? "d. MMM yyyy" : "d MMM yyyy", calendar);
    }

    /// <summary>When a button that waits can be pressed again.</summary>
    public static string NextIn(double seconds) => Term("lobby/noad_collect_in", ("0", FormatTimeRemaining(seconds)));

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
        var text = Term(term);
        return formatColor ? $"<color={color}>{text.ToUpperInvariant()}</color>" : text;
    }

    /// <summary>Where a player's picture comes from.</summary>
    public static string GetSourceNameFromAvatarHash(string? avatarHash) => avatarHash?.Split(':')[0] switch
    {
        "fb" => "Facebook",
        "gpg" => "Google Play Games",
        "gr" => "Gravatar",
        "st" => "Steam",
        _ => Term("common/default_text"),
    };

    /// <summary>"3d" as the player's language writes it.</summary>
    static string _Translate(string duration)
    {
        var unit = duration[^1] switch
        {
            'd' => duration == "1d" ? "common/time_day" : "common/time_days",
            'h' => "common/time_hours",
            'm' => "common/time_minutes",
            _ => "common/time_seconds",
        };
        return Term(unit, ("count", duration[..^1]));
    }
}
