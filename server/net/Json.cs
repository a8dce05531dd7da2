using System.Globalization;
using System.Text.Json;

namespace Quillmoor.Server;

static class Json
{
    static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };

    /// <summary>An object that has an entry for each of some things.</summary>
    public static JsonObject Map<T>(IEnumerable<T> things, Func<T, string> key, Func<T, JsonNode?> value) =>
        new(things.Select(thing => KeyValuePair.Create(key(thing), value(thing))));

    /// <summary>A number as a key, or as an id: those are texts.</summary>
    public static string Key(long number) => number.ToString(CultureInfo.InvariantCulture);

    public static JsonArray Numbers(IEnumerable<int> numbers) => new([.. numbers.Select(n => (JsonNode)n)]);

    public static JsonArray Keys(IEnumerable<int> numbers) => new([.. numbers.Select(n => (JsonNode)Key(n))]);

    /// <summary>Reads what came from outside and may be anything.</summary>
    /// <returns>Null when it is no valid object.</returns>
    public static JsonObject? Object(string text) => Parse(text) as JsonObject;

    /// <inheritdoc cref="Object"/>
    public static JsonNode? Parse(string text)
    {
        try
        {
            var parsed = JsonNode.Parse(text, documentOptions: _strict);
            _ReadTexts(parsed);
            return parsed;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>Texts are decoded when they are read. One with half a letter would fail there, where nobody expects it.</summary>
    static void _ReadTexts(JsonNode? node)
    {
        switch (node)
        {
            case JsonObject entries:
                foreach (var (_, value) in entries) _ReadTexts(value);
                break;
            case JsonArray list:
                foreach (var value in list) _ReadTexts(value);
                break;
            case JsonValue value:
                _ = value.ToString();
                break;
        }
    }
}
