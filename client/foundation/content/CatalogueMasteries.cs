namespace Quillmoor.Foundation.Content;

/// <summary>
/// Links the levels of offers and daily tasks. All levels answer to the id of the first;
/// a later one takes over what an earlier one has set and it hasn't.
/// </summary>
sealed class CatalogueMasteries(IReadOnlyDictionary<int, Items.ItemConf> items)
{
    // what an earlier level has in this section is never mixed into that of a later one
    const string UnmixedSection = "SP";

    /// <param name="group">A group; those inside it follow.</param>
    /// <param name="structure">The names of the fields that are handed on, by section.</param>
    public void Link(Items.GroupConf group, JsonObject structure)
    {
        foreach (var item in group.items) _LinkNext(item);
        foreach (var first in group.items.Where(item => item.prevMastery == null)) _HandOn(first, structure);
        foreach (var subGroup in group.subGroups) Link(subGroup, structure);
    }

    void _LinkNext(Items.ItemConf item)
    {
        if (item.Settings.Text("nim") is not { Length: > 0 } reference) return;
        if (CatalogueFields.ReferredItem(reference) is not { } id || !items.TryGetValue(id, out var next))
        {
            Util.LogError($"The item {item.name} goes on with an unknown one: {reference}");
            return;
        }
        for (var later = next; later != null; later = later.nextMastery)
        {
            if (later != item) continue;
            Util.LogError($"The item {item.name} leads back to itself");
            return;
        }
        item.nextMastery = next;
        next.prevMastery = item;
    }

    static void _HandOn(Items.ItemConf first, JsonObject structure)
    {
        var levels = new List<Items.ItemConf>();
        var settings = new JsonObject();
        var rootId = first.itemId;
        for (var level = first; level != null; level = level.nextMastery)
        {
            level.masteryLevel = levels.Count;
            level.masteries = levels;
            levels.Add(level);
            level.itemIdOrg = level.itemId;
            level.itemId = rootId;
            foreach (var (name, fields) in structure)
                _HandOn(level.data.Section(name), settings.Section(name), fields as JsonArray ?? [], isMixed: name != UnmixedSection);
        }
    }

    static void _HandOn(JsonObject level, JsonObject earlier, JsonArray fields, bool isMixed)
    {
        foreach (var name in fields.Select(field => field?.ToString()).OfType<string>())
        {
            if (level.TryGetPropertyValue(name, out var value))
            {
                if (value is JsonObject own)
                {
                    var all = earlier.Section(name);
                    if (isMixed) Util.DeepMergeJsonTree(own, all);
                    own.AddMissing(all);
                }
                else
                {
                    earlier[name] = value?.DeepClone();
                }
            }
            else if (earlier.TryGetPropertyValue(name, out var known))
            {
                level[name] = known?.DeepClone();
            }
        }
    }
}
