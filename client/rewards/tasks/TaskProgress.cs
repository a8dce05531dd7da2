namespace Quillmoor.Rewards.Tasks;

/// <summary>Remembers which tasks have moved since the player last heard of them.</summary>
static class TaskProgress
{
    static readonly Dictionary<int, long> _known = [];
    static readonly Dictionary<int, TaskOfDay> _pending = [];

    static JsonObject? _paid;
    static double _paidUntil;

    /// <summary>What was paid when this day began, because it was finished and not collected; null if there was none.</summary>
    public static JsonObject? PaidToday => User.Now < _paidUntil ? _paid : null;

    public static void Start()
    {
        _paid = null;
        _pending.Clear();
        SharedState.Applied += _OnNews;
    }

    /// <summary>Tells of all that have moved, in one notice. Who plays at a table by then has other things to look at.</summary>
    public static void Show(double delay)
    {
        TaskOfDay[] moved = [.. _pending.Values.OrderBy(task => task.IsCompleted)];
        _pending.Clear();
        if (moved.Length == 0 || User.instance.dailyTask.IsOver) return;
        UIController.ShowSlideInPanel(new()
        {
            showDelay = delay, template = R.data.coreUtil.SlideInPanelItemDailyTask, options = new SlideInPanelItemDailyTaskOptions(moved),
            isStillTrue = () => !UIController.IsTableOpen && !User.instance.dailyTask.IsOver && LeaveOutPaid(moved) is { Count: > 0 } open && (open.Any(task => task.IsCompleted) || !UIController.HasJustTold),
        });
    }

    /// <summary>What is paid has been told with its reward.</summary>
    public static IReadOnlyList<TaskOfDay> LeaveOutPaid(IEnumerable<TaskOfDay> tasks) => [.. tasks.Where(task => User.instance.dailyTask.GetCurrentTaskCount(task.Item.itemId) >= 0)];

    /// <summary>The task as the player has it by now: it may have moved on while its notice waited, and is told once.</summary>
    public static TaskOfDay TakeLatest(TaskOfDay task) => _pending.Remove(task.Item.itemId, out var moved) ? moved : task;

    static void _OnNews(News news)
    {
        var progress = news["_ldtask"] as JsonObject;
        var isNewSet = news["dailytasks"] is JsonObject || progress?.ContainsKey("info") == true; // a new day may begin with a hand
        if (!isNewSet && progress is null) return;
        if (progress?["paid"] is JsonObject paid)
        {
            progress.Remove("paid"); // the answer to a sign-in is read twice
            (_paid, _paidUntil) = (paid["dbup"] as JsonObject, User.Now + User.instance.dailyTask.GetDailyTaskTimeRemaining());
            if (news.Path != "user/get") _TellPaid(paid);
            else UIController.OpenWhenFree(() =>
            {
                _TellPaid(paid);
                return false; // no window
            });
        }
        if (isNewSet) _pending.Clear();
        foreach (var task in TaskOfDay.Today)
        {
            var id = task.Item.itemId;
            var tellsEachStep = task.Item.data["C"].WholeNumber("dtpn", 1) == 1;
            if (task.IsCollected) _pending.Remove(id);
            else if (!isNewSet && task.Count > _known.GetValueOrDefault(id) && (task.IsCompleted || tellsEachStep)) _pending[id] = task;
            if (!isNewSet && task.IsCompleted && _known.GetValueOrDefault(id) is >= 0 and var before && before < task.Target) _Track(task);
            _known[id] = task.Count;
        }
    }

    /// <summary>What was finished and not collected when the day ended is his all the same.</summary>
    static void _TellPaid(JsonObject paid)
    {
        if (paid["dbup"] is not JsonObject reward) return;
        List<StatsCollectReward> rewards = [new("", null, reward)];
        if (paid["bonus"] is JsonObject bonus) rewards.Add(LeagueBonus.Of(bonus));
        UIController.Tell(StatsCollectReward.SumOf(Term("lobby/finished_tasks"), rewards).Line);
    }

    static void _Track(TaskOfDay task) => Analytics.TrackCustom("daily_task_completed", new() { ["daily_task_name"] = task.Item.locale.name },
        new() { ["daily_task_ml"] = task.Target, ["completed_count"] = task.Count }, includeABTests: true, includeUserdata: true);
}
