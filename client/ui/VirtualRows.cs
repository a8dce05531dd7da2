using Avalonia;
using Avalonia.Collections;
using Avalonia.Controls;
using Avalonia.Controls.Templates;

namespace Quillmoor.Ui;

/// <summary>The rows of a long list: only those in sight are there, and they are used again for others while it scrolls.</summary>
sealed class VirtualRows : ItemsControl
{
    DataListOptions _options = new();
    AvaloniaList<object> _items = [];
    double _spacing;

    public VirtualRows() => ItemsPanel = new FuncTemplate<Panel?>(() => new VirtualizingStackPanel());

    protected override Type StyleKeyOverride => typeof(ItemsControl);

    public IEnumerable<DataListItemCtrl> Rows => GetRealizedContainers().OfType<DataListItemCtrl>();

    public void Show(IReadOnlyList<object> items, DataListOptions options, double spacing)
    {
        (_options, _spacing) = (options, spacing);
        ItemsSource = null;
        ItemsSource = _items = [.. items];
    }

    public void Append(IEnumerable<object> items) => _items.AddRange(items);

    public void DestroyRows()
    {
        // also those that wait to be used again
        foreach (var row in ItemsPanelRoot?.Children.OfType<BaseComponent>().ToArray() ?? []) row.Destroy();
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
