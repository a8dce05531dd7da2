using System.Globalization;

namespace Quillmoor.Foundation;

/// <summary>
/// The culture that the game runs in: English, so that what is sent and stored keeps its decimal point, but thousands are parted
/// as in the player's language. For a German, "50,000" would be fifty. What has fractions is shown with <see cref="Write"/>.
/// </summary>
public static class GameCulture
{
    // changed in place: the steps under way keep the culture that they began with
    static readonly CultureInfo _culture = (CultureInfo)CultureInfo.GetCultureInfo("en-US").Clone();

    /// <summary>How the player's language writes numbers.</summary>
    static NumberFormatInfo _numbers = _culture.NumberFormat;

    /// <summary>Shows a number with fractions.</summary>
    public static string Write(IFormattable number, string format) => number.ToString(format, _numbers);

    /// <summary>Writes a price in dollars: "$7.99", "7,99 $".</summary>
    public static string WriteDollars(decimal dollars, int decimals = 2)
    {
        var format = (NumberFormatInfo)_numbers.Clone();
        (format.CurrencySymbol, format.CurrencyDecimalDigits) = ("$", decimals);
        return dollars.ToString("C", format).Replace(' ', '\u00a0'); // the sign stays beside its number
    }

    /// <summary>Writes a number of percent: "5%", "5 %".</summary>
    public static string WritePercent(string number) => _numbers.PercentPositivePattern == 0 ? $"{number}\u00a0%" : $"{number}%";

    public static void Use() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = _culture;

    internal static void Speak(CultureInfo language)
    {
        _numbers = language.NumberFormat;
        _culture.NumberFormat.NumberGroupSeparator = _numbers.NumberGroupSeparator;
    }
}
