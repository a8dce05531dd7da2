using Avalonia;
using Avalonia.Collections;
using Avalonia.Controls;
using Avalonia.Controls.Templates;
using Avalonia.Layout;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Lists;

/// <summary>The rows of a long list, or the cells of a strip: only those in sight are there, and they are used again for others.</summary>
sealed class VirtualRows : ItemsControl
{
    DataListOptions _options = new();
    double _spacing;

    public VirtualRows(Orientation orientation = Orientation.Vertical) =>
        ItemsPanel = new FuncTemplate<Panel?>(() => new VirtualizingStackPanel { Orientation = orientation });

    protected override Type StyleKeyOverride => typeof(ItemsControl);

    public IEnumerable<DataListItemCtrl> Rows => GetRealizedContainers().OfType<DataListItemCtrl>();

    public void Show(IReadOnlyList<object> items, DataListOptions options, double spacing)
    {
        var shown = options.isLive && _options.isLive ? ItemsSource as AvaloniaList<object> : null;
        (_options, _spacing) = (options, spacing);
        if (shown is null)
        {
            ItemsSource = new AvaloniaList<object>(items);
            return;
        }
        _KeepPlace(() => _Change(shown, items));
    }

    public void Change(int index, object item)
    {
        if (ItemsSource is AvaloniaList<object> items && index < items.Count) items[index] = item;
    }

    /// <summary>Where a row stands in the view, or would stand.</summary>
    public Rect? PlaceOf(int index, ScrollViewer view)
    {
        if (index < 0 || index >= ItemCount) return null;
        if (ContainerFromIndex(index) is { } row) return new Rect(new Point(0, _TopOf(row, view)), row.Bounds.Size);
        if (Rows.MinBy(made => Math.Abs(IndexFromContainer(made) - index)) is not { } nearest) return null;
        var size = new Size(nearest.Bounds.Width, Rows.Average(made => made.Bounds.Height));
        return new Rect(new Point(0, _TopOf(nearest, view) + (index - IndexFromContainer(nearest)) * (size.Height + _spacing)), size);
    }

    public void DestroyRows()
    {
        // also those that wait to be used again
        foreach (var row in ItemsPanelRoot?.Children.OfType<BaseComponent>().ToArray() ?? []) row.Destroy();
    }

    ScrollViewer? _View => this.FindAncestorOfType<ScrollViewer>();

    /// <summary>The player has scrolled down.</summary>
    bool _IsReading => _View is { Offset.Y: > 0 };

    /// <summary>What the player reads stays where it is, though something comes or goes above it.</summary>
    void _KeepPlace(Action change)
    {
        var view = _View;
        var read = _IsReading ? Rows.Where(row => _TopOf(row, view!) >= 0).MinBy(row => _TopOf(row, view!)) : null;
        var (item, top) = (read?.GetOptions()?.item, read is null ? 0 : _TopOf(read, view!));
        change();
        if (item is null) return;
        UpdateLayout();
        var now = Rows.FirstOrDefault(row => ReferenceEquals(row.GetOptions()?.item, item));
        if (now is not null) view!.Offset += new Vector(0, _TopOf(now, view) - top);
    }

    static double _TopOf(Control row, ScrollViewer view) => row.TranslatePoint(default, view)?.Y ?? double.MinValue;

    /// <summary>Replaces what differs. What stands before and after it stays as it is, with its rows.</summary>
    static void _Change(AvaloniaList<object> shown, IReadOnlyList<object> items)
    {
        var (same, sameEnd, most) = (0, 0, Math.Min(shown.Count, items.Count));
        while (same < most && ReferenceEquals(shown[same], items[same])) same++;
        while (sameEnd < most - same && ReferenceEquals(shown[^(sameEnd + 1)], items[items.Count - 1 - sameEnd])) sameEnd++;
        if (shown.Count > same + sameEnd) shown.RemoveRange(same, shown.Count - same - sameEnd);
        if (items.Count > same + sameEnd) shown.InsertRange(same, items.Skip(same).Take(items.Count - same - sameEnd));
    }

    protected override bool NeedsContainerOverride(object? item, int index, out object? recycleKey)
    {
        recycleKey = _options.componentTemplate;
        return true;
    }

    protected override Control CreateContainerForItemOverride(object? item, int index, object? recycleKey)
    {
        var row = _options.componentTemplate!.CreateView();
        row.Margin = new Thickness(0, 0, 0, _spacing);
        return row;
    }

    protected override void PrepareContainerForItemOverride(Control container, object? item, int index)
    {
        var row = (DataListItemCtrl)container;
        row.Create();
        row.SetOptions(_options.OptionsFor(item!, index));
    }

    // what a row shows comes from its options alone
    protected override void ClearContainerForItemOverride(Control container) { }
}
