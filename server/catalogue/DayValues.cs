using System.Text.RegularExpressions;

namespace Quillmoor.Server;

/// <summary>
/// What follows the days in the catalogue, as README.md in content tells. It is worked out whenever it is read: a server runs
/// for weeks.
/// </summary>
static partial class DayValues
{
    const string End = "end:", Weekend = "weekend:";

    /// <summary>A value as it is now, or null if it names no day. Most values are the same on all days.</summary>
    public static string? Read(string value, TimeProvider time) =>
        value.StartsWith(End, StringComparison.Ordinal) ? _EndOf(value[End.Length..], time.GetUtcNow().UtcDateTime)
        : value.StartsWith(Weekend, StringComparison.Ordinal) ? _IsWeekend(time.GetUtcNow().UtcDateTime) ? value[Weekend.Length..] : ""
        : value;

    /// <summary>The whole catalogue as it is now.</summary>
    public static string ReadAll(string document, TimeProvider time) => _InQuotes().Replace(document, value => Read(value.Value, time)!);

    static bool _IsWeekend(DateTime now) => now.DayOfWeek is DayOfWeek.Friday or DayOfWeek.Saturday or DayOfWeek.Sunday;

    /// <summary>The last second of the next such day, or null if there is no such day.</summary>
    static string? _EndOf(string day, DateTime now)
    {
        if (!Enum.TryParse(day, ignoreCase: true, out DayOfWeek last)) return null;
        var today = new DateTimeOffset(now.Date, TimeSpan.Zero);
        return (today.AddDays((last - today.DayOfWeek + 7) % 7 + 1).ToUnixTimeSeconds() - 1).ToString();
    }

    [GeneratedRegex("(?<=\")(end|weekend):[^\"]*(?=\")")]
    private static partial Regex _InQuotes();
}
