using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

public record ScrollWindowOptions : ClosableWindowOptions;

/// <summary>A window that scrolls. Positions run from 0 at the bottom to 1 at the top.</summary>
public class ScrollWindowCtrl : ClosableWindowCtrl
{
    const double SecondsToScroll = 1;

    [Part] protected readonly ScrollViewer? ScrollViewRect = null;

    Vector _lastTarget;

    /// <summary>Scrolls gently from here to a position.</summary>
    public void ScrollTo(double pos)
    {
        if (ScrollViewRect is { } view) Run(() => _ScrollTo(view, pos));
    }

    /// <summary>Scrolls until something in the content stands at the top or at the bottom of the view.</summary>
    public void ScrollToItem(Control target, bool positionAtTop)
    {
        if (ScrollViewRect is not { } view || ContentGroup is null || target.TranslatePoint(default, ContentGroup) is not { } place) return;
        var hidden = view.Extent.Height - view.Viewport.Height;
        if (hidden <= 0) return;
        var top = positionAtTop ? place.Y : place.Y + target.Bounds.Height - view.Viewport.Height;
        ScrollTo(1 - Math.Clamp(top / hidden, 0, 1));
    }

    /// <summary>A new tab begins at its top.</summary>
    public void OnTabChange(int tabIndex) => _JumpToTop();

    protected override void _RenderWidgetItems(IReadOnlyList<ClosableWindowOptionsWidget> widgets)
    {
        base._RenderWidgetItems(widgets);
        _JumpToTop();
    }

    void _JumpToTop()
    {
        if (ScrollViewRect is not { } view) return;
        _lastTarget = view.Offset = view.Offset.WithY(0);
    }

    async Task _ScrollTo(ScrollViewer view, double pos)
    {
        var from = view.Offset;
        var to = _lastTarget = from.WithY((1 - pos) * Math.Max(0, view.Extent.Height - view.Viewport.Height));
        await Animate(SecondsToScroll, null, share =>
        {
            if (_lastTarget == to) view.Offset = from + (to - from) * share;
        });
    }
}

/// <summary>A window that scrolls, with options of its own kind.</summary>
public abstract class ScrollWindowCtrl<TOptions> : ScrollWindowCtrl where TOptions : ClosableWindowOptions
{
    /// <summary>What the window shows now.</summary>
    protected TOptions? Options => GetOptions() as TOptions;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is TOptions own) _SetOptions(own);
    }

    protected abstract void _SetOptions(TOptions options);
}
