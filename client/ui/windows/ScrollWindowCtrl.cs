using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Templates;

namespace Quillmoor.Ui.Windows;

public record ScrollWindowOptions : ClosableWindowOptions;

/// <summary>A window that scrolls. Positions run from 0 at the bottom to 1 at the top.</summary>
public class ScrollWindowCtrl : ClosableWindowCtrl
{
    const double SecondsToScroll = 1, SecondsWithBar = 1, SecondsToFade = 0.2;

    /// <summary>The part of the view at its end where a list that goes on fades out.</summary>
    const double FadingShare = 0.11;

    [Part] protected readonly ScrollViewer? ScrollViewRect = null;

    int _lastHideScroll, _lastScroll;

    /// <summary>What scrolls: the window's own content or that of its tabs.</summary>
    protected ScrollViewer? ScrollView => ScrollViewRect ?? TabsWidget?.FindPart(nameof(ScrollViewRect)) as ScrollViewer;

    /// <summary>The player sees the beginning: what comes on top of it doesn't disturb him.</summary>
    public bool IsNearTop => ScrollView is not { } view || view.Offset.Y < view.Viewport.Height / 2;

    /// <summary>Scrolls gently from here to a position.</summary>
    public void ScrollTo(double pos)
    {
        if (ScrollView is { } view) Run(() => _ScrollTo(view, pos));
    }

    /// <summary>Scrolls until something in the content stands at the top of the view, or at the bottom where it can be read.</summary>
    public void ScrollToItem(Control target, bool positionAtTop)
    {
        if (ScrollView is not { Content: Visual content } view || target.TranslatePoint(default, content) is not { } place) return;
        var hidden = view.Extent.Height - view.Viewport.Height;
        var top = positionAtTop ? place.Y : place.Y + target.Bounds.Height - (1 - FadingShare) * view.Viewport.Height;
        ScrollTo(hidden > 0 ? 1 - Math.Clamp(top / hidden, 0, 1) : 1);
    }

    /// <summary>A new tab begins at its top.</summary>
    public void OnTabChange(int tabIndex) => _JumpToTop();

    protected override void OnCreated()
    {
        base.OnCreated();
        if (ScrollView is { } view) view.ScrollChanged += (_, e) => _OnScrollViewValueChanged(view, e);
        TabsWidget?.OnButtonSelect += (index, _) => OnTabChange(index);
    }

    protected override void _RenderWidgetItems(IReadOnlyList<ClosableWindowOptionsWidget> widgets)
    {
        base._RenderWidgetItems(widgets);
        _JumpToTop();
    }

    void _JumpToTop()
    {
        _lastScroll++;
        if (ScrollView is { } view) view.Offset = view.Offset.WithY(0);
    }

    async Task _ScrollTo(ScrollViewer view, double pos)
    {
        var scroll = ++_lastScroll;
        var from = view.Offset.Y;
        var to = (1 - pos) * Math.Max(0, view.Extent.Height - view.Viewport.Height);
        await Count(from, to, SecondsToScroll, y =>
        {
            if (scroll == _lastScroll) view.Offset = view.Offset.WithY(y);
        });
    }

    void _OnScrollViewValueChanged(ScrollViewer view, ScrollChangedEventArgs e)
    {
        if (e.OffsetDelta.Y != 0 && readyState == ReadyState.SHOW_COMPLETE) Run(() => _ShowBar(view));
    }

    async Task _ShowBar(ScrollViewer view)
    {
        if (view.GetTemplateDescendants().FirstOrDefault(part => part.Name == "ScrollbarVerticalSlidingArea") is not { } bar) return;
        var hide = ++_lastHideScroll;
        bar.Opacity = 1;
        await Wait(SecondsWithBar);
        if (hide != _lastHideScroll) return;
        await Count(1, 0, SecondsToFade, opacity =>
        {
            if (hide == _lastHideScroll) bar.Opacity = opacity;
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
