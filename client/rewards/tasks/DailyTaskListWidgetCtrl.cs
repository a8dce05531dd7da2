using Avalonia.Controls;

namespace Quillmoor.Rewards.Tasks;

public sealed record DailyTaskListWidgetOptions : WidgetItemOptions;

/// <summary>The tasks of the day. They move while the player plays.</summary>
public sealed class DailyTaskListWidgetCtrl : WidgetItemCtrl<DailyTaskListWidgetOptions>
{
    [Part] readonly StackPanel _list = null!;

    public static DailyTaskListWidgetCtrl? instance => Shown<DailyTaskListWidgetCtrl>();

    public static int GetDailyTaskCollectAvailableCount() => TaskOfDay.Today.Count(task => task.IsCompleted);

    public static int GetDailyTaskRemainingAvailableCount() =>
        TaskOfDay.Today.Count(task => task is { IsCompleted: false, IsCollected: false });

    /// <summary>Collects the reward of a task and shows it. The callback runs when that is over, or when there was none.</summary>
    public static void CollectDailyTask(Items.ItemConf task, Action callback) => MainSteps.Run(async _ =>
    {
        var reply = await IO.Call("dailytasks/collect", new() { ["iid"] = $"{(task.itemIdOrg == 0 ? task.itemId : task.itemIdOrg)}" });
        if (reply.json?["_dtask"]?["dbup"] is not JsonObject reward)
        {
            callback();
            return;
        }
        if (TaskOfDay.Today.All(other => other.IsCollected))
            Analytics.TrackCustom("all_daily_task_collected", null, null, includeABTests: true, includeUserdata: true);
        var title = $"{Term("common/daily_task")}\n{LocalizationHandler.GetLocaleDynaConf(task, "n")}";
        List<StatsCollectReward> rewards = [new(title, null, reward)];
        if (reply.json["_dtask"]?["bonus"] is JsonObject bonus) rewards.Add(LeagueBonus.Of(bonus));
        SoundController.instance.Play("collecct_daily_dask");
        UIController.ShowStatsCollectWindow(rewards, callback);
    });

    /// <summary>Collects all that is done, one after the other, as long as the player is in the lobby.</summary>
    /// <param name="asked">What isn't asked for again: the server may have refused it.</param>
    public static void CollectAll(HashSet<Items.ItemConf>? asked = null)
    {
        asked ??= [];
        if (UIController.GetScene(SceneKind.Lobby) is null) return;
        if (TaskOfDay.Today.FirstOrDefault(task => task.IsCompleted && !asked.Contains(task.Item)) is not { } done) return;
        asked.Add(done.Item);
        CollectDailyTask(done.Item, () => CollectAll(asked));
    }

    protected override void _SetOptions(DailyTaskListWidgetOptions options)
    {
        Follow(User.instance.DailyTaskChanged, _ => _Render());
        _Render();
    }

    /// <summary>Rows stay when a task moves on: one may just be pressed.</summary>
    void _Render()
    {
        var tasks = TaskOfDay.Sort(TaskOfDay.Today);
        var rows = _list.Children.OfType<DailyTaskListItemCtrl>().ToDictionary(row => row.Task!.Item);
        foreach (var gone in rows.Keys.Except(tasks.Select(task => task.Item)).ToArray()) rows[gone].Destroy();
        for (var place = 0; place < tasks.Count; place++)
        {
            var row = rows.GetValueOrDefault(tasks[place].Item) ?? Util.CreateInstance(R.data.task.DailyTaskListItem, _list);
            if (_list.Children.IndexOf(row) is var former && former != place) _list.Children.Move(former, place);
            if (row.Task != tasks[place]) row.SetOptions(new DataListItemOptions { item = tasks[place] });
        }
    }
}

/// <summary>A task with its reward, and a button once it is done.</summary>
public sealed class DailyTaskListItemCtrl : DataListItemCtrl<TaskOfDay>
{
    [Part] readonly Border _row = null!;
    [Part] readonly Control _text = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Gain _reward = null!;
    [Part] readonly TextBlock _progressionValue = null!;
    [Part] readonly Control _collectedIndication = null!;
    [Part] readonly Button _collectButton = null!;

    /// <summary>What the row shows.</summary>
    public TaskOfDay? Task => Item;

    protected override void OnCreated() => _collectButton.Click += (_, _) => _Collect();

    protected override void _SetOptions(TaskOfDay task)
    {
        _name.Text = LocalizationHandler.GetLocaleDynaConf(task.Item, "n");
        ToolTip.SetTip(_text, LocalizationHandler.GetLocaleDynaConf(task.Item, "d")); // who collects needs none
        _reward.Show(task.Item.Reward);
        _row.Classes.Set("collected", task.IsCollected);
        _collectedIndication.IsVisible = task.IsCollected;
        _collectButton.IsVisible = task.IsCompleted;
        _progressionValue.IsVisible = task is { IsCompleted: false, IsCollected: false };
        _progressionValue.Text = $"{task.Count:N0} / {task.Target:N0}";
    }

    void _Collect()
    {
        if (Task is not { } task) return;
        _collectButton.IsEnabled = false;
        DailyTaskListWidgetCtrl.CollectDailyTask(task.Item, () =>
        {
            if (!IsDestroyed) _collectButton.IsEnabled = true;
        });
    }
}
