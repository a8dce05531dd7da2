using System.Globalization;
using System.Text.Json;

namespace Quillmoor.Foundation.Content;

/// <summary>Reads the fields of catalogue items. Numbers stand there as text; what isn't well formed gives the default.</summary>
static class CatalogueFields
{
    const string ItemPrefix = "item:";
    const string GroupPrefix = "group:";

    /// <summary>A text or a number of an object, as text.</summary>
    public static string? Text(this JsonNode? fields, string key) =>
        fields is JsonObject found && found[key] is JsonValue value && value.GetValueKind() is JsonValueKind.String or JsonValueKind.Number
            ? value.ToString()
            : null;

    public static long WholeNumber(this JsonNode? fields, string key, long def) => ToNumber(fields.Text(key), def);

    public static long ToNumber(string? text, long def) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : def;

    public static float ToFraction(string? text, float def) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : def;

    /// <summary>The id in "item:12".</summary>
    public static int? ReferredItem(string? reference) => _Referred(reference, ItemPrefix);

    /// <summary>The id in "group:12".</summary>
    public static int? ReferredGroup(string? reference) => _Referred(reference, GroupPrefix);

    static int? _Referred(string? reference, string prefix) =>
        reference != null && reference.StartsWith(prefix, StringComparison.Ordinal)
        && int.TryParse(reference.AsSpan(prefix.Length), NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)
            ? id
            : null;
}
