using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>Dims what lies behind the window of a layer. There is one on each layer; it moves from window to window.</summary>
public class WindowMaskCtrl : BaseComponent
{
    ClosableWindowCtrl? _parentWindow;

    protected override Timeline Timeline => GameClock.Main.Real;

    /// <summary>Called before the window is made, while the picture behind it is still whole.</summary>
    public virtual void PrepareForShowWindow() { }

    /// <summary>Lies down directly beneath a window.</summary>
    public virtual void Show(ClosableWindowCtrl window)
    {
        var isShown = _parentWindow is not null;
        _parentWindow = window;
        window.windowMask = this;
        _MoveBeneath(window);
        Classes.Set("second", _OthersUnderMask(window).Any());
        if (isShown) return;
        IsVisible = true;
        Run(() => PlayClip("Show"));
    }

    /// <summary>The window begins to close: goes on to the next one that wants a mask, or fades away.</summary>
    public void OnWindowClose(ClosableWindowCtrl window)
    {
        if (window != _parentWindow) return;
        window.windowMask = null;
        if (_OthersUnderMask(window).LastOrDefault() is { } next)
            Show(next);
        else
            Run(_Hide);
    }

    protected bool IsCovering(ClosableWindowCtrl window) => window == _parentWindow;

    public void OnClickMask()
    {
        if (_parentWindow is { } window)
            window.OnClickWindowMask();
        else
            _OnFinishHideAnimation();
    }

    protected override void OnCreated()
    {
        IsVisible = false;
        Tapped += (_, _) => OnClickMask();
    }

    protected virtual void _OnFinishHideAnimation() => IsVisible = false;

    /// <summary>The other windows of the layer that want a mask.</summary>
    IEnumerable<ClosableWindowCtrl> _OthersUnderMask(ClosableWindowCtrl window) => (Parent as Panel)?.Children.OfType<ClosableWindowCtrl>()
        .Where(other => other != window && other.IsOpen && other.GetOptions() is { hasMask: true }) ?? [];

    async Task _Hide()
    {
        _parentWindow = null;
        if (await PlayClip("Hide")) _OnFinishHideAnimation();
    }

    void _MoveBeneath(ClosableWindowCtrl window)
    {
        if (Parent is not Panel layer) return;
        var (from, to) = (layer.Children.IndexOf(this), layer.Children.IndexOf(window));
        layer.Children.Move(from, from < to ? to - 1 : to);
    }
}
