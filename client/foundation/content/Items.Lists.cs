namespace Quillmoor.Foundation.Content;

// Item sets are objects like {"item:12": "3", "group:5": "1"}; a group stands for each item of its own.
// A list is made once for each cache id and is not to be changed.
partial class Items
{
    /// <summary>The items of a set with their numbers, highest number first.</summary>
    public IReadOnlyList<(int ItemId, int Value)> GetItemsListSortByOrder(JsonObject? itemSet, int cacheId)
    {
        if (_sortedListCache.TryGetValue(cacheId, out var list)) return list;
        return _sortedListCache[cacheId] = [.. _Expand(itemSet).Select(_WithNumber).OrderByDescending(entry => entry.Value)];
    }

    /// <summary>The items of a set with their numbers.</summary>
    public IReadOnlyList<(int ItemId, int Value)> GetItemsList(JsonObject? itemSet, int cacheId)
    {
        if (_itemListCache.TryGetValue(cacheId, out var list)) return list;
        return _itemListCache[cacheId] = [.. _Expand(itemSet).Select(_WithNumber)];
    }

    /// <summary>The items of a set with their texts.</summary>
    public IReadOnlyList<(int ItemId, string Value)> GetStringItemsList(JsonObject? itemSet, int cacheId)
    {
        if (_stringItemListCache.TryGetValue(cacheId, out var list)) return list;
        return _stringItemListCache[cacheId] = [.. _Expand(itemSet)];
    }

    static (int ItemId, int Value) _WithNumber((int ItemId, string Value) entry) =>
        (entry.ItemId, (int)CatalogueFields.ToNumber(entry.Value, 0));

    IEnumerable<(int ItemId, string Value)> _Expand(JsonObject? itemSet)
    {
        foreach (var (reference, value) in itemSet ?? [])
        {
            var text = value?.ToString() ?? "";
            if (CatalogueFields.ReferredGroup(reference) is { } groupId)
            {
                foreach (var item in GetGroupById(groupId)?.items ?? []) yield return (item.itemId, text);
            }
            else if (CatalogueFields.ReferredItem(reference) is { } itemId)
            {
                yield return (itemId, text);
            }
        }
    }
}
