using System.Collections.Concurrent;

namespace Quillmoor.Shell;

/// <summary>
/// The texts of one language, read from assets/texts: a file per group, read when the first of its terms is asked for.
/// The term "common/yes" stands in common.json, the texts of the catalogue ("DynaConf/…") in catalogue.json.
/// </summary>
public sealed class TextLibrary(string languageCode)
{
    const string CatalogueGroup = "DynaConf";

    static readonly string _root = Path.Combine(AppContext.BaseDirectory, "assets", "texts");

    readonly ConcurrentDictionary<string, JsonObject?> _groups = new();

    public string LanguageCode { get; } = languageCode;

    public static bool Exists(string languageCode) => Directory.Exists(Path.Combine(_root, languageCode));

    /// <returns>Null when nobody wrote this term.</returns>
    public string? Find(string term)
    {
        var path = term.Split('/');
        JsonNode? node = _groups.GetOrAdd(path[0], _Read);
        foreach (var key in path.Skip(1)) node = (node as JsonObject)?[key];
        return node is JsonValue text && text.TryGetValue(out string? found) ? found : null;
    }

    JsonObject? _Read(string group)
    {
        var name = group == CatalogueGroup ? "catalogue" : group.ToLowerInvariant();
        var file = Path.Combine(_root, LanguageCode, $"{name}.json");
        return File.Exists(file) ? JsonNode.Parse(File.ReadAllText(file)) as JsonObject : null;
    }
}
