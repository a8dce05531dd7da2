namespace Quillmoor.Rewards.Tasks;

/// <summary>A task of the day, and how far the player is with it.</summary>
public sealed record TaskOfDay(Items.ItemConf Item, long Count, long Target, int Order)
{
    public bool IsCollected => Count < 0;

    /// <summary>Its reward waits.</summary>
    public bool IsCompleted => Count >= Target;

    /// <summary>The player's tasks in the server's order.</summary>
    public static IReadOnlyList<TaskOfDay> Today
    {
        get
        {
            var list = Items.instance.GetGroupItem("DAILY_TASKS_LIST", "DAILY_TASKS_LIST");
            var places = list is null ? [] : Items.instance
                .GetItemsListSortByOrder(list.Settings["dtl"] as JsonObject, list.itemId)
                .DistinctBy(place => place.ItemId) // a group may name what has a place of its own
                .ToDictionary(place => place.ItemId, place => place.Value);
            return [.. from entry in User.instance.dailyTask.list
                       let item = Items.instance.GetItem(entry.Key)
                       where item is not null
                       select new TaskOfDay(item, entry.Value, TargetOf(item), places.GetValueOrDefault(item.itemId, -1))];
        }
    }

    public static long TargetOf(Items.ItemConf item) => Math.Max(1, item.Settings.Long("dtac", 1));

    /// <summary>What can be collected comes first, what was collected last.</summary>
    public static IReadOnlyList<TaskOfDay> Sort(IEnumerable<TaskOfDay> tasks)
    {
        TaskOfDay[] sorted = [.. tasks.OrderByDescending(task => task.Order)];
        return
        [
            .. sorted.Where(task => task.IsCompleted).Reverse(),
            .. sorted.Where(task => task is { IsCompleted: false, IsCollected: false }),
            .. sorted.Where(task => task.IsCollected),
        ];
    }
}
