using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;

namespace Quillmoor.Ui.Windows;

/// <summary>The nine layers of windows, the last on top.</summary>
public sealed class WindowLayers : Panel
{
    TopLevel? _window;
    readonly HashSet<Key> _freeKeys = [];
    bool _isEnterHeld;

    public WindowLayers() => Renew();

    /// <summary>The lobby or the table, which lies beneath all layers.</summary>
    public Control? Scene
    {
        get;
        set => SceneOverlayManager.instance.Scene = field = value;
    }

    /// <summary>The windows that the player has before him; what only lies at the edge is none.</summary>
    internal IEnumerable<ClosableWindowCtrl> OpenWindows => Children.OfType<BaseWindowManager>().SelectMany(layer => layer.OpenWindows);

    /// <summary>The layers as they lie now: a side panel may lie over a window.</summary>
    IEnumerable<BaseWindowManager> _LayersFromTop => Children.OfType<BaseWindowManager>().OrderByDescending(layer => layer.ZIndex);

    /// <summary>The window on which keys act. A side panel leaves them to the game, but not to a window that it lies over.</summary>
    ClosableWindowCtrl? _KeyboardWindow => _LayersFromTop
        .TakeWhile(layer => layer is not MetroOverlayManager { IsOpen: true })
        .Select(layer => layer.KeyboardWindow)
        .FirstOrDefault(window => window is not null);

    /// <summary>Ends all windows and begins with empty layers, as at the start of the game.</summary>
    public void Renew()
    {
        Util.DestroyChildren(this);
        Children.AddRange(
        [
            new SceneOverlayManager(), new SceneTopOverlayManager(), new WindowOverlayBackManager(),
            new MetroOverlayManager(), new WindowOverlayManager(),
            new TutorialOverlayManager(), new NotificationOverlayManager(), new EffectsOverlayManager(), new SystemOverlayManager(),
        ]);
        foreach (var (place, layer) in Children.Index()) layer.ZIndex = 2 * place; // a side panel finds room between two of them
        SceneOverlayManager.instance.Scene = Scene;
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        _window = TopLevel.GetTopLevel(this);
        _window?.AddHandler(KeyDownEvent, _OnKeyComing, RoutingStrategies.Tunnel);
        _window?.AddHandler(KeyDownEvent, _OnKeyDown, RoutingStrategies.Bubble, handledEventsToo: true);
        _window?.AddHandler(KeyUpEvent, _OnKeyUp);
        Dispatcher.UIThread.UnhandledException += _LayOutAgain;
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        _window?.RemoveHandler(KeyDownEvent, _OnKeyComing);
        _window?.RemoveHandler(KeyDownEvent, _OnKeyDown);
        _window?.RemoveHandler(KeyUpEvent, _OnKeyUp);
        Dispatcher.UIThread.UnhandledException -= _LayOutAgain;
        base.OnDetachedFromVisualTree(e);
    }

    /// <summary>Where one view can't be laid out, Avalonia leaves the whole window as it is until it is asked again.</summary>
    void _LayOutAgain(object? sender, DispatcherUnhandledExceptionEventArgs e) =>
        _window?.RequestAnimationFrame(_ => _window.UpdateLayout());

    /// <summary>
    /// Tab and Enter are for the window on top, and so are all keys when what had them has gone. Enter that is held down answers
    /// one question, not the next one, too.
    /// </summary>
    void _OnKeyComing(object? sender, KeyEventArgs e)
    {
        if (e.Key is not (Key.Tab or Key.Enter) && e.Source != _window) return;
        var window = _KeyboardWindow;
        window?.KeepKeyboard();
        if (e.Key != Key.Enter) return;
        e.Handled |= _isEnterHeld && e.Source is not TextBox;
        _isEnterHeld = true;
        if (e.Handled || e.Source == _window || e.Source == _window?.FocusManager?.GetFocusedElement()) return;
        e.Handled = true; // what lies behind the window has the keyboard: it isn't pressed
        window?.PressMainButton();
    }

    /// <summary>
    /// A key that has closed a list or a menu does nothing more when it is released, nor does one whose press the game never saw: it has
    /// dropped a half-written word, or closed the window of another program.
    /// </summary>
    void _OnKeyDown(object? sender, KeyEventArgs e)
    {
        if (e.Handled) _freeKeys.Remove(e.Key);
        else _freeKeys.Add(e.Key);
        if (e is { Key: Key.Enter, Handled: false, Source: not TextBox }) _KeyboardWindow?.PressMainButton();
    }

    void _OnKeyUp(object? sender, KeyEventArgs e)
    {
        if (e.Key == Key.Enter) _isEnterHeld = false;
        if (!_freeKeys.Remove(e.Key)) return;
        foreach (var layer in Children.OfType<BaseWindowManager>().ToArray())
        {
            if (e.Key == Key.Escape) layer.OnClickAndroidBack();
            if (e.Key == Key.Apps) layer.OnClickAndroidMenu();
        }
    }
}
