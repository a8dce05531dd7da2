using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class WindowTests
{
    static readonly ClosableWindowOptions _options = new() { title = "Hello" };

    [AvaloniaFact]
    public void The_next_window_opens_a_moment_after_the_last_is_closed_even_in_a_pause()
    {
        using var stage = new Stage();
        GameClock.Main.TimeScale = 0;
        var layer = _AddLayers(stage);
        List<string> events = [];
        layer.OnWindowEvent += (name, window) => events.Add($"{name} {window.GetOptions()!.title}");

        layer.ShowWindow(R.data.coreWindows.ClosableWindow, _options);
        layer.ShowWindow(R.data.coreWindows.ClosableWindow, _options with { title = "Second" });
        var first = _Top(layer)!;
        stage.Pass(0.32);
        Assert.Equal(ReadyState.SHOW_COMPLETE, first.readyState);

        first.Close();
        first.Close();
        stage.Pass(0.18);
        Assert.Equal(ReadyState.HIDE_COMPLETE, first.readyState);
        Assert.Null(_Top(layer));

        stage.Pass(0.09);
        Assert.Null(_Top(layer));
        stage.Pass(0.01);
        Assert.Equal("Second", _Top(layer)?.GetOptions()?.title);
        Assert.Equal(["ShowWindow Hello", "ShowWindow Second"], events);
    }

    static WindowOverlayManager _AddLayers(Stage stage)
    {
        stage.Root.Children.Add(new WindowLayers());
        return WindowOverlayManager.instance;
    }

    static ClosableWindowCtrl? _Top(BaseWindowManager layer) => layer.Overlay.Children.OfType<ClosableWindowCtrl>().LastOrDefault();
}
