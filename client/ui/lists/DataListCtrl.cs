using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Templates;
using Avalonia.Layout;
using Avalonia.Metadata;

namespace Quillmoor.Ui.Lists;

/// <summary>
/// Shows a row for each item and uses its rows again when it is filled anew. A long list in a ScrollViewer
/// has only the rows in sight. It stacks them; write another panel into it for another order, such as a WrapPanel.
/// </summary>
public sealed class DataListCtrl : BaseComponent
{
    const double SecondsBetweenRows = 0.01;

    /// <summary>From so many rows on, a list that scrolls makes only those in sight.</summary>
    const int LongList = 60;

    readonly List<DataListItemCtrl> _instances = [];
    readonly List<BaseComponent> _seperators = [];
    readonly List<Action> _renderingFinishCallbacks = [];
    DataListOptions? _options;
    string? _lastComponentTemplateName;
    VirtualRows? _virtualRows;
    CancellationTokenSource _render = new();

    public DataListCtrl() => Template = new FuncControlTemplate((_, _) => Panel);

    /// <summary>Raised once, at the end of the next render.</summary>
    public event Action? OnNextRenderItemsComplete;

    /// <summary>Called once, after the next render.</summary>
    public Action? nextRenderingFinishCallback { get; set; }

    public bool isRendering { get; private set; }

    [Content]
    public Panel Panel { get; set; } = new StackPanel();

    /// <summary>Fills the list. A render that still runs ends; the rows it made are used.</summary>
    public void RenderItems(DataListOptions options)
    {
        if (Life.IsCancellationRequested) return;
        _options = options;
        _render.Cancel();
        _render = new CancellationTokenSource();
        isRendering = true;
        var render = _render.Token;
        Run(() => _Render(options, render));
    }

    public void ClearAllItems()
    {
        _render.Cancel();
        if (isRendering) OnNextRenderItemsComplete = null;
        isRendering = false;
        _options = null;
        _DestroyRows();
        Util.RemoveAllChildObjects(Panel);
    }

    /// <summary>The rows that are there; of a long list those in sight.</summary>
    public IReadOnlyList<DataListItemCtrl> GetInstances() => _virtualRows is { } rows ? [.. rows.Rows] : _instances;

    public int GetItemsCount() => _options?.Rows.Count ?? 0;

    public new DataListOptions? GetOptions() => _options;

    public DataListItemCtrl? GetInstance(int index)
    {
        if (_virtualRows is { } rows) return rows.ContainerFromIndex(index) as DataListItemCtrl;
        return index >= 0 && index < _instances.Count ? _instances[index] : null;
    }

    /// <summary>Scrolls until a row is in sight. In a long list it is only made then.</summary>
    public DataListItemCtrl? BringIntoView(int index)
    {
        _virtualRows?.ScrollIntoView(index);
        var row = GetInstance(index);
        if (_virtualRows is null) row?.BringIntoView();
        return row;
    }

    /// <summary>
    /// Where a row stands in what the ScrollViewer around the list shows: above its upper edge the top is less than 0. One that
    /// isn't made yet counts as high as the others. Null when there is no such row.
    /// </summary>
    public Rect? PlaceOf(int index)
    {
        if (Up<ScrollViewer>() is not { } view) return null;
        if (_virtualRows is { } rows) return rows.PlaceOf(index, view);
        if (GetInstance(index) is not { IsVisible: true } row || row.TranslatePoint(default, view) is not { } place) return null;
        return new Rect(place, row.Bounds.Size);
    }

    /// <summary>Shows another item in a row, now or as soon as it is in sight. All other rows stay as they are.</summary>
    public void ChangeItem(int index, object item)
    {
        if (_options is not { } options || index < 0 || index >= options.Rows.Count) return;
        object[] items = [.. options.Rows];
        items[index] = item;
        _options = options with { itemsList = items };
        if (_virtualRows is { } rows) rows.Change(index, item);
        else GetInstance(index)?.SetOptions(_options.OptionsFor(item, index));
    }

    /// <summary>Calls back at the end of the render that runs, or at once.</summary>
    public void WaitTillRenderingFinish(Action callback)
    {
        if (isRendering)
            _renderingFinishCallbacks.Add(callback);
        else
            callback();
    }

    async Task _Render(DataListOptions options, CancellationToken render)
    {
        var items = options.Rows;
        var count = options.truncate == -1 ? items.Count : Math.Min(items.Count, options.truncate + 1);
        var isLong = count >= LongList || options.isLive;
        var isStack = Panel is StackPanel { Orientation: Orientation.Vertical } && options.seperatorTemplate is null;
        var isVirtual = isLong && isStack && Up<ScrollViewer>() is not null;
        if (options.componentTemplate?.Key != _lastComponentTemplateName || isVirtual != (_virtualRows is not null)) _DestroyRows();
        _lastComponentTemplateName = options.componentTemplate?.Key;
        if (isVirtual) _ShowVirtualRows([.. items.Take(count)], options);

        // the items may have become fewer meanwhile
        for (var i = 0; i < Math.Min(count, items.Count) && !isVirtual; i++)
        {
            if (options.deffered)
            {
                await Wait(SecondsBetweenRows);
                render.ThrowIfCancellationRequested();
            }
            Guard(() => _ShowRow(i, items, options));
        }
        _HideRowsFrom(count);
        await NextFrame();
        render.ThrowIfCancellationRequested();
        _Finish();
    }

    void _ShowRow(int index, IReadOnlyList<object> items, DataListOptions options)
    {
        if (index == _instances.Count)
        {
            if (options.seperatorTemplate is { } seperator && index > 0) _seperators.Add(Util.CreateInstance(seperator, Panel));
            _instances.Add(Util.CreateInstance(options.componentTemplate!, Panel));
        }
        var row = _instances[index];
        row.IsVisible = true;
        row.SetOptions(options.OptionsFor(items[index], index));
        if (index > 0 && index <= _seperators.Count) _seperators[index - 1].IsVisible = true;
    }

    void _ShowVirtualRows(object[] items, DataListOptions options)
    {
        if (_virtualRows is null) Panel.Children.Add(_virtualRows = new VirtualRows());
        _virtualRows.Show(items, options, ((StackPanel)Panel).Spacing);
    }

    void _HideRowsFrom(int count)
    {
        foreach (var row in _instances.Skip(count)) row.IsVisible = false;
        foreach (var seperator in _seperators.Skip(Math.Max(0, count - 1))) seperator.IsVisible = false;
    }

    void _DestroyRows()
    {
        foreach (var view in _instances.Concat<BaseComponent>(_seperators)) view.Destroy();
        _virtualRows?.DestroyRows();
        if (_virtualRows is not null) Panel.Children.Remove(_virtualRows);
        _virtualRows = null;
        _instances.Clear();
        _seperators.Clear();
        _lastComponentTemplateName = null;
    }

    void _Finish()
    {
        isRendering = false;
        var complete = OnNextRenderItemsComplete;
        OnNextRenderItemsComplete = null;
        complete?.Invoke();

        var callback = nextRenderingFinishCallback;
        nextRenderingFinishCallback = null;
        callback?.Invoke();

        Action[] callbacks = [.. _renderingFinishCallbacks];
        _renderingFinishCallbacks.Clear();
        foreach (var waiting in callbacks) waiting();
    }
}
