namespace Quillmoor.Ui.Windows;

/// <summary>Side panels: one at a time, with a history that back walks. The back key's chain begins here, too.</summary>
public sealed partial class MetroOverlayManager : BaseWindowManager
{
    MetroWindowCtrl? _activeMetroWindow;
    bool _hideState;

    public MetroOverlayManager()
    {
        instance = this;
        BackKey.Answer(BackStep.PopUps, () => _TryClose(WindowOverlayManager.instance));
        BackKey.Answer(BackStep.SidePanel, _TryGoBack);
        BackKey.Answer(BackStep.WindowsOverScene, () => _TryClose(SceneTopOverlayManager.instance));
        BackKey.Answer(BackStep.SceneScreens, () => _TryClose(SceneOverlayManager.instance));
    }

    public static MetroOverlayManager instance { get; private set; } = null!;

    protected override IViewTemplate<WindowMaskCtrl>? Mask => null;

    public MetroWindowCtrl? GetActiveWindow() => _activeMetroWindow;

    public new void CloseActiveWindow() => _activeMetroWindow?.Close();

    /// <summary>Back will skip the panel before this one.</summary>
    public void DeleteLastNavigationHistory()
    {
        if (_windows.Count > 0) _windows.RemoveAt(_windows.Count - 1);
    }

    /// <summary>Slides the whole layer out of sight, or back.</summary>
    public void Hide(bool state)
    {
        if (state == _hideState) return;
        _hideState = state;
        Overlay.IsVisible = !state;
    }

    public override void ShowWindow(IViewTemplate<ClosableWindowCtrl>? windowTemplate, ClosableWindowOptions options)
    {
        if (_activeMetroWindow is { } open)
        {
            if (options.windowId is not null && options.windowId == open.GetOptions()?.windowId)
            {
                UIController.Flier(LocalizationHandler.GetLocaleByKey("flier/already_open"));
                return;
            }
            _Leave(open);
            Run(() => _CloseOnNextFrame(open));
        }
        var entry = new BaseWindowManagerCacheItem(windowTemplate, options);
        _windows.Add(entry);
        _ShowWindow(entry);
    }

    public override void OnClickAndroidBack() => BackKey.Press();

    public override void OnClickAndroidMenu()
    {
        if (_windows.Count == 0) UIController.ShowMetroButtonsWindow();
    }

    protected override void _ShowWindow(BaseWindowManagerCacheItem entry)
    {
        var window = (MetroWindowCtrl)_GetWindowInstance(entry.windowTemplate!, entry.options);
        window.OnClose += OnWindowClose;
        window.OnClickBack += _OnWindowClickBack;
        window.SetOptions(entry.options);
        window.Show();
        _activeMetroWindow = window;
        _RaiseWindowEvent("ShowWindow", window);
    }

    /// <summary>Closed by any way but back: the history is over.</summary>
    protected override void OnWindowClose(ClosableWindowCtrl window)
    {
        _Leave((MetroWindowCtrl)window);
        _activeMetroWindow = null;
        _windows.Clear();
        _RaiseWindowEvent("CloseWindow", window);
    }

    void _OnWindowClickBack(MetroWindowCtrl window)
    {
        _Leave(window);
        if (_windows.Count > 1)
            Run(() => _CloseOnNextFrame(window));
        else
            window.Close();
        DeleteLastNavigationHistory();
        if (_windows.Count > 0)
        {
            _ShowWindow(_windows[^1]);
            return;
        }
        _activeMetroWindow = null;
        _RaiseWindowEvent("CloseWindow", window);
    }

    static bool _TryClose(BaseWindowManager layer)
    {
        if (!layer.IsActiveWindowExitCancellable()) return false;
        layer.CloseActiveWindow();
        return true;
    }

    bool _TryGoBack()
    {
        if (_activeMetroWindow is not { } window || !window.IsInBuiltBackButton()) return false;
        window.OnClickBackButton();
        return true;
    }

    void _Leave(MetroWindowCtrl window)
    {
        window.OnClose -= OnWindowClose;
        window.OnClickBack -= _OnWindowClickBack;
    }

    async Task _CloseOnNextFrame(MetroWindowCtrl window)
    {
        await NextFrame();
        window.Close();
    }
}
