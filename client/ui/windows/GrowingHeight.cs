/*
 * Reports an eased height in place of the content's own: a new content height starts an animation,
 * and its steps invalidate the measure until both agree.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>Follows the height of its content smoothly, so that a window doesn't jump while its widgets appear.</summary>
public sealed class GrowingHeight : Decorator
{
    const double Seconds = 0.22;

    static readonly Easing _easing = new CubicEaseOut();

    CancellationTokenSource? _growth;
    double _height, _target;

    protected override Size MeasureOverride(Size availableSize)
    {
        var size = base.MeasureOverride(availableSize);
        // Steps of the animation measure again with the target unchanged, so they don't restart
        // it.
        if (size.Height != _target)
        {
            _target = size.Height;
            _growth?.Cancel();
            _growth = new CancellationTokenSource();
            // Starts from the height reached so far: if the target becomes 200 at 60 of 100, it
            // goes on from 60.
            var (from, to, growth) = (_height, _target, _growth.Token);
            void Grow(double share) => _SetHeight(from + (to - from) * _easing.Ease(share));
            GameClock.Main.Run(() => GameClock.Main.Real.Animate(Seconds, Grow, growth));
        }
        return size.WithHeight(_height);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        // The child gets its full height even while less is reported.
        Child?.Arrange(new Rect(finalSize.WithHeight(Math.Max(finalSize.Height, _target))));
        return finalSize;
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        // Back at zero, the content grows from nothing when measured again.
        _growth?.Cancel();
        (_height, _target) = (0, 0);
        base.OnDetachedFromVisualTree(e);
    }

    void _SetHeight(double height)
    {
        if (_height == height) return;
        _height = height;
        InvalidateMeasure();
    }
}
