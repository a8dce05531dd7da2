using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Texts;

/// <summary>
/// A line of text that is read to its end even where there is no room for it: it slides along, waits, fades and begins anew.
/// A text that fits stands still. It holds one TextBlock.
/// </summary>
public sealed class TextLoopingScroll : Panel
{
    readonly EndlessMotion _motion;
    double _width, _room;
    TextBlock? _clone;

    public TextLoopingScroll()
    {
        ClipToBounds = true;
        _motion = new EndlessMotion(this, _Run);
    }

    /// <summary>Units a second.</summary>
    public double ScrollSpeed { get; set; } = 15;
    /// <summary>Runs round without a break, the beginning behind the end.</summary>
    public bool ContinuousScroll { get; set; }
    public double WaitDurationStart { get; set; } = 1.5;
    public double WaitDurationEnd { get; set; } = 1.5;
    public double TransitionDuration { get; set; } = 0.5;
    /// <summary>The distance between the end and the next beginning of a text that runs round.</summary>
    public double ScrollGap { get; set; } = 10;
    /// <summary>Centres a text that fits.</summary>
    public bool ShouldCenter { get; set; } = true;

    static Timeline Time => GameClock.Main.Real;

    TextBlock Text => (TextBlock)Children[0];

    protected override Size MeasureOverride(Size availableSize)
    {
        foreach (var child in Children) child.Measure(Size.Infinity);
        var text = Children.Count > 0 ? Text.DesiredSize : default;
        return new Size(Math.Min(text.Width, availableSize.Width), text.Height);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        if (Children.Count == 0) return finalSize;
        var width = Text.DesiredSize.Width;
        var left = width < finalSize.Width && ShouldCenter ? (finalSize.Width - width) / 2 : 0;
        Text.Arrange(new Rect(left, 0, width, finalSize.Height));
        _clone?.Arrange(new Rect(width + ScrollGap, 0, width, finalSize.Height));
        if (Math.Abs(width - _width) > 0.01 || Math.Abs(finalSize.Width - _room) > 0.01)
        {
            (_width, _room) = (width, finalSize.Width);
            _motion.Restart();
        }
        return finalSize;
    }

    async Task _Run(CancellationToken end)
    {
        await Time.NextFrame(end);
        if (_clone is not null) Children.Remove(_clone);
        _clone = null;
        _Place(0);
        Text.Opacity = 1;
        // what fits is drawn once and never moves
        while (_width > _room && _room > 0)
        {
            await Time.Wait(WaitDurationStart, end);
            if (ContinuousScroll)
                await _RunRound(end);
            else
                await _RunToEnd(end);
        }
    }

    async Task _RunRound(CancellationToken end)
    {
        _clone = new TextBlock { FontWeight = Text.FontWeight, Foreground = Text.Foreground, FontSize = Text.FontSize };
        RichText.Show(_clone, RichText.GetMarkup(Text) ?? Text.Text);
        Children.Add(_clone);
        var way = _width + ScrollGap;
        while (true) await Time.Animate(way / ScrollSpeed, share => _Place(-way * share), end);
    }

    async Task _RunToEnd(CancellationToken end)
    {
        var way = _width - _room;
        await Time.Animate(way / ScrollSpeed, share => _Place(-way * share), end);
        await Time.Wait(WaitDurationEnd, end);
        await Time.Animate(TransitionDuration / 2, share => Text.Opacity = 1 - share, end);
        _Place(0);
        await Time.Animate(TransitionDuration / 2, share => Text.Opacity = share, end);
    }

    void _Place(double x)
    {
        foreach (var child in Children) Pose.Of(child).Position = new Point(x, 0);
    }
}
