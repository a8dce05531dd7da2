/*
 * Turns the parsed catalogue JSON into linked groups and items, with lookup tables by id, name and
 * purpose. The constructor first builds the whole group tree, then hands inherited sections down
 * to the items, links the masteries, and only then fills the tables for groups with well-known
 * names. Damaged groups, items and sections are logged and left out, so one bad entry doesn't stop
 * the rest from loading. Localized texts are a separate step, ResolveTexts.
 */
namespace Quillmoor.Foundation.Content;

/// <summary>The catalogue document with its indexes. It is built off the UI thread and never changes afterwards.</summary>
sealed class Catalogue
{
    /// <summary>
    /// Stands in for a level whose settings give no "xp", so that the level still has an entry.
    /// </summary>
    const long UnknownXP = 9_999_999;

    public Catalogue(JsonObject data)
    {
        Data = data;
        var structure = data["structure"] as JsonObject ?? [];
        // ToArray completes all trees before the first inheritance is applied; a lazy query would
        // mix the two steps.
        foreach (var group in _Objects(data["groups"]).Select(group => _AddGroup(group, null)).ToArray())
        {
            // A group that the structure doesn't mention gets an empty object, and so hands
            // nothing down. Null stands for a group that was refused.
            if (group != null) CatalogueInheritance.Apply(group, structure[group.groupName] as JsonObject ?? []);
        }

        // Takes the id table, so all items must have been added by now.
        var masteries = new CatalogueMasteries(ById);
        foreach (var name in (string[])["DAILY_TASKS", "OFFERS"])
        {
            if (GroupNames.TryGetValue(name, out var group)) masteries.Link(group, structure[name] as JsonObject ?? []);
        }
        // Last, because it reads item settings, which should already include what was inherited.
        _IndexKnownGroups();
    }

    public JsonObject Data { get; }
    public Dictionary<int, Items.GroupConf> Groups { get; } = [];
    public Dictionary<string, Items.GroupConf> GroupNames { get; } = [];
    public Dictionary<int, Items.ItemConf> ById { get; } = [];
    public Dictionary<string, Items.ItemConf> ItemNames { get; } = [];
    public Dictionary<int, Items.ItemConf> Cards { get; } = [];
    public Dictionary<long, long> LevelXP { get; } = [];
    public Dictionary<long, long> ClanLevelXP { get; } = [];
    public Dictionary<string, Items.ItemConf> ImageAssets { get; } = [];
    public Dictionary<string, string> Languages { get; } = [];
    public Dictionary<string, Items.ItemConf> LanguageItems { get; } = [];
    public Dictionary<string, Items.ItemConf> InAppItems { get; } = [];
    public Dictionary<string, Items.ItemConf> PropertyNames { get; } = [];
    public IReadOnlyList<Items.ItemConf> ClanRanks { get; private set; } = [];

    /// <summary>The items of a group and of all groups inside it.</summary>
    public IEnumerable<Items.ItemConf> Tree(string groupName) =>
        GroupNames.TryGetValue(groupName, out var group) ? _Tree(group) : [];

    /// <summary>Writes the items' texts in the language of this moment. It belongs to the UI thread, like the language.</summary>
    public void ResolveTexts()
    {
        // Replaces each locale object, so it has to run again after a change of language.
        foreach (var item in ById.Values) item.locale = new Items.LocaleInfo(item.data);
    }

    /// <summary>
    /// A group's own items come before those of its sub-groups, depth first. The sequence is lazy
    /// and walks the tree again each time it is enumerated.
    /// </summary>
    static IEnumerable<Items.ItemConf> _Tree(Items.GroupConf group) => group.items.Concat(group.subGroups.SelectMany(_Tree));

    /// <summary>
    /// Anything but an array counts as an empty list, and elements that aren't objects are passed
    /// over silently.
    /// </summary>
    static IEnumerable<JsonObject> _Objects(JsonNode? list) => (list as JsonArray ?? []).OfType<JsonObject>();

    /// <summary>
    /// An id outside the range of int counts as missing instead of being cut to a wrong one:
    /// 3000000000 gives null.
    /// </summary>
    static int? _Id(JsonObject data, string key) =>
        data.Long(key) is >= int.MinValue and <= int.MaxValue and var id ? (int)id : null;

    /// <summary>
    /// Adds a group and, recursively, all that is inside it. Returning null drops the whole branch,
    /// since its items and sub-groups are then never visited.
    /// </summary>
    Items.GroupConf? _AddGroup(JsonObject data, Items.GroupConf? parent)
    {
        if (_Id(data, "group_id") is not { } id || data.Text("group_name") is not { } name)
        {
            Util.LogError($"A catalogue group has no id or no name: {data.Text("group_name")}");
            return null;
        }
        var group = new Items.GroupConf(id, name, data, parent);
        // After a duplicate name the first group keeps the name, yet the later one is still
        // reachable by id and through its parent. For a duplicate id the later group wins.
        if (!GroupNames.TryAdd(name, group)) Util.LogError($"Duplicate Group Name: {name}");
        Groups[id] = group;
        parent?.OwnSubGroups.Add(group);
        foreach (var item in _Objects(data["items"])) _AddItem(item, group);
        foreach (var subGroup in _Objects(data["sub_groups"])) _AddGroup(subGroup, group);
        return group;
    }

    void _AddItem(JsonObject data, Items.GroupConf group)
    {
        if (_Id(data, "item_id") is not { } id || data.Text("name") is not { } name)
        {
            Util.LogError($"An item of the group {group.groupName} has no id or no name: {data.Text("name")}");
            return;
        }
        // all else are sections, and their readers trust in that
        foreach (var (key, _) in data.Where(field => field.Key is not ("item_id" or "name") && field.Value is not JsonObject).ToArray())
        {
            Util.LogError($"The item {name} has a damaged section: {key}");
            // Changes the document itself. The loop runs over an array copy, as removing during a
            // live enumeration would fail. A section that is null is removed too.
            data.Remove(key);
        }
        var item = new Items.ItemConf(id, name, data, group);
        // With duplicates the later item wins by id, but the first one by name.
        ById[id] = item;
        ItemNames.TryAdd(name, item);
        group.OwnItemNames.TryAdd(name, item);
        group.OwnItems.Add(item);
    }

    void _IndexKnownGroups()
    {
        _IndexLevels("LEVELS", LevelXP);
        _IndexLevels("CLAN_LEVELS", ClanLevelXP);
        foreach (var item in _Own("CARDS"))
        {
            // "C12" becomes card 12; names that leave no number are skipped.
            if (int.TryParse(item.name.Replace("C", ""), out var number)) Cards[number] = item;
        }
        foreach (var item in Tree("POKER_TABLES")) item.pokerTableInfo = new Items.PokerTableInfo(item.Settings);
        foreach (var item in Tree("NPCS")) item.npcInfo = new Items.NpcInfo(item.data);
        foreach (var item in Tree("LANGUAGE"))
        {
            LanguageItems[item.name] = item;
            // A language without this text is in LanguageItems but not in Languages.
            if (item.data["LEN"].Text("v") is { } text) Languages[item.name] = text;
        }
        foreach (var item in Tree("INAPP_PURCHASES"))
        {
            if (item.Settings.Text("prid") is { } product) InAppItems[product] = item;
        }
        foreach (var item in Tree("DB")) PropertyNames[item.name] = item;
        foreach (var item in Tree("IMAGE_ASSETS")) ImageAssets[item.name] = item;
        // Highest "clrv" first; a missing one counts as 0, and equal ones keep their catalogue
        // order.
        ClanRanks = [.. _Own("CLAN_RANKS").OrderByDescending(item => item.Settings.Long("clrv", 0))];
    }

    /// <summary>
    /// Maps level numbers to XP: "LEVEL_12" fills entry 12. Items named otherwise are ignored.
    /// </summary>
    void _IndexLevels(string groupName, Dictionary<long, long> levels)
    {
        const string prefix = "LEVEL_";
        foreach (var item in _Own(groupName))
        {
            if (item.name.StartsWith(prefix, StringComparison.Ordinal) && long.TryParse(item.name.AsSpan(prefix.Length), out var level))
                levels[level] = item.Settings.Long("xp", UnknownXP);
        }
    }

    /// <summary>
    /// Only the group's direct items, unlike Tree; an unknown group gives none.
    /// </summary>
    IReadOnlyList<Items.ItemConf> _Own(string groupName) => GroupNames.GetValueOrDefault(groupName)?.items ?? [];
}
