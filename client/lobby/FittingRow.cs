/*
 * Lays its visible children side by side and drops the least urgent until the rest fit. Measuring
 * and arranging each choose anew through _FindFitting, because the final width can differ from the
 * one offered. A child that is left out keeps IsVisible and is only placed out of sight, so it can
 * return when there is room.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Lobby;

/// <summary>Things in a row, centred. Where they don't all fit, the least urgent are left out.</summary>
public sealed class FittingRow : Panel
{
    /// <summary>Higher numbers stay longer.</summary>
    public static readonly AttachedProperty<int> UrgencyProperty = AvaloniaProperty.RegisterAttached<FittingRow, Control, int>("Urgency");

    static readonly Point _outOfSight = new(0, -10_000);

    /// <summary>
    /// A changed urgency can change who fits, so the row has to be measured again.
    /// </summary>
    static FittingRow() => AffectsParentMeasure<FittingRow>(UrgencyProperty);

    public double Spacing { get; set; }

    /// <summary>How much of the left end belongs to something else.</summary>
    public double TakenLeft
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateMeasure();
        }
    }

    public static int GetUrgency(Control child) => child.GetValue(UrgencyProperty);

    public static void SetUrgency(Control child, int urgency) => child.SetValue(UrgencyProperty, urgency);

    protected override Size MeasureOverride(Size availableSize)
    {
        foreach (var child in Children) child.Measure(Size.Infinity);
        var shown = _FindFitting(availableSize.Width - TakenLeft);
        return new(_WidthOf(shown), shown.Select(child => child.DesiredSize.Height).DefaultIfEmpty().Max());
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        var shown = _FindFitting(finalSize.Width - TakenLeft);
        // Centred in the whole width, but pushed right where that would cover the taken end: with
        // 500 wide, 100 taken and a row of 380, it starts at 100, not 60.
        var left = Math.Max(TakenLeft, (finalSize.Width - _WidthOf(shown)) / 2);
        foreach (var child in Children)
        {
            var isShown = shown.Contains(child);
            child.Arrange(new(isShown ? new(left, 0) : _outOfSight, new Size(child.DesiredSize.Width, finalSize.Height)));
            // A child out of sight must not take the focus by Tab.
            KeyboardNavigation.SetIsTabStop(child, isShown);
            if (isShown) left += child.DesiredSize.Width + Spacing;
        }
        return finalSize;
    }

    List<Control> _FindFitting(double width)
    {
        // The last child stays even if it is too wide. Three of 100 with a spacing of 10 need 320;
        // at a width of 250 the least urgent goes and 210 remain. Among equals the first goes.
        List<Control> shown = [.. Children.Where(child => child.IsVisible)];
        while (shown.Count > 1 && _WidthOf(shown) > width + 0.5) shown.Remove(shown.MinBy(GetUrgency)!);
        return shown;
    }

    double _WidthOf(List<Control> shown) => shown.Sum(child => child.DesiredSize.Width) + Spacing * Math.Max(0, shown.Count - 1);
}
