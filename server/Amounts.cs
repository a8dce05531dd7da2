using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Amounts by currency; what is taken is below zero.</summary>
static class Amounts
{
    public static JsonObject ToJson(IEnumerable<KeyValuePair<string, long>> amounts) =>
        new(amounts.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));

    /// <summary>What was written as JSON before, as numbers or as texts.</summary>
    public static Dictionary<string, long> Read(JsonNode? amounts) =>
        (amounts as JsonObject ?? []).ToDictionary(entry => entry.Key, entry => long.Parse(entry.Value!.ToString(), CultureInfo.InvariantCulture));
}
