using System.Globalization;

namespace Quillmoor.Foundation;

/// <summary>
/// Reads the fields of a record from a message that carries only what has changed: a key that is absent, or holds
/// something else than expected, leaves the present value as it is. Numbers may come as text.
/// </summary>
public static class JsonFields
{
    public static long Long(this JsonObject data, string key, long present) => ToLong(data[key]) ?? present;

    /// <summary>A number too large for the field keeps its low 32 bits.</summary>
    public static int Int(this JsonObject data, string key, int present) =>
        ToLong(data[key]) is { } value ? unchecked((int)value) : present;

    public static double Double(this JsonObject data, string key, double present) => ToDouble(data[key]) ?? present;

    public static string Text(this JsonObject data, string key, string present) => ToText(data[key]) ?? present;

    /// <summary>Settings are sent as "1" and "0".</summary>
    public static bool Flag(this JsonObject data, string key, bool present) => ToText(data[key]) is { } value ? value == "1" : present;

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
}
