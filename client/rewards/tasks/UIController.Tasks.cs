using Quillmoor.Rewards.Tasks;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Tells which tasks have moved since the last time.</summary>
    public static void ShowDailyTaskProgression(double delay) => TaskProgress.Show(delay);

    /// <summary>The tasks of the day, in a side panel.</summary>
    public static void ShowDailyTaskMetroWindow(double delay = 0) => Util.LazyExec("DailyTaskMetroWindow", delay, () =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, new MetroWindowOptions
        {
            windowId = "DailyTask",
            title = Term("lobby/daily_tasks"),
            widgetsStatic = [new(R.data.task.DailyTaskHeaderPanel, new DailyTaskHeaderPanelOptions())],
            widgets = [new(R.data.task.DailyTaskListWidget, new DailyTaskListWidgetOptions())],
        }));
}
