namespace Quillmoor;

public static partial class Util
{
    const double SecondsPerDay = 86_400;
    const double SecondsPerHour = 3600;
    const double SecondsPerMinute = 60;

    /// <summary>Seconds since 1970 by the clock of this computer.</summary>
    public static double GetCurrentTimeStamp() => GetTimeElapsed(GameClock.Main.UtcNow.UtcDateTime);

    /// <summary>Seconds from 1970 to a time in UTC.</summary>
    public static double GetTimeElapsed(DateTime dateTime) => (dateTime - DateTime.UnixEpoch).TotalSeconds;

    public static DateTime TimeStampToDateTime(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>The day of a time stamp, like "5-3-2024".</summary>
    public static string TimeStampToDate(long seconds)
    {
        var date = TimeStampToDateTime(seconds);
        return _Text($"{date.Day}-{date.Month}-{date.Year}");
    }

    /// <summary>
    /// The parts of a duration, like "3d" or "1h", "30m": the largest unit, and the next one only while the larger is exactly 1.
    /// </summary>
    public static List<string> FormatTimeDuration(double seconds)
    {
        var parts = new List<string>();
        foreach (var (length, unit) in ((double, string)[])[(SecondsPerDay, "d"), (SecondsPerHour, "h"), (SecondsPerMinute, "m")])
        {
            var count = (long)(seconds / length);
            seconds -= count * length;
            if (count > 0) parts.Add(_Text($"{count}{unit}"));
            if (count > 1) return parts;
        }
        if (seconds > 0) parts.Add(_Text($"{(long)seconds}s"));
        return parts;
    }

    /// <summary>Whole days, like "3-Days", or nothing below a day.</summary>
    public static List<string> FormatDateDuration(double seconds)
    {
        var days = (long)(seconds / SecondsPerDay);
        return days > 0 ? [_Text($"{days}-Days")] : [];
    }

    /// <summary>A countdown, like "1:05:09" or "05:09".</summary>
    public static string FormatTimeRemaining(double seconds)
    {
        var (hours, minutes, rest) = _SplitTime(seconds);
        return hours > 0 ? _Text($"{hours}:{minutes:00}:{rest:00}") : _Text($"{minutes:00}:{rest:00}");
    }

    /// <summary>A countdown with the letters of its units, like "1h 05m 09s".</summary>
    public static string FormatTimeRemainingEasy(double seconds)
    {
        var (hours, minutes, rest) = _SplitTime(seconds);
        return hours > 0 ? _Text($"{hours}h {minutes:00}m {rest:00}s") : _Text($"{minutes:00}m {rest:00}s");
    }

    /// <summary>One rounded unit, like "2 Hours"; an empty text when the time is over.</summary>
    public static string FormatTimeRemainingShort(long seconds) => seconds switch
    {
        <= 0 => "",
        > 86_400 => _Rounded(seconds, SecondsPerDay, "Day"),
        > 3600 => _Rounded(seconds, SecondsPerHour, "Hour"),
        > 60 => _Rounded(seconds, SecondsPerMinute, "Minute"),
        _ => _Text($"{seconds} Seconds"),
    };

    /// <summary>Minutes and seconds, like "1:15".</summary>
    public static string FormatSecondsToTime(int totalSeconds) => _Text($"{totalSeconds / 60}:{totalSeconds % 60:00}");

    static string _Rounded(long seconds, double length, string unit)
    {
        var count = MathF.Round(seconds / (float)length, MidpointRounding.ToEven);
        return _Text($"{count:0} {unit}{(count == 1 ? "" : "s")}");
    }

    static (long Hours, long Minutes, long Seconds) _SplitTime(double seconds)
    {
        var whole = (long)seconds;
        return (whole / 3600, whole % 3600 / 60, whole % 60);
    }

    static string _Text(FormattableString text) => FormattableString.Invariant(text);
}
