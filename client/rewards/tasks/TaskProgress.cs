/*
 * Compares each task's count with the one remembered from earlier news and gathers what has grown.
 * Start subscribes _OnNews, which fills _pending. Show empties it into a notice, called from
 * _OnNews or through UIController.
 */
namespace Quillmoor.Rewards.Tasks;

/// <summary>Remembers which tasks have moved since the player last heard of them.</summary>
static class TaskProgress
{
    const double SecondsAfterSpin = 7;

    static readonly Dictionary<int, long> _known = [];
    static readonly Dictionary<int, TaskOfDay> _pending = [];

    static long _day;

    public static void Start()
    {
        _pending.Clear();
        SharedState.Applied.Listen(_OnNews);
    }

    /// <summary>Tells of all that have moved, in one notice.</summary>
    public static void Show(double delay)
    {
        TaskOfDay[] moved = [.. _pending.Values];
        _pending.Clear();
        if (moved.Length == 0) return;
        UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemDailyTask, new SlideInPanelItemDailyTaskOptions(moved), delay);
    }

    static void _OnNews(News news)
    {
        if (news["dailytasks"] is null && news["_ldtask"] is null) return;
        var day = User.instance.dailyTask.dayIndex;
        // A new set only records its counts as the baseline for later news; nothing in it is told
        // or tracked.
        var isNewSet = news["dailytasks"] is JsonObject || day != _day; // a new day may begin with a hand
        _day = day;
        if (isNewSet) _pending.Clear();
        foreach (var task in TaskOfDay.Today)
        {
            var id = task.Item.itemId;
            var before = _known.GetValueOrDefault(id);
            _known[id] = task.Count;
            if (task.IsCollected) _pending.Remove(id);
            if (isNewSet || task.IsCollected) continue;
            var tellsEachStep = task.Item.Settings.Long("dtpn", 1) == 1;
            // With a target of 5, a step from 3 to 4 is told only if "dtpn" is 1, its default; 4
            // to 5 is told either way. A later step replaces the earlier entry.
            if (task.Count > before && (task.IsCompleted || tellsEachStep)) _pending[id] = task;
            // Only crossing the target is tracked: 4 to 5 of 5 is, 5 to 6 isn't.
            if (task.IsCompleted && before >= 0 && before < task.Target) _Track(task);
        }
        if (news.Path == "casinogames/get_random") Show(SecondsAfterSpin);
    }

    static void _Track(TaskOfDay task) => Analytics.TrackCustom("daily_task_completed",
        new() { ["daily_task_name"] = task.Item.locale.name },
        new() { ["daily_task_ml"] = task.Target, ["completed_count"] = task.Count }, includeABTests: true, includeUserdata: true);
}
