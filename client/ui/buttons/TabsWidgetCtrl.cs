using Avalonia.Controls;
using Avalonia.Metadata;

namespace Quillmoor.Ui.Buttons;

/// <summary>Tabs with the widgets of the selected one below them.</summary>
public class TabsWidgetCtrl : ButtonSetCtrl
{
    [Part] protected readonly Panel ContentGroup = null!;
    /// <summary>What holds the tabs.</summary>
    [Part] protected readonly Control? Strip = null;
    [Part] protected readonly Control? Divider = null;

    readonly List<BaseComponent> _tabContentInstances = [];
    CancellationTokenSource _lastRenderRoutine = new();

    /// <summary>
    /// Written inside the control in a template: a panel that lays out the widgets of a tab, where the theme's own doesn't suit,
    /// or a ScrollViewer with one.
    /// </summary>
    [Content]
    public Control? Place { get; set; }

    Panel _Place => (Place as ScrollViewer)?.Content as Panel ?? Place as Panel ?? ContentGroup;

    public override void SetOptions(BaseComponentOptions? options)
    {
        // tabs are all there at once
        base.SetOptions(options is TabsWidgetOptions tabs ? tabs with { defferedInit = false, defferedRefresh = false } : options);
        if (options is not TabsWidgetOptions own) return;
        if (own.buttons.Count == 0) _RenderTabContent(new TabsWidgetTabOptions()); // what the last tab showed goes
        if (own.preferredWidth != -1 && Strip is not null) Strip.Width = own.preferredWidth;
        if (own.dividerWidth != -1 && Divider is not null) Divider.Width = own.dividerWidth;
    }

    /// <summary>Selects a tab and makes its widgets anew, also when it was selected already.</summary>
    public override void SelectButton(int index)
    {
        if (Place is ScrollViewer view) view.Offset = default;
        base.SelectButton(index);
        if (_ButtonAt(index) is TabsWidgetTabOptions tab) _RenderTabContent(tab);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Place is not null) ContentGroup.Children.Add(Place);
    }

    protected virtual void _RenderTabContent(TabsWidgetTabOptions tab)
    {
        _lastRenderRoutine.Cancel();
        _lastRenderRoutine = new CancellationTokenSource();
        _RenderInto(_Place, tab.widgets, _tabContentInstances);
    }

    /// <summary>Makes widgets in a place that may hold some already, until another tab is shown.</summary>
    protected void _RenderInto(Panel place, IReadOnlyList<ClosableWindowOptionsWidget> widgets, List<BaseComponent> instances)
    {
        var render = _lastRenderRoutine.Token;
        foreach (var view in instances.Where(view => view.Parent == place).ToArray()) view.Destroy();
        instances.Clear();
        Run(() => _RenderWidgetItemsDefer(place, widgets, instances, render));
    }
}

/// <summary>Tabs that fill several places at once.</summary>
public class TabsWidgetMultiContentCtrl : TabsWidgetCtrl
{
    /// <summary>Holds the places, each a panel.</summary>
    [Part] protected readonly Panel ContentGroupsMulti = null!;

    readonly List<List<BaseComponent>> _tabContentInstancesMulti = [];

    protected override void _RenderTabContent(TabsWidgetTabOptions tab)
    {
        base._RenderTabContent(tab);
        Panel[] places = [.. ContentGroupsMulti.Children.OfType<Panel>()];
        var lists = (tab as TabsWidgetTabOptionsMultiContent)?.widgetsMultiContent ?? [];
        for (var i = 0; i < places.Length; i++)
        {
            if (i == _tabContentInstancesMulti.Count) _tabContentInstancesMulti.Add([]);
            _RenderInto(places[i], i < lists.Count ? lists[i] : [], _tabContentInstancesMulti[i]);
        }
    }
}
