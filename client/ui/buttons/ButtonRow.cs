/*
 * Lays out the visible children of a panel with one shared width. MeasureOverride compares the
 * widest child, times their number, with the room on offer and keeps the outcome in _isStacked.
 * ArrangeOverride reads that field, so it relies on the measure pass before it.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Buttons;

/// <summary>The buttons of a dialog: side by side in equal widths, or one below the other when their words need more room.</summary>
public sealed class ButtonRow : Panel
{
    const double Gap = 12;

    bool _isStacked;

    Control[] Shown => [.. Children.Where(child => child.IsVisible)];

    protected override Size MeasureOverride(Size availableSize)
    {
        var buttons = Shown;
        if (buttons is []) return default;
        foreach (var button in buttons) button.Measure(Size.Infinity);
        var (width, height) = (buttons.Max(button => button.DesiredSize.Width), buttons.Max(button => button.DesiredSize.Height));
        // Three buttons of at most 100 need (100 + 12) * 3 - 12 = 324, so 300 on offer stacks
        // them.
        var widthInRow = (width + Gap) * buttons.Length - Gap;
        _isStacked = widthInRow > availableSize.Width;
        if (!_isStacked) return new Size(widthInRow, height);
        return new Size(Math.Min(width, availableSize.Width), (height + Gap) * buttons.Length - Gap);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        var buttons = Shown;
        // Undoes the sum of the measure pass: (324 + 12) / 3 - 12 = 100.
        var width = _isStacked ? finalSize.Width : (finalSize.Width + Gap) / buttons.Length - Gap;
        var place = new Rect(0, 0, width, 0);
        foreach (var button in buttons)
        {
            button.Arrange(place.WithHeight(button.DesiredSize.Height));
            place = place.Translate(_isStacked ? new Vector(0, button.DesiredSize.Height + Gap) : new Vector(width + Gap, 0));
        }
        return finalSize;
    }
}
