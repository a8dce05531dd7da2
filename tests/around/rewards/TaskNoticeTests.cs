using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;
using Quillmoor.Guidance;
using Quillmoor.Language;
using Quillmoor.Rewards;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Scene;
using Quillmoor.Session;
using Quillmoor.Ui.Windows;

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

    [AvaloniaFact]
    public async Task A_badge_from_a_table_is_told_in_the_lobby()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 2000);
        await player.UntilAsync(() => player.IsAsked); // what comes now waits
        var user = User.instance.userId;
        player.Server.Run(() => player.Server.Players.Set(user, Part.Stats, "l", 5));
        await player.UntilAsync(() => User.instance.achievements.list.Any());
        string[] notices = [.. User.instance.achievements.list.Select(badge => Term("notifications/challenge_completed_message", ("0", LocalizationHandler.GetLocaleDynaConf(Items.instance.GetItem(int.Parse(badge))!, "n"))))]; // he may win a hand meanwhile, which brings another one
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: true);
        await player.UntilAsync(() => player.Stage.Texts.Intersect(notices).Any());
    }

    [AvaloniaFact]
    public async Task At_a_table_a_notice_lies_beside_the_panel_at_the_edge()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 2000);
        await player.PressAsync("ButtonFold"); // at his turn a panel is smaller
        UIController.ShowSlotMachineMetroWindow();
        player.Stage.Pass(1);
        UIController.Flier("An answer to a press that is long enough to need all the room there is for it");
        player.Stage.Pass(1);
        double LeftOf(Control part) => part.TranslatePoint(default, player.Stage.Window)!.Value.X;
        var notice = player.Stage.Window.GetVisualDescendants().OfType<NoticeBox>().Single(box => box.IsEffectivelyVisible);
        Assert.InRange(notice.TranslatePoint(new(notice.Bounds.Width, 0), player.Stage.Window)!.Value.X, 500, LeftOf(MetroOverlayManager.instance.GetActiveWindow()!));
    }

    [AvaloniaFact]
    public async Task What_is_collected_at_a_table_is_told_although_his_turn_comes()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 2000);
        await player.UntilAsync(() => player.IsAsked);
        var (user, task) = (User.instance.userId, TaskOfDay.Today[0]);
        player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task.Item.itemId}"] = task.Target }));
        DailyTaskListWidgetCtrl.CollectDailyTask(task.Item, () => { });
        await player.UntilAsync(() => player.Stage.Texts.Any(text => text.StartsWith(Term("notifications/level_up_message", ("0", "")), StringComparison.Ordinal) && text.Contains("K chips")));
        Assert.True(player.IsAsked);
    }

    [AvaloniaFact]
    public async Task A_task_that_moves_on_under_the_press_leaves_the_reward_beside_it_to_be_collected()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        var (user, purse) = (User.instance.userId, User.instance.stats.cash);
        var moving = Items.instance.GetGroupItem("DAILY_TASKS", "Play 20 hands")!;
        var done = TaskOfDay.Today.First(task => task.Item != moving);
        void Reach(long count) => player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{done.Item.itemId}"] = done.Target, [$"{moving.itemId}"] = count }));
        Reach(0);
        UIController.ShowDailyTaskMetroWindow();
        await player.UntilAsync(() => player.CanPress("CollectButton"));
        player.Stage.Pass(1);
        var button = player.Find<Button>("CollectButton")!;
        var window = TopLevel.GetTopLevel(button)!;
        var place = button.TranslatePoint(new Point(20, 10), window)!.Value;
        window.MouseDown(place, MouseButton.Left);
        Reach(1);
        await player.UntilAsync(() => User.instance.dailyTask.GetCurrentTaskCount(moving.itemId) == 1);
        window.MouseUp(place, MouseButton.Left);
        await player.UntilAsync(() => User.instance.stats.cash > purse);
    }

    [AvaloniaFact]
    public async Task What_is_finished_is_paid_in_the_lobby_without_a_window_and_before_the_notices_that_wait()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        foreach (var chips in new[] { 400, 500, 600, 700 }) UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(chips) });
        var (user, task, purse) = (User.instance.userId, TaskOfDay.Today[0], User.instance.stats.cash);
        player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task.Item.itemId}"] = task.Target }));
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: true);
        await player.UntilAsync(() =>
        {
            Assert.Null(player.Find<StatsCollectWindowCtrl>());
            Assert.DoesNotContain("700", player.Stage.Texts);
            return User.instance.stats.cash > purse && player.Stage.Texts.Any(_IsTold);
        });
        player.Stage.Pass(0.3);
        player.Stage.Shoot("task-paid");
    }

    [AvaloniaFact]
    public async Task A_task_that_was_finished_at_a_table_before_midnight_is_paid_and_told_after_it()
    {
        await using var player = new GamePlayer(new(2026, 6, 10, 23, 59, 0, TimeSpan.Zero));
        await player.EnterLobbyAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        var (user, task) = (User.instance.userId, TaskOfDay.Today[0]);
        player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task.Item.itemId}"] = task.Target }));
        var chips = User.instance.stats.cash;
        UIController.ShowDailyTaskMetroWindow();
        await player.UntilAsync(() => User.instance.stats.cash > chips);
        await player.UntilAsync(() => player.Stage.Texts.Any(_IsTold));
        var paid = Term("lobby/tasks_paid", ("0", "")).Trim();
        await player.UntilAsync(() => player.Stage.Texts.Any(text => text.StartsWith(paid))); // who looked away reads it in the list
        await player.UntilAsync(() => !player.Stage.Texts.Any(_IsTold));
        player.Stage.Shoot("tasks-paid");
    }

    [AvaloniaFact]
    public async Task After_midnight_nobody_is_told_how_far_he_had_come_the_day_before()
    {
        await using var player = new GamePlayer(new(2026, 6, 10, 23, 59, 0, TimeSpan.Zero));
        await player.EnterLobbyAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        var (user, task) = (User.instance.userId, Items.instance.GetGroupItem("DAILY_TASKS", "Play 20 hands")!.itemId);
        player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task}"] = 1 }));
        await player.UntilAsync(() => User.instance.dailyTask.GetCurrentTaskCount(task) == 1);
        await player.UntilAsync(() => User.instance.dailyTask.IsOver);
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: true);
        await player.UntilAsync(() => !UIController.IsTableOpen);
        for (var i = 0; i < 50; i++)
        {
            player.Stage.Pass(0.2);
            Assert.Null(player.Find<DailyTaskProgressionListItemCtrl>());
        }
    }

    [AvaloniaFact]
    public async Task A_task_that_moves_on_while_its_notice_waits_is_told_as_it_is()
    {
        await using var player = await GamePlayer.ComeAsync();
        var (user, task) = (User.instance.userId, Items.instance.GetGroupItem("DAILY_TASKS", "Play 20 hands")!.itemId);
        async Task PlayAsync(long hands)
        {
            player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task}"] = hands }));
            await player.UntilAsync(() => User.instance.dailyTask.GetCurrentTaskCount(task) == hands);
        }
        await PlayAsync(13);
        UIController.ShowDailyTaskProgression(delay: 30);
        await PlayAsync(14);
        await player.UntilAsync(() => player.Find<DailyTaskProgressionListItemCtrl>() is not null);
        Assert.Contains("14 / 20", player.Stage.Texts);
    }

    [AvaloniaFact]
    public async Task A_task_that_is_paid_while_its_notice_waits_is_not_told_again()
    {
        await using var player = await GamePlayer.ComeAsync();
        var (user, task) = (User.instance.userId, TaskOfDay.Today[0]);
        player.Server.Run(() => player.Server.Players.Set(user, Part.Tasks, "stats", new JsonObject { [$"{task.Item.itemId}"] = task.Target }));
        await player.UntilAsync(() => User.instance.dailyTask.GetCurrentTaskCount(task.Item.itemId) == task.Target);
        UIController.ShowDailyTaskProgression(delay: 10);
        DailyTaskListWidgetCtrl.CollectAll([]);
        await player.UntilAsync(() => player.Stage.Texts.Any(_IsTold));
        for (var i = 0; i < 100; i++)
        {
            player.Stage.Pass(0.2);
            Assert.Null(player.Find<DailyTaskProgressionListItemCtrl>());
        }
    }

    static bool _IsTold(string text) => text.StartsWith($"{Term("lobby/finished_tasks")}: ", StringComparison.Ordinal);
}
