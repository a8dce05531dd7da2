using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

// The widgets that the options ask for.
partial class ClosableWindowCtrl
{
    const double SecondsBeforeWidgets = 0.1;

    protected virtual void _RenderWidgetItems(IReadOnlyList<ClosableWindowOptionsWidget> widgets)
    {
        if (ContentGroup is not null) _RenderWidgetItems(ContentGroup, widgets, _instances);
    }

    /// <summary>Makes widgets one after the other. A kept window makes none again: those it has get the new options.</summary>
    protected virtual void _RenderWidgetItems(
        Panel parent, IReadOnlyList<ClosableWindowOptionsWidget> widgets, List<BaseComponent> cacheList)
    {
        if (GetOptions()?.singleton is null || cacheList.Count == 0)
        {
            Run(() => _RenderWidgetItemsDefer(parent, widgets, cacheList));
            return;
        }
        foreach (var (view, widget) in cacheList.ToArray().Zip(widgets))
        {
            if (widget.options is not null) view.SetOptions(widget.options);
        }
    }

    async Task _AutoRenderWidgets(IReadOnlyList<ClosableWindowOptionsWidget> widgets)
    {
        await Wait(SecondsBeforeWidgets);
        _RenderWidgetItems(widgets);
    }
}
