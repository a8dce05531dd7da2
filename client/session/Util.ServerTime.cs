namespace Quillmoor;

// Texts that show the server's clock.
public static partial class Util
{
    /// <summary>The time of day in Greenwich, like "GMT 09:05:00".</summary>
    public static string TimeGMT() => _ClockText("GMT", (long)User.Now);

    /// <summary>The time of day in a country, with the name of its zone; that in Greenwich when it is unknown.</summary>
    public static string GetCountryLocalTimeFromCode(string? countryCode) =>
        Countries.Find(countryCode?.ToUpperInvariant() ?? "") is { Zone: { } zone } country
            ? _ClockText(zone, (long)(GetCurrentTimeStamp() + country.HoursFromUtc * SecondsPerHour))
            : TimeGMT();

    static string _ClockText(string zone, long time)
    {
        var clock = TimeStampToDateTime(time);
        return _Text($"{zone} {clock:HH:mm:ss}");
    }
}
