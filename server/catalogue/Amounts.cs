using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Amounts by currency; what is taken is below zero.</summary>
static class Amounts
{
    public static JsonObject ToJson(IEnumerable<KeyValuePair<string, long>> amounts) =>
        Json.Map(amounts, entry => entry.Key, entry => entry.Value);

    /// <summary>What was written as JSON, as numbers or as texts. What is no number is left out.</summary>
    public static Dictionary<string, long> Read(JsonNode? amounts)
    {
        var read = new Dictionary<string, long>();
        foreach (var (currency, amount) in amounts as JsonObject ?? [])
        {
            if (long.TryParse(amount?.ToString(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
                read.Add(currency, number);
        }
        return read;
    }
}
