using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Styling;
using Avalonia.VisualTree;
using Quillmoor.Guidance.Notices;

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
    public void Notices_and_rewards_follow_each_other()
    {
        foreach (var chips in new[] { 500, 700 }) UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(chips) });
        _Pass(0.1);
        UIController.ShowStatsCollectWindow(new StatsCollectReward("A prize", null, []));
        foreach (var (shown, others) in new[] { ("500", new[] { "700", "A prize" }), ("700", ["500", "A prize"]), ("A prize", ["500", "700"]) })
        {
            _Pass(2);
            Assert.Contains(shown, _stage.Texts);
            Assert.Empty(_stage.Texts.Intersect(others));
            _Pass(2.5);
        }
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

    void _Pass(double seconds)
    {
        for (var passed = 0.0; passed < seconds; passed += 0.1) _stage.Pass(0.1);
        _stage.Window.UpdateLayout();
    }

    Rect _Place<T>() where T : Control => _Place(_stage.Window.GetVisualDescendants().OfType<T>().Single().GetVisualDescendants().OfType<NoticeBox>().First());

    Rect _Place(Control part) => new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(_stage.Window)!.Value);
}
