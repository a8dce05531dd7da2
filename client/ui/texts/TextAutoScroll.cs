/*
 * Slides its child by pose, not by layout: layout puts the child at the left edge in its full
 * width, and a per-frame loop on the real clock shifts it from there.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Texts;

/// <summary>A ticker: its content runs through from right to left, again and again.</summary>
public sealed class TextAutoScroll : Decorator
{
    double _x;

    /// <summary>Units a second.</summary>
    public double speed { get; set; } = 50;

    public TextAutoScroll()
    {
        ClipToBounds = true;
        _ = new EndlessMotion(this, _Run);
    }

    protected override Size MeasureOverride(Size availableSize)
    {
        Child?.Measure(Size.Infinity);
        // Asks for no width of its own, so the parent's layout has to give it some.
        return new Size(0, Child?.DesiredSize.Height ?? 0);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        Child?.Arrange(new Rect(0, 0, Child.DesiredSize.Width, finalSize.Height));
        return finalSize;
    }

    async Task _Run(CancellationToken end)
    {
        var last = GameClock.Main.Real.Now;
        while (true)
        {
            await GameClock.Main.Real.NextFrame(end);
            var now = GameClock.Main.Real.Now;
            _x -= speed * (now - last).TotalSeconds;
            last = now;
            if (Child is not { } text) continue;
            // A text 200 wide in a room of 300 jumps to 300 once below -200: about 10 seconds a
            // lap at speed 50.
            if (_x < -text.DesiredSize.Width) _x = Bounds.Width;
            Pose.Of(text).Position = new Point(_x, 0);
        }
    }
}
