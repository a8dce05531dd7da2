using System.Globalization;

namespace Quillmoor.Competitions;

/// <summary>How rankings write points, chips and the time left.</summary>
static class Figures
{
    /// <summary>A figure in a list: written out as long as it is short.</summary>
    public static string Short(long number) => number < 1_000_000 ? number.ToString("N0") : Util.FormatNumber(number);

    /// <summary>The time left, with the days before the clock.</summary>
    public static string Countdown(long seconds, bool isShort = false)
    {
        var left = TimeSpan.FromSeconds(Math.Max(0, seconds));
        if (left.Days == 0) return Util.FormatTimeRemaining(left.TotalSeconds);
        var days = Util.Duration(TimeSpan.FromDays(left.Days).TotalSeconds);
        var clock = isShort
            ? Util.Duration(TimeSpan.FromHours(left.Hours).TotalSeconds)
            : left.ToString("hh\\:mm\\:ss", CultureInfo.InvariantCulture);
        return $"{days} {clock}".TrimEnd();
    }
}
