using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Shell;

namespace Quillmoor.Tests;

public sealed class TaskNoticeTests
{
    [AvaloniaFact]
    public async Task A_press_on_the_notice_of_a_task_leads_to_the_tasks()
    {
        await using var player = await GamePlayer.ComeAsync();
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemDailyTask, options = new SlideInPanelItemDailyTaskOptions([TaskOfDay.Today[0]]) });
        Control? row = null;
        await player.UntilAsync(() => (row = player.Find<StackPanel>("NotificationList")) is { IsEffectivelyVisible: true, Bounds.Width: > 0 });
        var window = TopLevel.GetTopLevel(row)!;
        await player.UntilAsync(() =>
        {
            // it is still sliding in at first
            if (row!.TranslatePoint(new Point(20, 10), window) is { } place && window.Bounds.Contains(place))
            {
                window.MouseDown(place, MouseButton.Left);
                window.MouseUp(place, MouseButton.Left);
            }
            return DailyTaskListWidgetCtrl.instance is not null;
        });
    }
}
