using System.Globalization;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Quillmoor.Qa;

/// <summary>
/// Tells in a corner how the game runs, while the debug mode is on: the level of quality, pictures in a second, memory in MB, the
/// milliseconds that a picture keeps the game busy, and those to the server and back.
/// </summary>
public sealed class FPSCounter : TextBlock
{
    FPSCounter()
    {
        (HorizontalAlignment, VerticalAlignment, Margin, Padding) = (HorizontalAlignment.Left, VerticalAlignment.Center, new(4), new(6, 4));
        (IsHitTestVisible, FontSize, Foreground, Background) = (false, 11, Brushes.LightGreen, new SolidColorBrush(Colors.Black, 0.6));
        _ = new EndlessMotion(this, _Sample);
    }

    /// <summary>The pictures of the last second; none while nothing moves.</summary>
    public static int framesPerSec { get; private set; }

    protected override Type StyleKeyOverride => typeof(TextBlock);

    /// <summary>Shows it or takes it away, as the player's settings are now.</summary>
    public static void Update()
    {
        if (SystemOverlayManager.instance?.Parent is not Panel layers) return;
        var shown = layers.Children.OfType<FPSCounter>().FirstOrDefault();
        if (User.instance.settings.enableDebugMode) shown ??= _AddTo(layers);
        else if (shown is not null) layers.Children.Remove(shown);
    }

    static FPSCounter _AddTo(Panel layers)
    {
        var counter = new FPSCounter();
        layers.Children.Add(counter);
        return counter;
    }

    async Task _Sample(CancellationToken end)
    {
        while (!end.IsCancellationRequested)
        {
            var (frames, start) = (FrameLoop.Moved.Frames, GameClock.Main.Real.Now);
            await GameClock.Main.Real.Wait(1, end);
            framesPerSec = (int)Math.Round((FrameLoop.Moved.Frames - frames) / (GameClock.Main.Real.Now - start).TotalSeconds);
            Text = string.Join('\n',
                $"L{FPSOptimizationManager.instance.GetPerformanceLevel()}",
                framesPerSec,
                GC.GetTotalMemory(false) >> 20,
                GC.GetGCMemoryInfo().TotalCommittedBytes >> 20,
                _Tell("", FrameLoop.Busy.TotalMilliseconds, " ms"),
                _Tell("lat: ", SocketController.LatencyMs, "  ms"),
                _Tell("lata: ", SocketController.AverageLatency, "  ms"));
        }
    }

    static string _Tell(string name, double milliseconds, string unit) =>
        milliseconds > 0 ? name + milliseconds.ToString("F2", CultureInfo.InvariantCulture) + unit : "";
}
