namespace Quillmoor.Server;

/// <summary>Amounts by currency; what is taken is below zero.</summary>
static class Amounts
{
    public static JsonObject ToJson(IEnumerable<KeyValuePair<string, long>> amounts) =>
        new(amounts.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));
}
