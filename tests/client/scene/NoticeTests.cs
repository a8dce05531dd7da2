using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Styling;
using Avalonia.VisualTree;
using Quillmoor.Guidance;
using Quillmoor.Net;
using Quillmoor.Scene;
using Quillmoor.Ui;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public sealed class NoticeTests : IDisposable
{
    readonly Stage _stage = new(() => new Window { Width = 1100, Height = 640, Content = new WindowLayers() });

    public NoticeTests() => UIController.Init();

    public void Dispose()
    {
        Tour.IsOn = false;
        UIController.Init();
        _stage.Dispose();
    }

    [AvaloniaFact]
    public void What_nobody_has_asked_for_waits_until_the_next_screen_is_seen()
    {
        UIController.ShowTransitionWindow();
        bool? isHidden = null, isNoticeHidden = null;
        UIController.Tell(() =>
        {
            isNoticeHidden = TransitionWindowCtrl.IsDown;
            return null;
        });
        UIController.OpenWhenFree(() =>
        {
            isHidden = TransitionWindowCtrl.IsDown;
            return false;
        });
        _Pass(5);
        Assert.Equal((false, false), (isHidden, isNoticeHidden));
    }

    [AvaloniaFact]
    public void What_nobody_has_asked_for_comes_when_the_window_before_it_has_gone_from_sight()
    {
        for (var moment = 0.0; moment < 0.25; moment += 0.05)
        {
            WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ClosableWindow, new ClosableWindowOptions { title = "Before" });
            _Pass(1);
            bool? isSeen = null;
            UIController.OpenWhenFree(() =>
            {
                isSeen = _stage.Texts.Contains("Before");
                return false;
            });
            _stage.Pass(moment);
            _stage.Window.GetVisualDescendants().OfType<ClosableWindowCtrl>().Single(window => window.GetOptions() is { title: "Before" }).Close();
            while (isSeen is null) _stage.Pass(0.05);
            Assert.False(isSeen);
            _Pass(1);
        }
    }

    [AvaloniaFact]
    public void No_message_takes_the_place_of_another()
    {
        UIController.Flier("One");
        UIController.Flier("Two");
        UIController.Flier("Two");
        _Pass(0.5);
        Assert.Equal(["One"], _stage.Texts);
        _Pass(2); // it makes room a little sooner
        Assert.Equal(["Two"], _stage.Texts);
        _Pass(3.3);
        Assert.Equal(["Two"], _stage.Texts);
        _Pass(1);
        Assert.Empty(_stage.Texts);
    }

    [AvaloniaFact]
    public void A_long_message_after_a_short_one_is_seen_whole_and_in_the_middle()
    {
        foreach (var message in new[] { "Copied", "This private table is closed." })
        {
            UIController.Flier(message);
            _Pass(1);
            var box = _stage.Window.GetVisualDescendants().OfType<NoticeBox>().Single(box => box.IsEffectivelyVisible);
            Assert.Equal(box.DesiredSize.Deflate(box.Margin).Width, box.Bounds.Width, 1.0);
            Assert.InRange(box.Bounds.Center.X, 549, 551);
            _Pass(3);
        }
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_notice_keeps_a_reward_away(bool isInWindow)
    {
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        for (var i = 0; i < 50 && !_stage.Texts.Contains("500"); i++) _Pass(0.1);
        if (isInWindow) WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ClosableWindow, new ClosableWindowOptions { title = "A machine" });
        _Pass(1);
        UIController.ShowStatsCollectWindow(new StatsCollectReward("A prize", null, []));
        _Pass(0.5);
        Assert.Equal((true, false), (_stage.Texts.Contains("A prize"), _stage.Texts.Contains("500")));
        Assert.True(EffectsOverlayManager.instance.TryAnswerBackKey());
        WindowOverlayManager.instance.CloseAllActiveWindows();
        _Pass(1);
        Assert.Contains("500", _stage.Texts);
    }

    [AvaloniaFact]
    public void A_reward_comes_over_an_invitation_and_the_next_notice_after_it()
    {
        UIController.ShowNotice(NotificationOverlayManager.instance, R.data.coreWindows.ClosableWindow, new() { title = "An invitation", hasMask = false });
        _Pass(1);
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        UIController.ShowStatsCollectWindow(new StatsCollectReward("A prize", null, []));
        _Pass(0.5);
        Assert.Contains("A prize", _stage.Texts);
        EffectsOverlayManager.instance.TryAnswerBackKey();
        _Pass(2);
        Assert.DoesNotContain("500", _stage.Texts);
        NotificationOverlayManager.instance.CloseAllActiveWindows();
        _Pass(1);
        Assert.Contains("500", _stage.Texts);
    }

    [AvaloniaFact]
    public void Who_has_no_chips_left_is_helped_at_once_also_while_an_invitation_is_there()
    {
        var (table, isHelped) = (new TableStub { IsBusy = true }, false);
        OpenTable.instance = table;
        UIController.OpenWhenFree(() => isHelped = true, isFirst: true);
        UIController.ShowNotice(NotificationOverlayManager.instance, R.data.coreWindows.ClosableWindow, new() { title = "An invitation", hasMask = false });
        _Pass(1);
        Assert.Equal((true, false), (_stage.Texts.Contains("An invitation"), isHelped));
        table.IsBusy = false;
        _Pass(0.5);
        Assert.True(isHelped);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_nobody_has_asked_for_waits(bool isShownAround)
    {
        var table = new TableStub { HasToMove = !isShownAround };
        (Tour.IsOn, OpenTable.instance) = (isShownAround, table);
        var opened = 0;
        UIController.Tell("News");
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        _Pass(0.1);
        UIController.OpenWhenFree(() => ++opened > 0);
        UIController.Flier("An answer");
        _Pass(2);
        Assert.Equal(["An answer"], _stage.Texts);

        (Tour.IsOn, table.HasToMove) = (false, false);
        _Pass(2.7);
        Assert.Equal(["News"], _stage.Texts);
        _Pass(4);
        Assert.Contains("500", _stage.Texts);
        Assert.Equal(0, opened);
        _Pass(5);
        Assert.Equal((0, 1), (_stage.Texts.Count(), opened));
    }

    [AvaloniaFact]
    public void A_press_on_a_notice_sends_it_away()
    {
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        _Pass(1);
        Assert.Contains("500", _stage.Texts);
        var place = _Place<SlideInPanelCtrl>().Center;
        _stage.Window.MouseDown(place, MouseButton.Left);
        _stage.Window.MouseUp(place, MouseButton.Left);
        _Pass(0.5);
        Assert.DoesNotContain("500", _stage.Texts);
    }

    [AvaloniaFact]
    public void One_place_shows_one_at_a_time_and_lies_over_nothing_that_a_window_has()
    {
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        _Pass(1);
        var first = _Place<SlideInPanelCtrl>();
        UIController.Flier("An answer");
        _Pass(1);
        Assert.Equal(["An answer"], _stage.Texts);
        Assert.Equal((first.Y, first.Center.X), (_Place<FlierCtrl>().Y, _Place<FlierCtrl>().Center.X), (one, other) => one.Item1 == other.Item1 && Math.Abs(one.Item2 - other.Item2) < 1);
        _Pass(4);
        Assert.Contains("500", _stage.Texts);
        _Pass(5);

        WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ClosableWindow, new ClosableWindowOptions { title = "A title", initCallback = window => (window.Width, window.Height) = (1000, 592) });
        UIController.Flier("What it answers to a press in the window is a little longer than others");
        _Pass(1);
        var message = _Place<FlierCtrl>();
        Assert.Equal(first.Y, message.Y);
        foreach (var part in _stage.Window.GetVisualDescendants().OfType<Control>().Where(part => part.IsEffectivelyVisible && (part is Button || part is TextBlock { Text: "A title" })))
        {
            Assert.False(_Place(part).Intersects(message), $"The message lies over {part.Name}");
        }
    }

    [AvaloniaFact]
    public void A_message_ends_beside_a_wide_panel_and_its_title()
    {
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Large, new MetroWindowOptions { title = "A title" });
        UIController.Flier("What it answers to a press in the panel");
        _Pass(1);
        Assert.True(_Place<FlierCtrl>().Right < _Place(MetroOverlayManager.instance.GetActiveWindow()!).Left);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_no_longer_true_when_its_turn_comes_is_left_out(bool isStillTrue)
    {
        var isTrue = true;
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(700), isStillTrue = () => isTrue });
        _Pass(1);
        Assert.Contains("500", _stage.Texts);
        isTrue = isStillTrue;
        _Pass(5);
        Assert.Equal(isStillTrue, _stage.Texts.Contains("700"));
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_for_the_lobby_does_not_go_along_to_a_table(bool isForTables)
    {
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) { hideInterval = 20 }, showWhileInPokerRoom = isForTables });
        _Pass(1);
        UIController.OpenScene(SceneKind.Table, R.data.poker.PokerLobbyDummy, new ClosableWindowOptions { soundEffect = false });
        _Pass(2);
        Assert.Equal(isForTables, _stage.Texts.Contains("500"));
    }

    [AvaloniaTheory]
    [InlineData(10, true)]
    [InlineData(20, false)]
    public void What_the_player_has_done_himself_is_told_soon_or_not_at_all(double secondsToMove, bool isTold)
    {
        var table = new TableStub { HasToMove = true };
        OpenTable.instance = table;
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500), isStillTrue = UIController.IsNews() });
        _Pass(secondsToMove);
        table.HasToMove = false;
        _Pass(1);
        Assert.Equal(isTold, _stage.Texts.Contains("500"));
    }

    void _Pass(double seconds)
    {
        for (var passed = 0.0; passed < seconds; passed += 0.1) _stage.Pass(0.1);
        _stage.Window.UpdateLayout();
    }

    Rect _Place<T>() where T : Control => _Place(_stage.Window.GetVisualDescendants().OfType<T>().Single().GetVisualDescendants().OfType<NoticeBox>().First());

    Rect _Place(Control part) => new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(_stage.Window)!.Value);

    sealed class TableStub : IOpenTable
    {
        public bool HasToMove { get; set; }
        public bool IsBusy { get; set; }
        public string? RoomId => "12:3";
        public string? ReplayId => null;
        public bool IsReplay => false;
        public bool IsLoaded => true;
        public bool IsSeated => true;
        public bool IsSyncing => false;
        public int HandsPlayed => 0;
        public Dictionary<string, string?>? LastMove => null;

        public void LeaveToLobby() { }
    }
}
