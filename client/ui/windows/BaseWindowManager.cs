using Avalonia.Controls;
using Avalonia.Controls.Templates;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// A layer of windows. One queued window is on screen at a time, the next follows when it has closed;
/// windows with noQueue are shown at once.
/// </summary>
public abstract partial class BaseWindowManager : BaseComponent
{
    const double SecondsBetweenWindows = 0.1;

    readonly Dictionary<string, ClosableWindowCtrl> _singletons = [];

    /// <summary>The windows on screen, the last on top.</summary>
    readonly List<ClosableWindowCtrl> _activeWindows = [];

    readonly WindowMaskCtrl? _windowMask;

    protected BaseWindowManager()
    {
        Template = new FuncControlTemplate((_, _) => Overlay);
        Create();
        if (Mask is not null) _windowMask = Util.CreateInstance(Mask, Overlay);
        Follow(AboveMoves.Changed, _KeepAboveMoves);
    }

    /// <summary>"ShowWindow" or "CloseWindow", and the window.</summary>
    public event Action<string, ClosableWindowCtrl>? OnWindowEvent;

    /// <summary>The windows of the layer and its mask; the last lies on top.</summary>
    public Panel Overlay { get; } = new();

    internal IEnumerable<ClosableWindowCtrl> OpenWindows => _activeWindows.Where(window => window is { TakesMiddle: true, IsOpen: true });

    /// <summary>The windows that aren't gone, the last on top.</summary>
    internal virtual IEnumerable<ClosableWindowCtrl> ShownWindows => _activeWindows;

    /// <summary>The window on which keys act.</summary>
    internal ClosableWindowCtrl? KeyboardWindow => _activeWindows.LastOrDefault(window => window.HoldsKeyboard);

    protected override Timeline Timeline => GameClock.Main.Real;

    protected virtual IViewTemplate<WindowMaskCtrl>? Mask => R.data.coreWindows.WindowMaskBlur;

    /// <summary>Whether its windows end above the player's moves.</summary>
    protected virtual bool StaysAboveMoves => false;

    /// <summary>The queue. The window on screen is its head. The side panels keep their history here.</summary>
    protected List<BaseWindowManagerCacheItem> _windows { get; } = [];

    /// <summary>Shows a window on this layer, as soon as those before it are closed.</summary>
    public virtual void ShowWindow(IViewTemplate<ClosableWindowCtrl>? windowTemplate, ClosableWindowOptions options)
    {
        if (options.skipIfWindowTemplateAlreadyInQueue && IsWindowAlreadyInQueue(windowTemplate))
        {
            options.onGone?.Invoke();
            return;
        }
        var entry = new BaseWindowManagerCacheItem(windowTemplate, options);
        if (!options.noQueue)
        {
            _windows.Add(entry);
            if (_windows.Count > 1) return;
        }
        _ShowWindow(entry);
    }

    /// <summary>The same, and ends when the window has gone by whatever way; also when it will never come.</summary>
    public Task Open(IViewTemplate<ClosableWindowCtrl> windowTemplate, ClosableWindowOptions options)
    {
        var isGone = new TaskCompletionSource();
        ShowWindow(windowTemplate, options with { onGone = () => isGone.TrySetResult() });
        return isGone.Task;
    }

    public int GetWindowCount() => _windows.Count;

    public bool IsWindowAlreadyInQueue(IViewTemplate<ClosableWindowCtrl>? window) => _windows.Any(entry => entry.windowTemplate == window);

    /// <summary>Forgets the windows that wait. Those on screen stay.</summary>
    public void ClearWindowsQueue()
    {
        BaseWindowManagerCacheItem[] waiting = [.. _windows.Except(_entries.Values)];
        _windows.Clear();
        foreach (var entry in waiting) entry.options.onGone?.Invoke();
    }

    public bool IsActiveWindowExitCancellable() => _activeWindows.Any(window => window.IsVisible && _IsClosableOnExit(window));

    /// <summary>Closes the top-most window that the back key may close.</summary>
    public void CloseActiveWindow() => _activeWindows.LastOrDefault(window => window.IsOpen && _IsClosableOnExit(window))?.Close();

    public void CloseAllActiveWindows()
    {
        foreach (var window in ShownWindows.Reverse().ToArray()) window.Close();
    }

    public void DestroySingleton(string singletonName)
    {
        if (_singletons.Remove(singletonName, out var window)) window.Destroy();
    }

    public ClosableWindowCtrl? GetSingletonWindowInstance(string singletonName) => _singletons.GetValueOrDefault(singletonName);

    /// <summary>The id of the top-most window that shows something, or else its title, or else the name of its template.</summary>
    public string? GetActiveWindowName()
    {
        if (ShownWindows.LastOrDefault(window => window.ShowsSomething) is not { } window) return null;
        var options = window.GetOptions();
        return new[] { options?.windowId, options?.title, window.Name }.FirstOrDefault(name => !string.IsNullOrEmpty(name));
    }

    /// <summary>Stops drawing the whole layer, for example under a window that covers it.</summary>
    public virtual void StopRender() => Overlay.IsVisible = false;

    public virtual void ResumeRender() => Overlay.IsVisible = true;

    /// <summary>The back key has been released.</summary>
    public virtual void OnClickAndroidBack() { }

    /// <summary>The menu key has been released.</summary>
    public virtual void OnClickAndroidMenu() { }

    /// <summary>While a question is open, the back key reaches nothing behind it. What is only there for a moment ends.</summary>
    internal bool TryAnswerBackKey()
    {
        if (_activeWindows.LastOrDefault(window => window.IsMomentary) is { } shown)
        {
            shown.Close();
            return true;
        }
        if (_activeWindows.OfType<MessageWindowCtrl>().LastOrDefault() is not { } question) return false;
        if (question.GetOptions() is { closableOnExitButton: true }) question.Close();
        return true;
    }

    /// <summary>What dims the table behind the windows stays as it is, and so does a window that takes the whole screen.</summary>
    void _KeepAboveMoves()
    {
        if (!StaysAboveMoves) return;
        var isWhole = _activeWindows.Any(window => window.IsOpen && (window.CoversScene || window.GetOptions() is { hasMask: false }));
        var scale = isWhole ? 1 : AboveMoves.Scale;
        AboveMoves.Draw(Overlay, scale);
        if (_windowMask is not null) AboveMoves.Draw(_windowMask, 1 / scale);
    }

    protected void _RaiseWindowEvent(string name, ClosableWindowCtrl window) => OnWindowEvent?.Invoke(name, window);

    static bool _IsClosableOnExit(ClosableWindowCtrl window) => window.GetOptions() is { closableOnExitButton: true };
}

/// <summary>A window that waits for its turn, or that back leads to.</summary>
public sealed class BaseWindowManagerCacheItem(IViewTemplate<ClosableWindowCtrl>? windowTemplate, ClosableWindowOptions options)
{
    public IViewTemplate<ClosableWindowCtrl>? windowTemplate { get; } = windowTemplate;
    public ClosableWindowOptions options { get; } = options;
}
