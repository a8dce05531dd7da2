namespace Quillmoor.Foundation.Content;

/// <summary>Gives the items of a group what the group, or one around it, sets for all of them. An item's own values win.</summary>
static class CatalogueInheritance
{
    /// <param name="group">A top-level group.</param>
    /// <param name="structure">The sections that are handed down, by name.</param>
    public static void Apply(Items.GroupConf group, JsonObject structure) => _Apply(group, structure, []);

    /// <summary>The object under a key; an empty one takes the place of anything else.</summary>
    public static JsonObject Section(this JsonObject parent, string key)
    {
        if (parent[key] is JsonObject section) return section;
        section = [];
        parent[key] = section;
        return section;
    }

    /// <summary>Copies the members that the target lacks.</summary>
    public static void AddMissing(this JsonObject target, JsonObject source)
    {
        foreach (var (key, value) in source)
        {
            if (!target.ContainsKey(key)) target[key] = value?.DeepClone();
        }
    }

    static void _Apply(Items.GroupConf group, JsonObject structure, JsonObject inherited)
    {
        foreach (var (name, _) in structure)
        {
            var section = inherited.Section(name);
            if (group.data[name] is JsonObject own) _Override(section, own);
        }
        foreach (var item in group.items)
        {
            foreach (var (name, section) in inherited) _Fill(item.data.Section(name), (JsonObject)section!);
        }
        // each sub-group gets a copy, so that none sees what another one sets
        foreach (var subGroup in group.subGroups) _Apply(subGroup, structure, (JsonObject)inherited.DeepClone());
    }

    static void _Override(JsonObject section, JsonObject own)
    {
        foreach (var (key, value) in own)
        {
            if (value is JsonObject fields) Util.DeepMergeJsonTree(fields, section.Section(key));
            else section[key] = value?.DeepClone();
        }
    }

    static void _Fill(JsonObject section, JsonObject inherited)
    {
        foreach (var (key, value) in inherited)
        {
            if (value is JsonObject fields) section.Section(key).AddMissing(fields);
            else if (!section.ContainsKey(key)) section[key] = value?.DeepClone();
        }
    }
}
