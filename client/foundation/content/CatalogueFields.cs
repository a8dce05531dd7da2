using System.Globalization;

namespace Quillmoor.Foundation.Content;

/// <summary>Reads what stands in a text of the catalogue; what isn't well formed gives the default.</summary>
static class CatalogueFields
{
    const string ItemPrefix = "item:";
    const string GroupPrefix = "group:";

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
