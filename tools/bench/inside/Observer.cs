using System.Diagnostics;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.ApplicationLifetimes;
using Avalonia.Rendering.Composition;
using Avalonia.Threading;

namespace Quillmoor.Tools.Bench.Inside;

/// <summary>Waits in the client for its window, notes the first frame and plays the scene that is asked for.</summary>
static class Observer
{
    static readonly Scene[] _scenes =
    [
        new FirstStart(), new LaterStart(), new FirstEvening(),
        new WaitingLobby(), new ThrownEmojis(), new TurningReels(), new TurningWheel(),
        new PlayedTable(), new MovingTable(), new FlatTable(), new StillTable(), new SameHand(),
        new ManyHands(), new ManyChanges(), new ManyWindows(), new LongFeed(), new OpenedReplays(), new NineAllIns(),
    ];

    public static void Observe()
    {
        Window? FindWindow() => (Application.Current?.ApplicationLifetime as IClassicDesktopStyleApplicationLifetime)?.MainWindow;
        Window? window;
        while ((window = FindWindow()) is null) Thread.Sleep(2);
        Dispatcher.UIThread.Post(() => _Play(window), DispatcherPriority.Send);
    }

    static async void _Play(Window window)
    {
        var name = Environment.GetEnvironmentVariable(Client.SceneVariable);
        var scene = _scenes.Single(scene => scene.GetType().Name == name);
        Scene.Prepare();
        var isReady = scene.WaitUntilReady(window);
        await _TellFirstFrame(window);
        await isReady;
        _TellTime(Client.Ready);
        // not before: a start whose window changes its size draws everything twice, and no player does that
        (window.Position, window.Width, window.Height) = (new PixelPoint(0, 0), 1280, 720);
        await scene.Play(window, _Tell);
        window.Close();
    }

    static async Task _TellFirstFrame(Window window)
    {
        // the time is taken on the thread that draws, because the other may be busy
        await ElementComposition.GetElementVisual(window)!.Compositor.RequestCompositionBatchCommitAsync().Rendered.ConfigureAwait(false);
        _TellTime(Client.FirstFrame);
    }

    static void _TellTime(string name)
    {
        var start = long.Parse(Environment.GetEnvironmentVariable(Client.StartVariable)!);
        _Tell(name, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    static void _Tell(string name, double value) => Console.WriteLine(FormattableString.Invariant($"{Client.Sign}{name}={value:F2}"));
}
