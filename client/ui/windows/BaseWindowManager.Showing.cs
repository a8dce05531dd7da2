namespace Quillmoor.Ui.Windows;

// How a window comes on screen, and what follows when it has closed.
partial class BaseWindowManager
{
    /// <summary>The queue entries of the windows on screen; windows without a queue have none.</summary>
    readonly Dictionary<ClosableWindowCtrl, BaseWindowManagerCacheItem> _entries = [];

    protected virtual void _ShowWindow(BaseWindowManagerCacheItem entry)
    {
        try
        {
            if (entry.windowTemplate is null) throw new ArgumentException("NULL Window");
            _ShowWindowNow(entry.windowTemplate, entry);
        }
        catch (Exception)
        {
            // a window that can't be shown must not keep the others waiting
            Run(() => _ShowWindowNext(entry, null));
            throw;
        }
    }

    /// <summary>The kept window of the singleton's key, or a new one on top of the layer.</summary>
    protected ClosableWindowCtrl _GetWindowInstance(IViewTemplate<ClosableWindowCtrl> template, ClosableWindowOptions options)
    {
        if (options.singleton is not { } key) return Util.CreateInstance(template, Overlay);
        if (!_singletons.TryGetValue(key, out var window)) _singletons[key] = window = Util.CreateInstance(template, Overlay);
        window.IsVisible = true;
        return window;
    }

    protected virtual void OnWindowClose(ClosableWindowCtrl window)
    {
        window.OnClose -= OnWindowClose;
        _activeWindows.Remove(window);
        if (_entries.Remove(window, out var entry))
            Run(() => _ShowWindowNext(entry, window));
        else
            _RaiseWindowEvent("CloseWindow", window);
    }

    void _ShowWindowNow(IViewTemplate<ClosableWindowCtrl> template, BaseWindowManagerCacheItem entry)
    {
        var options = entry.options;
        if (options.hasMask) _windowMask?.PrepareForShowWindow();
        var window = _GetWindowInstance(template, options);
        if (options.siblingIndex >= 0)
            Overlay.Children.Move(Overlay.Children.IndexOf(window), Math.Min(options.siblingIndex, Overlay.Children.Count - 1));
        if (options.hasMask) _windowMask?.Show(window);
        if (!options.noQueue) _entries[window] = entry;
        window.OnClose += OnWindowClose;
        window.SetOptions(options);

        // some close again as soon as they have read their options
        if (window.IsWindowCloseCalled()) return;
        window.Show();
        _activeWindows.Add(window);
        _RaiseWindowEvent("ShowWindow", window);
    }

    async Task _ShowWindowNext(BaseWindowManagerCacheItem closed, ClosableWindowCtrl? window)
    {
        await Wait(SecondsBetweenWindows);
        var wasHead = _windows.FirstOrDefault() == closed;
        _windows.Remove(closed);
        if (window is { IsDestroyed: false }) _RaiseWindowEvent("CloseWindow", window);
        if (wasHead && _windows.Count > 0) _ShowWindow(_windows[0]);
    }
}
