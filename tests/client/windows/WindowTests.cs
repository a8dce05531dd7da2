using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Quillmoor.Net;
using Quillmoor.Scene;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class WindowTests
{
    static readonly ViewTemplate<ClosableWindowCtrl> _template = R.data.coreWindows.ClosableWindow;
    static readonly ClosableWindowOptions _still = new() { animate = false, noQueue = true };

    [AvaloniaFact]
    public void The_next_window_opens_a_moment_after_the_last_is_closed_even_in_a_pause()
    {
        using var stage = new Stage();
        GameClock.Main.TimeScale = 0;
        var layer = _AddLayers(stage);
        var closings = 0;

        layer.ShowWindow(_template, new() { title = "First" });
        layer.ShowWindow(_template, new() { title = "Second" });
        var first = _Top(layer)!;
        first.OnClose += _ => closings++;
        stage.Pass(0.32);
        Assert.Equal(ReadyState.SHOW_COMPLETE, first.readyState);

        first.Close();
        first.Close();
        stage.Pass(0.18);
        Assert.Equal((ReadyState.HIDE_COMPLETE, 1), (first.readyState, closings));

        stage.Pass(0.09);
        Assert.Null(_Top(layer));
        stage.Pass(0.01);
        Assert.Equal("Second", layer.GetActiveWindowName());
    }

    [AvaloniaFact]
    public void A_window_outside_the_queue_comes_and_goes_without_moving_it()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        List<string> events = [];
        layer.OnWindowEvent += (name, window) => events.Add($"{name} {window.GetOptions()!.title}");

        layer.ShowWindow(_template, _still with { noQueue = false, title = "Queued" });
        layer.ShowWindow(_template, _still with { noQueue = false, title = "Waiting" });
        layer.ShowWindow(_template, _still with { title = "At once" });
        _Top(layer)!.Close();
        stage.Pass(0.2);

        Assert.Equal(["ShowWindow Queued", "ShowWindow At once", "CloseWindow At once"], events);
        Assert.Equal(("Queued", 2), (layer.GetActiveWindowName(), layer.GetWindowCount()));
    }

    [AvaloniaFact]
    public void After_the_queue_was_emptied_the_next_window_is_shown_once()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        layer.ShowWindow(_template, _still with { noQueue = false, title = "Old" });
        var old = _Top(layer)!;
        layer.ClearWindowsQueue();
        layer.ShowWindow(_template, _still with { noQueue = false, title = "New" });

        old.Close();
        stage.Pass(0.1);

        Assert.Equal(("New", 1), (layer.GetActiveWindowName(), layer.GetWindowCount()));
        Assert.Single(layer.Overlay.Children.OfType<ClosableWindowCtrl>());
    }

    [AvaloniaFact]
    public void A_window_that_is_open_or_waits_does_not_come_a_second_time()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var market = _still with { noQueue = false, windowId = "Market" };
        ClosableWindowOptions[] all = [market, market with { widgets = [] }, market with { title = "Sale" }, market with { title = "Sale" }, _still with { noQueue = false }, _still with { noQueue = false }];

        foreach (var options in all) layer.ShowWindow(_template, options);

        Assert.Equal(4, layer.GetWindowCount()); // what has no name may be meant twice, as equal rewards are
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_window_that_closes_or_has_just_closed_comes_again_for_who_wants_it(bool isAnimated)
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var market = _still with { noQueue = false, windowId = "Market", animate = isAnimated };
        layer.ShowWindow(_template, market);
        stage.Pass(1);
        _Top(layer)!.Close();

        layer.ShowWindow(_template, market);
        for (var time = 0.0; time < 2; time += 0.2) stage.Pass(0.2);

        Assert.Equal(("Market", 1), (layer.GetActiveWindowName(), layer.GetWindowCount()));
    }

    [AvaloniaFact]
    public void Who_waits_for_the_end_of_a_window_is_called_once()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var calls = 0;
        layer.ShowWindow(_template, _still with { onGone = () => calls++ });
        _Top(layer)!.Close();
        stage.Pass(1);
        Assert.Equal((1, 0), (calls, layer.Overlay.Children.OfType<ClosableWindowCtrl>().Count()));
    }

    [AvaloniaFact]
    public void A_window_that_fails_is_reported_and_the_next_one_opens()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        List<Exception> reported = [];
        void Report(object? sender, DispatcherUnhandledExceptionEventArgs e)
        {
            reported.Add(e.Exception);
            e.Handled = true;
        }
        Dispatcher.UIThread.UnhandledException += Report;

        layer.ShowWindow(null, new());
        layer.ShowWindow(new ViewTemplate<ClosableWindowCtrl>("Missing"), new());
        layer.ShowWindow(_template, new() { initCallback = _ => throw new InvalidOperationException() });
        layer.ShowWindow(_template, new() { title = "Destroyed" });
        layer.ShowWindow(_template, new() { title = "Last" });
        for (var i = 0; i < 3; i++) stage.Pass(0.1);
        Dispatcher.UIThread.RunJobs();
        Dispatcher.UIThread.UnhandledException -= Report;

        Assert.Equal([typeof(KeyNotFoundException), typeof(InvalidOperationException)], reported.Select(e => e.GetType()));
        _Top(layer)!.Destroy();
        stage.Pass(0.1);
        Assert.Equal("Last", layer.GetActiveWindowName());
    }

    [AvaloniaFact]
    public void A_kept_window_is_used_again_with_its_widgets()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        static ClosableWindowOptionsWidget Text(string text) => new(R.data.coreWindows.WidgetItem_Resizable, new WidgetItemOptions_Resizable { text = text, itemId = text });
        var options = new ClosableWindowOptions { singleton = "kept", widgets = [Text("a"), Text("b")] };

        layer.ShowWindow(_template, options);
        var window = layer.GetSingletonWindowInstance("kept")!;
        for (var i = 0; i < 4; i++) stage.Pass(0.1);
        window.Close();
        stage.Pass(0.2);
        Assert.False(window.IsVisible);
        stage.Pass(0.1);
        layer.ShowWindow(_template, options with { widgets = [Text("c"), Text("d"), Text("e")] });
        for (var i = 0; i < 6; i++) stage.Pass(0.1);

        Assert.Same(window, _Top(layer));
        Assert.Equal(["c", "d"], window.GetInstances().Select(widget => widget.GetItemId()));
        Assert.NotNull(window.Down<WidgetItemCtrl_Resizable>("d"));
        Assert.Equal(ReadyState.SHOW_COMPLETE, window.readyState);

        layer.DestroySingleton("kept");
        Assert.Null(layer.GetSingletonWindowInstance("kept"));
    }

    [AvaloniaFact]
    public void The_mask_lies_beneath_the_topmost_window_that_wants_it()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var mask = layer.Overlay.Children.OfType<WindowMaskCtrl>().Single();
        layer.ShowWindow(_template, _still with { title = "Below", closeOnMaskClick = true });
        layer.ShowWindow(_template, _still with { title = "No mask", hasMask = false });
        layer.ShowWindow(_template, _still with { title = "Above" });
        string? Masked() => (layer.Overlay.Children[layer.Overlay.Children.IndexOf(mask) + 1] as ClosableWindowCtrl)?.GetOptions()?.title;

        Assert.Equal("Above", Masked());
        mask.OnClickMask();
        Assert.Equal("Above", layer.GetActiveWindowName());
        _Top(layer)!.Close();
        Assert.Equal("Below", Masked());
        mask.OnClickMask();
        stage.Pass(0.3);
        Assert.False(mask.IsVisible);
        Assert.Equal("No mask", layer.GetActiveWindowName());
    }

    [AvaloniaFact]
    public void The_back_key_asks_one_after_the_other()
    {
        using var stage = new Stage();
        var pressed = 0;
        _AddLayers(stage);
        BackKey.Answer(BackStep.TableControls, () => false);
        BackKey.Answer(BackStep.Exit, () => ++pressed > 0);
        var panel = new MetroWindowOptions { title = "Panel", animate = false };
        SceneOverlayManager.instance.ShowWindow(_template, _still with { closableOnExitButton = true });
        WindowOverlayBackManager.instance.ShowWindow(_template, _still with { closableOnExitButton = true });
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, panel);
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, panel with { title = "Next" });
        WindowOverlayManager.instance.ShowWindow(_template, _still);
        WindowOverlayManager.instance.ShowWindow(_template, _still with { closableOnExitButton = true });
        int Open() => stage.Root.Children.OfType<WindowLayers>().Single().Children.OfType<BaseWindowManager>().Sum(layer => layer.Overlay.Children.OfType<ClosableWindowCtrl>().Count());
        stage.Pass(0);

        List<int> left = [Open()];
        for (var i = 0; i < 6; i++)
        {
            stage.Window.KeyPress(Key.Escape, RawInputModifiers.None, PhysicalKey.Escape, null);
            stage.Window.KeyRelease(Key.Escape, RawInputModifiers.None, PhysicalKey.Escape, null);
            stage.Pass(0);
            left.Add(Open());
        }

        // a pop-up; back to the first panel; that panel; the large window; the screen of the scene; out of the game
        Assert.Equal([5, 4, 4, 3, 2, 1, 1], left);
        Assert.Equal(1, pressed);
    }

    [AvaloniaFact]
    public void The_scene_is_not_drawn_while_a_window_covers_it()
    {
        using var stage = new Stage();
        _AddLayers(stage);
        var scene = SceneOverlayManager.instance.Scene = new Panel();
        var layer = WindowOverlayBackManager.instance;
        layer.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, new() { noQueue = true });
        Assert.True(scene.IsVisible);
        stage.Pass(0.4);
        Assert.False(scene.IsVisible || SceneOverlayManager.instance.Overlay.IsVisible);

        layer.CloseAllActiveWindows();
        Assert.True(scene.IsVisible && SceneOverlayManager.instance.Overlay.IsVisible);
    }

    [AvaloniaFact]
    public void What_is_out_of_sight_at_his_turn_hides_nothing_and_no_key_closes_it()
    {
        using var stage = new Stage();
        _AddLayers(stage);
        var (layers, layer) = (stage.Root.Children.OfType<WindowLayers>().Single(), WindowOverlayBackManager.instance);
        var mask = layer.Overlay.Children.OfType<WindowMaskCtrl>().Single();
        var scene = SceneOverlayManager.instance.Scene = new Panel();
        layer.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, _still with { closableOnExitButton = true });
        var window = _Top(layer)!;
        stage.Pass(0.4);
        stage.Pass(2);
        Assert.Equal((false, true), (scene.IsVisible, window.IsKeyboardFocusWithin));

        layers.MakeRoom(() => { });
        Assert.False(window.IsKeyboardFocusWithin);
        stage.Pass(0.4);
        Assert.Equal((true, false, false), (scene.IsVisible, window.IsVisible, mask.IsVisible));
        Assert.False(layer.IsActiveWindowExitCancellable());
        layer.CloseActiveWindow();

        // a question that has come meanwhile stays on top, with the mask beneath it
        layer.ShowWindow(_template, _still);
        var question = _Top(layer)!;
        layers.LetBack();
        stage.Pass(1.1);
        Assert.Equal((false, true), (scene.IsVisible, window.IsVisible));
        Assert.Same(question, layer.Overlay.Children[layer.Overlay.Children.IndexOf(mask) + 1]);
        question.Close();
        Assert.Same(window, layer.Overlay.Children[layer.Overlay.Children.IndexOf(mask) + 1]);

        layers.MakeRoom(() => { });
        layers.GiveUpAside();
        stage.Pass(0.4);
        Assert.Equal((true, true, false), (scene.IsVisible, window.IsDestroyed, mask.IsVisible));
    }

    [AvaloniaFact]
    public void What_makes_way_takes_its_question_along_and_brings_it_back()
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var layers = stage.Root.Children.OfType<WindowLayers>().Single();
        layer.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, _still with { closableOnExitButton = true });
        stage.Pass(2);
        var answer = _Top(layer)!.Confirm("Sure?", "", "Yes");
        stage.Pass(0.4);
        layers.MakeRoom(() => { });
        stage.Pass(0.4);
        Assert.Empty(SystemOverlayManager.instance.OpenWindows);

        layers.LetBack();
        while (!layer.OpenWindows.Any()) stage.Pass(0.1);
        stage.Pass(0.1);
        layers.MakeRoom(() => { }); // his next turn
        for (var i = 0; i < 5; i++) stage.Pass(1);
        Assert.Empty(SystemOverlayManager.instance.OpenWindows);

        layers.LetBack();
        for (var i = 0; i < 5; i++) stage.Pass(1);
        Assert.False(answer.IsCompleted);
        ((MessageWindowCtrl)SystemOverlayManager.instance.OpenWindows.Single()).OnClickButton(1);
        stage.Pass(0.4);
        Assert.True(answer is { IsCompleted: true, Result: true });
    }

    [AvaloniaFact]
    public void What_goes_behind_a_question_keeps_no_answer_from_it()
    {
        using var stage = new Stage();
        _AddLayers(stage);
        SceneOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, new() { noQueue = true, hasMask = false });
        var answer = UIController.ConfirmLeave("Leave?", "Yes");
        stage.Pass(2);
        stage.Root.Children.OfType<WindowLayers>().Single().MakeRoom(_Top(SceneOverlayManager.instance)!.Close);
        stage.Pass(0.1);
        var cancel = stage.Window.GetVisualDescendants().OfType<MessageWindowButtonCtrl>().First();
        var place = cancel.TranslatePoint(new(cancel.Bounds.Width / 2, cancel.Bounds.Height / 2), stage.Window)!.Value;
        stage.Window.MouseDown(place, MouseButton.Left);
        stage.Window.MouseUp(place, MouseButton.Left);
        stage.Pass(0.4);
        Assert.True(answer is { IsCompleted: true, Result: false });
    }

    [AvaloniaTheory]
    [InlineData("Market")]
    [InlineData("Ranking")]
    public void What_he_opens_at_his_turn_does_not_wait_for_what_is_out_of_sight(string wanted)
    {
        using var stage = new Stage();
        var layer = _AddLayers(stage);
        var market = _still with { noQueue = false, windowId = "Market", closableOnExitButton = true };
        layer.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, market);
        stage.Pass(2);
        stage.Root.Children.OfType<WindowLayers>().Single().MakeRoom(() => { });

        layer.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, market with { windowId = wanted });
        stage.Pass(0.2);

        Assert.Equal((wanted, true, 1), (layer.GetActiveWindowName(), _Top(layer)?.IsVisible, layer.GetWindowCount()));
    }

    [AvaloniaTheory]
    [InlineData(false, false, false, true)]
    [InlineData(true, false, false, false)]
    [InlineData(false, true, false, false)]
    [InlineData(false, false, true, false)]
    public void What_has_made_way_comes_back_only_to_who_has_not_gone_on_to_something_else(bool isPressed, bool isOpenedBefore, bool isOpenedLater, bool comesBack)
    {
        using var stage = new Stage();
        _AddLayers(stage);
        var layers = stage.Root.Children.OfType<WindowLayers>().Single();
        WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow_FullScreen, _still with { closableOnExitButton = true });
        var window = _Top(WindowOverlayManager.instance)!;
        stage.Pass(2);
        layers.MakeRoom(() => { });
        stage.Pass(0.4);

        if (isOpenedBefore) _Open(); // while others still play
        layers.LetBack();
        stage.Pass(0.4);
        if (isPressed) stage.Window.MouseDown(new(1, 1), MouseButton.Left);
        if (isOpenedLater) _Open(); // it has taken a while to come
        stage.Pass(0.7);
        stage.Pass(0.4);
        Assert.Equal((comesBack, !comesBack), (window.IsEffectivelyVisible, window.IsWindowCloseCalled()));

        static void _Open() => MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, new MetroWindowOptions { animate = false });
    }

    [AvaloniaFact]
    public void New_layers_take_the_place_of_the_old_ones()
    {
        using var stage = new Stage();
        var old = _AddLayers(stage);
        old.ShowWindow(_template, new());
        old.ShowWindow(_template, new());
        var window = _Top(old)!;

        stage.Root.Children.OfType<WindowLayers>().Single().Renew();
        stage.Pass(1);

        Assert.True(old.IsDestroyed && window.IsDestroyed);
        Assert.NotSame(old, WindowOverlayManager.instance);
        Assert.Null(_Top(WindowOverlayManager.instance));
    }

    static WindowOverlayManager _AddLayers(Stage stage)
    {
        stage.Root.Children.Add(new WindowLayers());
        return WindowOverlayManager.instance;
    }

    static ClosableWindowCtrl? _Top(BaseWindowManager layer) => layer.Overlay.Children.OfType<ClosableWindowCtrl>().LastOrDefault();
}
