namespace Quillmoor.Ui.Windows;

// How a window comes on screen, and what follows when it has closed.
partial class BaseWindowManager
{
    /// <summary>The queue entries of the windows on screen; windows without a queue have none.</summary>
    readonly Dictionary<ClosableWindowCtrl, BaseWindowManagerCacheItem> _entries = [];

    /// <summary>Shows the window of an entry. One that can't be shown is reported and keeps no other waiting.</summary>
    protected virtual void _ShowWindow(BaseWindowManagerCacheItem entry)
    {
        if (entry.windowTemplate is null)
        {
            Util.LogError("NULL Window");
            Run(() => _ShowWindowNext(entry, null));
            return;
        }
        if (_TryMakeWindow(entry.windowTemplate, entry.options) is not { } window)
        {
            Run(() => _ShowWindowNext(entry, null));
            return;
        }
        if (!entry.options.noQueue) _entries[window] = entry;
        if (entry.options.preloadImageAssetNames is { } names) window.SetLocaleAssetNames(names);
        if (window.IsPreloadAllAssets() && window.GetLocaleAssetUrls() is { Count: > 0 } pictures)
            _Preload(pictures, window, entry.options);
        else
            _ShowWindowNow(window, entry.options);
    }

    void _Preload(IReadOnlyList<string> pictures, ClosableWindowCtrl window, ClosableWindowOptions options)
    {
        window.IsVisible = false;
        Assets.PreloadAssets(pictures, isComplete =>
        {
            if (window.IsDestroyed) return;
            if (isComplete || !options.canSkipIfPreloadFailed)
                _ShowWindowNow(window, options);
            else
                window.Destroy();
        }, showLoader: true);
    }

    /// <summary>The kept window of the singleton's key, or a new one on top of the layer; none when it can't be made.</summary>
    protected ClosableWindowCtrl? _TryMakeWindow(IViewTemplate<ClosableWindowCtrl> template, ClosableWindowOptions options)
    {
        if (options.singleton is { } key && _singletons.TryGetValue(key, out var kept))
        {
            kept.WhenGone(options.onGone);
            return kept;
        }
        ClosableWindowCtrl? window = null;
        Guard(() => window = Util.CreateInstance(template, Overlay));
        if (window is null)
        {
            options.onGone?.Invoke();
            return null;
        }
        if (options.singleton is not null) _singletons[options.singleton] = window;
        window.WhenDestroyed(() => _OnWindowGone(window));
        window.WhenGone(options.onGone);
        return window;
    }

    /// <summary>Applies the options. A window that fails at it is destroyed.</summary>
    protected bool _TrySetOptions(ClosableWindowCtrl window, ClosableWindowOptions options)
    {
        if (Guard(() => window.SetOptions(options))) return true;
        window.Destroy();
        return false;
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

    /// <summary>Ended without being closed, for example by its own mistake.</summary>
    protected virtual void _OnWindowGone(ClosableWindowCtrl window)
    {
        foreach (var (key, kept) in _singletons)
        {
            if (kept == window) _singletons.Remove(key);
        }
        window.OnClose -= OnWindowClose;
        _activeWindows.Remove(window);
        _windowMask?.OnWindowClose(window);
        if (_entries.Remove(window, out var entry)) Run(() => _ShowWindowNext(entry, null));
    }

    void _ShowWindowNow(ClosableWindowCtrl window, ClosableWindowOptions options)
    {
        if (options.siblingIndex >= 0)
            Overlay.Children.Move(Overlay.Children.IndexOf(window), Math.Min(options.siblingIndex, Overlay.Children.Count - 1));
        if (options.hasMask) _ShowMask(window);
        window.OnClose += OnWindowClose;

        // some close again as soon as they have read their options
        window.PrepareToShow();
        window.LoadLocalePictures();
        if (!_TrySetOptions(window, options) || window.IsWindowCloseCalled()) return;
        window.Show();
        _activeWindows.Remove(window);
        _activeWindows.Add(window);
        _KeepAboveMoves();
        _RaiseWindowEvent("ShowWindow", window);
    }

    void _ShowMask(ClosableWindowCtrl window)
    {
        _windowMask?.PrepareForShowWindow();
        _windowMask?.Show(window);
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
