using System.Text.Json;
using System.Text.RegularExpressions;

namespace Quillmoor.Server;

/// <summary>
/// Makes the catalogue that the game reads from the files in content/catalogue; README.md there tells how they
/// are written. A mistake in them ends the server at its start, with the place named.
/// </summary>
sealed partial class CatalogueFiles
{
    const string TableNames = "POKER_TABLES";

    static readonly JsonDocumentOptions _lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };
    static readonly HashSet<string> _structural = ["id", "items", "groups", "texts"];
    static readonly string[] _translated = ["n", "nm", "d", "bt", "wf", "wfs"];

    readonly ContentFiles _media;
    readonly JsonObject _texts;
    readonly Dictionary<string, string> _groupIds = [], _itemIds = [];
    readonly HashSet<string> _knownIds = [];

    CatalogueFiles(string folder, ContentFiles media)
    {
        _media = media;
        _texts = Read(Path.Combine(folder, "texts.json"));
    }

    /// <param name="folder">Where the content lies.</param>
    /// <param name="media">Its pictures.</param>
    public static JsonObject Load(string folder, ContentFiles media)
    {
        var files = new CatalogueFiles(folder, media);
        var structure = new JsonObject();
        var groups = new JsonArray();
        foreach (string file in Directory.GetFiles(Path.Combine(folder, "catalogue"), "*.json").Order(StringComparer.Ordinal))
        {
            foreach (var (name, source) in Read(file))
            {
                groups.Add((JsonNode)files.Group(name, source!.AsObject()));
            }
        }

        foreach (JsonNode? group in groups)
        {
            files.Resolve(group!, group!["group_name"]!.ToString());
            structure[group["group_name"]!.ToString()] = Structure(group);
        }

        return new JsonObject { ["structure"] = structure, ["groups"] = groups };
    }

    static JsonObject Read(string file)
    {
        try
        {
            return JsonNode.Parse(File.ReadAllText(file), documentOptions: _lenient)!.AsObject();
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }
    }

    JsonObject Group(string name, JsonObject source)
    {
        long id = source["id"] is { } number ? (long)number : throw new InvalidDataException($"Group {name} has no id.");
        if (!_groupIds.TryAdd(name, id.ToString()))
        {
            throw new InvalidDataException($"There are two groups {name}.");
        }

        var group = new JsonObject { ["group_id"] = id.ToString(), ["group_name"] = name };
        AddSections(group, source);
        JsonObject written = source["items"] as JsonObject ?? [];
        if (source["texts"] != null)
        {
            foreach (var (item, _) in _texts[name]!.AsObject())
            {
                written.TryAdd(item, new JsonObject());
            }
        }

        long next = id * 1000;
        var items = new JsonArray();
        foreach (var (item, value) in written)
        {
            JsonObject itemSource = value as JsonObject ?? new JsonObject { ["C"] = new JsonObject { ["v"] = value?.DeepClone() } };
            next = itemSource["id"] is { } own ? (long)own : next + 1;
            items.Add((JsonNode)Item(name, item, next.ToString(), itemSource));
        }

        group["items"] = items;
        IEnumerable<JsonObject> inner = (source["groups"] as JsonObject ?? []).Select(entry => Group(entry.Key, entry.Value!.AsObject()));
        group["sub_groups"] = new JsonArray([.. inner]);
        return group;
    }

    JsonObject Item(string group, string name, string id, JsonObject source)
    {
        if (!_knownIds.Add(id) || !_itemIds.TryAdd($"{group}/{name}", id))
        {
            throw new InvalidDataException($"{group}/{name}: the name or the id {id} is taken.");
        }

        var item = new JsonObject { ["item_id"] = id, ["name"] = name };
        AddSections(item, source);
        JsonNode? texts = _texts[group]?[name];
        string number = TrailingNumber().Match(name).Value;
        texts ??= number == "" ? null : _texts[group]?[name[..^number.Length] + "<n>"];
        if (texts is JsonObject entries)
        {
            JsonObject english = item["LEN"] as JsonObject ?? [];
            foreach (var (key, text) in entries)
            {
                english[key] = text!.ToString().Replace("<n>", number);
            }

            item["LEN"] = english;
            item["LI2"] = Json.Map(_translated.Where(entries.ContainsKey), key => key, key => $"DynaConf/{group}/{name}/{key}");
        }
        else if (item["LEN"]?["n"] is { } tableName && _texts[TableNames]?[tableName.ToString()] != null)
        {
            // a table has the same name in every group
            item["LI2"] = new JsonObject { ["n"] = $"DynaConf/{TableNames}/{tableName}/n" };
        }

        return item;
    }

    static void AddSections(JsonObject target, JsonObject source)
    {
        foreach (var (key, value) in source)
        {
            if (!_structural.Contains(key))
            {
                target[key] = value!.DeepClone();
            }
        }
    }

    /// <summary>Writes numbers as text, as the game expects them, puts ids for names, and finds the pictures.</summary>
    void Resolve(JsonNode node, string place)
    {
        if (node is JsonArray list)
        {
            for (int i = 0; i < list.Count; i++)
            {
                if (list[i] is JsonValue value)
                {
                    list[i] = Value(value, place);
                }
                else
                {
                    Resolve(list[i]!, place);
                }
            }
        }
        else if (node is JsonObject entries)
        {
            place = entries["name"] is JsonValue itemName ? $"{place}/{itemName}" : place;
            foreach (var (key, value) in entries.ToArray())
            {
                JsonNode? resolved = value is JsonValue scalar ? Value(scalar, place) : value;
                if (value is not JsonValue)
                {
                    Resolve(value!, place);
                }

                string name = Value(JsonValue.Create(key), place);
                if (name != key)
                {
                    entries.Remove(key);
                }

                entries[name] = resolved;
            }
        }
    }

    string Value(JsonValue value, string place)
    {
        string text = value.ToString();
        string? resolved = text.StartsWith("item:", StringComparison.Ordinal) ? "item:" + _itemIds.GetValueOrDefault(text["item:".Length..])
            : text.StartsWith("group:", StringComparison.Ordinal) ? "group:" + _groupIds.GetValueOrDefault(text["group:".Length..])
            : MediaPath().IsMatch(text) ? _media.Find(text)
            : DayValues.Read(text, TimeProvider.System) == null ? null
            : text;
        return resolved is null or "item:" or "group:" ? throw new InvalidDataException($"{place}: there is no {text}.") : resolved;
    }

    /// <summary>The sections and keys that are used anywhere in a group.</summary>
    static JsonObject Structure(JsonNode group)
    {
        var sections = new SortedDictionary<string, SortedSet<string>>(StringComparer.Ordinal);
        Collect(group);
        return Json.Map(sections, section => section.Key, section => new JsonArray([.. section.Value]));

        void Collect(JsonNode owner)
        {
            foreach (var (name, section) in owner.AsObject())
            {
                if (section is JsonObject keys)
                {
                    sections.TryAdd(name, new SortedSet<string>(StringComparer.Ordinal));
                    sections[name].UnionWith(keys.Select(entry => entry.Key));
                }
                else if (section is JsonArray owners)
                {
                    foreach (JsonNode? inner in owners)
                    {
                        Collect(inner!);
                    }
                }
            }
        }
    }

    [GeneratedRegex(@"\d+$")]
    private static partial Regex TrailingNumber();

    [GeneratedRegex(@"^[\w/-]+\.(png|jpg|webp|wav|asb)$")]
    private static partial Regex MediaPath();
}
