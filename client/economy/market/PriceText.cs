using System.Text.RegularExpressions;

namespace Quillmoor.Economy.Market;

/// <summary>Prices as the store writes them.</summary>
static partial class PriceText
{
    /// <summary>Leaves whole amounts without their cents: "$4", and "15.000 IDR" stays what it is.</summary>
    public static string Shorten(string price) => _NoCents().Replace(price, "");

    /// <summary>Another amount, written like a price of the same store: "14,97 €" like "4,99 €".</summary>
    public static string Like(string price, string amount)
    {
        var number = _Number().Match(price).Value;
        if (number == "") return amount;
        amount = _Number().Match(amount) is { Success: true } bare ? bare.Value : amount; // without a sign of its own
        return price.Replace(number, number is [.., ',', _, _] ? amount.Replace('.', ',') : amount);
    }

    [GeneratedRegex(@"\d(?:[\d.,]*\d)?")]
    private static partial Regex _Number();

    [GeneratedRegex(@"(?<=\d)[.,]00(?![\d.,])")]
    private static partial Regex _NoCents();
}
