/*
 * Draws a count and a countdown from two sources: task changes redraw the count, and the game's
 * ticks redraw the countdown. _SetOptions also draws both once, so nothing waits for the first
 * event. When no time is left, a tick starts the request for tasks.
 */
using Avalonia.Controls;

namespace Quillmoor.Rewards.Tasks;

public sealed record DailyTaskHeaderPanelOptions : WidgetItemOptions;

/// <summary>How many tasks are done, and when new ones come. It fetches them when the day ends.</summary>
public sealed class DailyTaskHeaderPanel : WidgetItemCtrl<DailyTaskHeaderPanelOptions>
{
    const double SecondsToAskAgain = 10;

    [Part] readonly TextBlock _done = null!;
    [Part] readonly Control _time = null!;
    [Part] readonly TextBlock _timerValue = null!;
    [Part] readonly ProgressBar _progress = null!;

    /// <summary>
    /// True from the start of a request until it may be repeated, so the ticks in between don't
    /// start a second one.
    /// </summary>
    bool _getTasksCalled;

    protected override void _SetOptions(DailyTaskHeaderPanelOptions options)
    {
        Follow(User.instance.DailyTaskChanged, _ => _ShowDone());
        ToolTip.SetTip(_time, LocalizationHandler.GetLanguage("DAILY_TASKS_SUBTITLE"));
        Follow(Main.instance?.Second, _Tick);
        _Tick();
        _ShowDone();
    }

    void _ShowDone()
    {
        var tasks = TaskOfDay.Today;
        // A collected task has a negative count and so isn't IsCompleted; both must be asked.
        // Counts of -1, 5 and 2 with targets of 5 give 2 of 3.
        var done = tasks.Count(task => task.IsCollected || task.IsCompleted);
        _done.Text = Term("lobby/tasks_done", ("count", done), ("total", tasks.Count));
        (_progress.Maximum, _progress.Value) = (Math.Max(1, tasks.Count), done);
    }

    void _Tick()
    {
        var left = User.instance.dailyTask.GetDailyTaskTimeRemaining();
        _timerValue.Text = Util.FormatTimeRemaining(Math.Max(0, left));
        if (left > 0 || _getTasksCalled) return;
        _getTasksCalled = true;
        Run(_FetchTasks);
    }

    async Task _FetchTasks()
    {
        var reply = await this.Call("dailytasks/get_tasks", new() { ["uid"] = User.instance.userId });
        // Without tasks in the reply the flag stays set for 10 more seconds; otherwise the next
        // tick, about a second later, would ask again.
        if (reply.json?["dailytasks"] is null) await Wait(SecondsToAskAgain);
        _getTasksCalled = false;
    }
}
