using Avalonia.Controls;

namespace Quillmoor.Engine;

partial class BaseComponent
{
    const double SecondsBetweenWidgets = 0.1;

    /// <summary>
    /// Makes widgets one after the other, so that a window that has just opened keeps moving smoothly.
    /// It ends with this view, or when the caller cancels it.
    /// </summary>
    /// <param name="parent">Where they are made.</param>
    /// <param name="widgets">What is made.</param>
    /// <param name="cacheList">Gets each widget as soon as it is there.</param>
    /// <param name="cancellation">Ends the making before all are there.</param>
    protected async Task _RenderWidgetItemsDefer(Panel parent, IReadOnlyList<ClosableWindowOptionsWidget> widgets,
        List<BaseComponent>? cacheList = null, CancellationToken cancellation = default)
    {
        foreach (var widget in widgets)
        {
            await Wait(SecondsBetweenWidgets);
            cancellation.ThrowIfCancellationRequested();
            Guard(() => _RenderWidget(parent, widget, cacheList));
        }
    }

    static void _RenderWidget(Panel parent, ClosableWindowOptionsWidget widget, List<BaseComponent>? cacheList)
    {
        var view = Util.CreateInstance(widget.template, parent);
        cacheList?.Add(view); // first: what it shows may already lead to another tab, which takes it away
        if (widget.options is not null) view.SetOptions(widget.options);
        view.Run(view._Arrive);
    }

    /// <summary>Rises into place and fades in.</summary>
    Task _Arrive()
    {
        const double seconds = 0.28, below = 14;
        var pose = Pose.Of(this);
        return Animate(seconds, null, share =>
        {
            Opacity = Math.Min(1, share * 1.4);
            pose.Position = new(0, below * (1 - share));
        });
    }
}
