/*
 * Fills a panel with the widgets named in its options; each new list cancels the former rendering,
 * destroys its views and starts a deferred one.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui.Panels;

public record WidgetItemWidgetListOptions : WidgetItemOptions
{
    public IReadOnlyList<ClosableWindowOptionsWidget> widgets { get; init; } = [];
}

/// <summary>A widget made of widgets. New options replace all of them.</summary>
public class WidgetItemWidgetListCtrl : WidgetItemCtrl
{
    [Part] protected readonly Panel ContentGroup = null!;

    readonly List<BaseComponent> _contentInstances = [];
    CancellationTokenSource _lastRenderRoutine = new();

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is WidgetItemWidgetListOptions own) _RenderContent(own.widgets);
    }

    void _RenderContent(IReadOnlyList<ClosableWindowOptionsWidget> widgets)
    {
        // Cancelled before the views are destroyed, as the former rendering was given this same
        // list to work with. Each rendering gets its own token, so the next call stops only its
        // predecessor.
        _lastRenderRoutine.Cancel();
        var render = _lastRenderRoutine = new CancellationTokenSource();
        foreach (var view in _contentInstances) view.Destroy();
        _contentInstances.Clear();
        Run(() => _RenderWidgetItemsDefer(ContentGroup, widgets, _contentInstances, render.Token));
    }
}
