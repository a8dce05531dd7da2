/*
 * Joins the JSON files of the catalogue folder with texts.json into one document of groups and
 * their structure. It takes two passes: _Group and _Item first build the whole tree and register
 * the id of each name, then _Resolve puts those ids in place of the names. So an entry may refer
 * to one in a later file. The dictionaries of ids belong to one instance, which serves a single
 * Load. Unknown references, taken names and broken JSON end in an InvalidDataException.
 */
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
    /// <summary>
    /// Keys that _Group and _Item handle themselves. Any other key is copied as a section, so a new
    /// structural key must be added here, too.
    /// </summary>
    static readonly HashSet<string> _structural = ["id", "items", "groups", "texts"];
    static readonly string[] _translated = ["n", "nm", "d", "bt", "wf", "wfs"];

    readonly ContentFiles _media;
    readonly JsonObject _texts;
    /// <summary>
    /// Items are registered as "group/name", which is also how a reference has to name them.
    /// </summary>
    readonly Dictionary<string, string> _groupIds = [], _itemIds = [];
    readonly HashSet<string> _knownIds = [];

    CatalogueFiles(string folder, ContentFiles media)
    {
        _media = media;
        _texts = _Read(Path.Combine(folder, "texts.json"));
    }

    /// <param name="folder">Where the content lies.</param>
    /// <param name="media">Its pictures.</param>
    public static JsonObject Load(string folder, ContentFiles media)
    {
        var files = new CatalogueFiles(folder, media);
        var structure = new JsonObject();
        var groups = new JsonArray();
        // The ordinal order keeps the order of the groups the same on every system.
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "catalogue"), "*.json").Order(StringComparer.Ordinal))
        {
            foreach (var (name, source) in _Read(file)) groups.Add((JsonNode)files._Group(name, source!.AsObject()));
        }
        foreach (var group in groups)
        {
            files._Resolve(group!, group!["group_name"]!.ToString());
            // Must follow _Resolve, which may still rename the keys that are collected here.
            structure[group["group_name"]!.ToString()] = _Structure(group);
        }
        return new JsonObject { ["structure"] = structure, ["groups"] = groups };
    }

    static JsonObject _Read(string file)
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

    JsonObject _Group(string name, JsonObject source)
    {
        var id = source["id"] is { } number ? (long)number : throw new InvalidDataException($"Group {name} has no id.");
        if (!_groupIds.TryAdd(name, id.ToString())) throw new InvalidDataException($"There are two groups {name}.");
        var group = new JsonObject { ["group_id"] = id.ToString(), ["group_name"] = name };
        _AddSections(group, source);
        var written = source["items"] as JsonObject ?? [];
        if (source["texts"] is not null)
        {
            // Gives an empty entry to each item that has only texts. Those already written keep
            // theirs, and the new ones come last. The group must be in texts.json.
            foreach (var (item, _) in _texts[name]!.AsObject()) written.TryAdd(item, new JsonObject());
        }
        // Items without an id are counted on from the one before: in group 12 they get 12001 and
        // 12002, and after one with its own id 12050 comes 12051. Putting one in the middle
        // therefore shifts the ids after it, under which the database keeps, for example, the
        // casino's machines.
        var next = id * 1000;
        var items = new JsonArray();
        foreach (var (item, value) in written)
        {
            // A bare value is short for an item with just that value as "v" in section "C", where
            // Catalogue.Setting looks for it.
            var itemSource = value as JsonObject ?? new JsonObject { ["C"] = new JsonObject { ["v"] = value?.DeepClone() } };
            next = itemSource["id"] is { } own ? (long)own : next + 1;
            items.Add((JsonNode)_Item(name, item, next.ToString(), itemSource));
        }
        group["items"] = items;
        var inner = (source["groups"] as JsonObject ?? []).Select(entry => _Group(entry.Key, entry.Value!.AsObject()));
        group["sub_groups"] = new JsonArray([.. inner]);
        return group;
    }

    JsonObject _Item(string group, string name, string id, JsonObject source)
    {
        // An id may occur once in the whole catalogue, but a name only once in its group.
        if (!_knownIds.Add(id) || !_itemIds.TryAdd($"{group}/{name}", id))
            throw new InvalidDataException($"{group}/{name}: the name or the id {id} is taken.");
        var item = new JsonObject { ["item_id"] = id, ["name"] = name };
        _AddSections(item, source);
        var texts = _texts[group]?[name];
        var number = _TrailingNumber().Match(name).Value;
        // Texts for the exact name win. Otherwise "Level12" takes those of "Level<n>", and each
        // "<n>" in them becomes 12.
        texts ??= number == "" ? null : _texts[group]?[name[..^number.Length] + "<n>"];
        if (texts is JsonObject entries)
        {
            var english = item["LEN"] as JsonObject ?? [];
            foreach (var (key, text) in entries) english[key] = text!.ToString().Replace("<n>", number);
            item["LEN"] = english;
            // The paths have the item's full name, number included, and exist only for keys that
            // have a text.
            item["LI2"] = Json.Map(_translated.Where(entries.ContainsKey), key => key, key => $"DynaConf/{group}/{name}/{key}");
        }
        else if (item["LEN"]?["n"] is { } tableName && _texts[TableNames]?[tableName.ToString()] is not null)
        {
            // a table has the same name in every group
            item["LI2"] = new JsonObject { ["n"] = $"DynaConf/{TableNames}/{tableName}/n" };
        }
        return item;
    }

    static void _AddSections(JsonObject target, JsonObject source)
    {
        foreach (var (key, value) in source)
        {
            // Cloned because a JSON node can have only one parent.
            if (!_structural.Contains(key)) target[key] = value!.DeepClone();
        }
    }

    /// <summary>Writes numbers as text, as the game expects them, puts ids for names, and finds the pictures.</summary>
    void _Resolve(JsonNode node, string place)
    {
        if (node is JsonArray list)
        {
            for (var i = 0; i < list.Count; i++)
            {
                if (list[i] is JsonValue value) list[i] = _Value(value, place);
                else _Resolve(list[i]!, place);
            }
        }
        else if (node is JsonObject entries)
        {
            place = entries["name"] is JsonValue itemName ? $"{place}/{itemName}" : place;
            // Goes through a copy, since the loop removes and sets entries.
            foreach (var (key, value) in entries.ToArray())
            {
                var resolved = value is JsonValue scalar ? _Value(scalar, place) : value;
                if (value is not JsonValue) _Resolve(value!, place);
                var name = _Value(JsonValue.Create(key), place);
                // The old key has to go first: this frees a nested object or list from its parent,
                // without which it couldn't be put in again.
                if (name != key) entries.Remove(key);
                entries[name] = resolved;
            }
        }
    }

    string _Value(JsonValue value, string place)
    {
        // References to unknown names shrink to a bare "item:" or "group:" and are refused below.
        // Ids don't count as names, so no value may pass through here twice. DayValues only checks
        // the text, which stays as written because the catalogue reads its value for the day
        // later.
        var text = value.ToString();
        var resolved = text.StartsWith("item:", StringComparison.Ordinal) ? "item:" + _itemIds.GetValueOrDefault(text["item:".Length..])
            : text.StartsWith("group:", StringComparison.Ordinal) ? "group:" + _groupIds.GetValueOrDefault(text["group:".Length..])
            : _MediaPath().IsMatch(text) ? _media.Find(text)
            : DayValues.Read(text, TimeProvider.System) is null ? null
            : text;
        return resolved is null or "item:" or "group:" ? throw new InvalidDataException($"{place}: there is no {text}.") : resolved;
    }

    /// <summary>The sections and keys that are used anywhere in a group.</summary>
    static JsonObject _Structure(JsonNode group)
    {
        // Sorted, so that the result doesn't depend on the order in which items are written. Items
        // with "v" and "n" in their sections "C" together give "C": ["n", "v"].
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
                    // Leads into the items and sub-groups, whose keys count for the outermost
                    // group. A list directly in a group or item must hold objects.
                    foreach (var inner in owners) Collect(inner!);
                }
            }
        }
    }

    [GeneratedRegex(@"\d+$")]
    private static partial Regex _TrailingNumber();

    /// <summary>
    /// The whole text must fit, so a sentence that mentions "a.png" stays a text, while "a/b.png"
    /// alone must be found among the media.
    /// </summary>
    [GeneratedRegex(@"^[\w/-]+\.(png|jpg|webp|wav|asb)$")]
    private static partial Regex _MediaPath();
}
