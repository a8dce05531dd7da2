using System.Globalization;

namespace Quillmoor.Economy.Market;

/// <summary>Days of the week on which the piggy bank gives more than it holds: "saturday=1.5,sunday=2". They begin in Greenwich.</summary>
public sealed class BonusDays
{
    const long SecondsPerDay = 86_400;

    readonly Dictionary<string, decimal> _factors = [];

    public BonusDays(string? days)
    {
        foreach (var entry in (days ?? "").Split(','))
        {
            // an entry that isn't whole is none
            if (entry.Split('=') is not [var day, var text]) continue;
            if (decimal.TryParse(text, NumberStyles.Number, CultureInfo.InvariantCulture, out var factor) && factor > 0)
                _factors.TryAdd(day, factor);
        }
    }

    /// <summary>What the day multiplies the chips with; 1 on all other days.</summary>
    public decimal FactorAt(long time) => _factors.GetValueOrDefault(_DayOf(time), 1);

    /// <summary>The last second of these days in a row.</summary>
    public long EndAt(long time)
    {
        var days = 0;
        while (days < 7 && _factors.ContainsKey(_DayOf(time + days * SecondsPerDay))) days++;
        return time - time % SecondsPerDay + days * SecondsPerDay - 1;
    }

    static string _DayOf(long time) => Util.TimeStampToDateTime(time).DayOfWeek.ToString().ToLowerInvariant();
}
