using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Quillmoor.Language;

/// <summary>
/// The texts of one language, read from assets/texts: a file per group, read when the first of its terms is asked for.
/// The term "common/yes" stands in common.json, the texts of the catalogue ("DynaConf/…") in catalogue.json. Any thread may ask.
/// </summary>
public sealed partial class TextLibrary(string languageCode)
{
    const string CatalogueGroup = "DynaConf";

    static readonly string _root = Path.Combine(AppContext.BaseDirectory, "assets", "texts");

    readonly ConcurrentDictionary<string, FrozenDictionary<string, string>> _groups = new();

    public static bool Exists(string languageCode) => Directory.Exists(Path.Combine(_root, languageCode));

    /// <returns>Null when nobody wrote this term.</returns>
    public string? Find(string term)
    {
        var end = term.IndexOf('/');
        if (end < 0) return null;
        var texts = _groups.GetOrAdd(term[..end], _Read);
        return texts.GetValueOrDefault(term) ?? (term[..end] == CatalogueGroup ? _FindNumbered(texts, term) : null);
    }

    /// <summary>Items that differ in their number only, like LEVEL_12, share one text with "&lt;n&gt;" for it.</summary>
    static string? _FindNumbered(FrozenDictionary<string, string> texts, string term)
    {
        var number = _Number().Match(term);
        return number.Success ? texts.GetValueOrDefault(_Number().Replace(term, "<n>"))?.Replace("<n>", number.Value) : null;
    }

    [GeneratedRegex(@"(?<=\D)\d+(?=/[^/]+$)")]
    private static partial Regex _Number();

    FrozenDictionary<string, string> _Read(string group)
    {
        var name = group == CatalogueGroup ? "catalogue" : group.ToLowerInvariant();
        Dictionary<string, string> texts = [];
        try
        {
            using var file = File.OpenRead(Path.Combine(_root, languageCode, $"{name}.json"));
            using var json = JsonDocument.Parse(file);
            _Add(texts, group, json.RootElement);
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Util.LogError($"The texts {languageCode}/{name} can't be read: {e.Message}");
        }
        return texts.ToFrozenDictionary();
    }

    static void _Add(Dictionary<string, string> texts, string path, JsonElement value)
    {
        if (value.ValueKind == JsonValueKind.String) texts[path] = value.GetString()!;
        if (value.ValueKind != JsonValueKind.Object) return;
        foreach (var member in value.EnumerateObject()) _Add(texts, $"{path}/{member.Name}", member.Value);
    }
}
