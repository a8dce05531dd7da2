using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui;

/// <summary>A row that fills its place: each child is as wide as it needs to be, and all get the same share of what is left.</summary>
public sealed class FairRow : Panel
{
    protected override Size MeasureOverride(Size availableSize)
    {
        foreach (var child in Children) child.Measure(availableSize.WithWidth(double.PositiveInfinity));
        return new Size(_Needed, Children.Select(child => child.DesiredSize.Height).DefaultIfEmpty().Max());
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        var (x, share) = (0.0, (finalSize.Width - _Needed) / Math.Max(1, Children.Count(child => child.IsVisible)));
        foreach (var child in Children.Where(child => child.IsVisible))
        {
            var width = Math.Max(0, child.DesiredSize.Width + share);
            child.Arrange(new Rect(x, 0, width, finalSize.Height));
            x += width;
        }
        return finalSize;
    }

    double _Needed => Children.Sum(child => child.DesiredSize.Width);
}
