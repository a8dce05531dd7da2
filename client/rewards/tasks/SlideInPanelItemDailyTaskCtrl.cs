/*
 * Fills a notice with one row for each task it is given. TaskProgress gathers the tasks and passes
 * them in the options; _SetOptions creates a row per task and hands it over, and the row draws the
 * name, count and bar by itself.
 */
using Avalonia.Controls;

namespace Quillmoor.Rewards.Tasks;

public sealed record SlideInPanelItemDailyTaskOptions(IReadOnlyList<TaskOfDay> Tasks) : SlideInPanelItemOptions;

/// <summary>Tells how far the player has come with his tasks.</summary>
public sealed class SlideInPanelItemDailyTaskCtrl : SlideInPanelItemCtrl<SlideInPanelItemDailyTaskOptions>
{
    [Part] readonly StackPanel _notificationList = null!;

    protected override void _SetOptions(SlideInPanelItemDailyTaskOptions options)
    {
        // Played here and not in the rows, so a notice with several tasks sounds once.
        SoundController.instance.Play("message_pop");
        foreach (var task in options.Tasks.OrderBy(task => task.Target == 0 ? 0 : task.Count / task.Target))
        {
            var row = Util.CreateInstance(R.data.task.DailyTaskProgressionListItem, _notificationList);
            row.SetOptions(new DataListItemOptions { item = task });
        }
    }
}

/// <summary>A task and its progress.</summary>
public sealed class DailyTaskProgressionListItemCtrl : DataListItemCtrl<TaskOfDay>
{
    [Part] readonly TextBlock _header = null!;
    [Part] readonly TextBlock _progression = null!;
    [Part] readonly Control _done = null!;
    [Part] readonly ProgressBar _progress = null!;

    /// <summary>
    /// Tasks from TaskProgress are not yet collected when they are gathered, so the count is not
    /// negative here. At 3 of 5 the text shows and the bar stands at 3; at 5 the done mark replaces
    /// the text.
    /// </summary>
    protected override void _SetOptions(TaskOfDay task)
    {
        _header.Text = LocalizationHandler.GetLocaleDynaConf(task.Item, "n");
        _progression.Text = $"{task.Count:N0} / {task.Target:N0}";
        (_progression.IsVisible, _done.IsVisible) = (!task.IsCompleted, task.IsCompleted);
        (_progress.Maximum, _progress.Value) = (task.Target, task.Count);
    }
}
