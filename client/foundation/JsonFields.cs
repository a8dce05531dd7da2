using System.Globalization;

namespace Quillmoor.Foundation;

/// <summary>
/// Reads the fields of a record. Where there is no record, no such key, or something else than expected, they are null or the value that
/// the reader names: for a message that carries only what has changed, the present one. Numbers may come as text.
/// </summary>
public static class JsonFields
{
    public static string? Text(this JsonNode? data, string key) => ToText(_Field(data, key));

    public static string Text(this JsonNode? data, string key, string present) => data.Text(key) ?? present;

    public static long? Long(this JsonNode? data, string key) => ToLong(_Field(data, key));

    public static long Long(this JsonNode? data, string key, long present) => data.Long(key) ?? present;

    /// <summary>A number too large for the field keeps its low 32 bits.</summary>
    public static int Int(this JsonNode? data, string key, int present) => data.Long(key) is { } value ? unchecked((int)value) : present;

    public static double? Double(this JsonNode? data, string key) => ToDouble(_Field(data, key));

    public static double Double(this JsonNode? data, string key, double present) => data.Double(key) ?? present;

    /// <summary>Settings are sent as "1" and "0".</summary>
    public static bool Flag(this JsonNode? data, string key, bool present) => data.Text(key) is { } value ? value == "1" : present;

    public static string? ToText(JsonNode? node) => node is JsonValue value && value.TryGetValue(out string? text) ? text : null;

    public static long? ToLong(JsonNode? node)
    {
        if (node is not JsonValue value) return null;
        if (value.TryGetValue(out long whole)) return whole;
        if (value.TryGetValue(out int small)) return small;
        if (value.TryGetValue(out string? text))
            return long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out whole) ? whole : null;
        return ToDouble(node) is { } real && Math.Abs(real) < long.MaxValue ? (long)real : null;
    }

    public static double? ToDouble(JsonNode? node)
    {
        if (node is not JsonValue value) return null;
        if (value.TryGetValue(out double real)) return real;
        if (value.TryGetValue(out long whole)) return whole;
        if (value.TryGetValue(out int small)) return small;
        if (value.TryGetValue(out float single)) return single;
        if (!value.TryGetValue(out string? text)) return null;
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out real) ? real : null;
    }

    /// <summary>The elements that are whole numbers, whether they come as numbers or as text.</summary>
    public static IEnumerable<int> ToInts(this JsonArray array) =>
        array.Select(ToLong).OfType<long>().Select(number => unchecked((int)number));

    /// <summary>The members of an object whose keys are numbers, such as seats.</summary>
    public static IEnumerable<(int Key, JsonNode? Value)> Numbered(this JsonObject data)
    {
        foreach (var (key, value) in data)
        {
            if (int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
                yield return (number, value);
        }
    }

    static JsonNode? _Field(JsonNode? data, string key) => (data as JsonObject)?[key];
}
