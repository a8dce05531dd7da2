using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Ui.Panels;

/// <summary>Side panels: one at a time, with a history that back walks. The back key's chain begins here, too.</summary>
public sealed partial class MetroOverlayManager : BaseWindowManager
{
    const double SecondsToFade = 0.25;

    /// <summary>Dims the lobby, so that the panel is what one sees: a press beside it closes it, and does nothing else.</summary>
    readonly Border _shade = new() { Classes = { "mask" }, IsHitTestVisible = false, Opacity = 0 };

    MetroWindowCtrl? _activeMetroWindow;

    public MetroOverlayManager()
    {
        instance = this;
        Overlay.Children.Add(_shade);
        _shade.PointerPressed += (_, _) => _activeMetroWindow?.OnClickWindowMask();
        BackKey.Answer(BackStep.Dialogs, () =>
            SystemOverlayManager.instance.TryAnswerBackKey() || EffectsOverlayManager.instance.TryAnswerBackKey());
        BackKey.Answer(BackStep.PopUps, () =>
            _TryClose(TutorialOverlayManager.instance) || (IsOverWindow && _TryGoBack()) || _TryClose(WindowOverlayManager.instance));
        BackKey.Answer(BackStep.SidePanel, _TryGoBack);
        BackKey.Answer(BackStep.WindowsOverScene, () =>
            _TryClose(WindowOverlayBackManager.instance) || _TryClose(SceneTopOverlayManager.instance));
        BackKey.Answer(BackStep.SceneScreens, () => _TryClose(SceneOverlayManager.instance));
        BackKey.Answer(BackStep.TableControls, _TryLeaveTable);
        BackKey.Answer(BackStep.FullScreen, _TryLeaveFullScreen);
        BackKey.Answer(BackStep.Exit, _LeaveGame);
    }

    public static MetroOverlayManager instance { get; private set; } = null!;

    protected override IViewTemplate<WindowMaskCtrl>? Mask => null;

    /// <summary>The panel was opened from a pop-up window: it lies over it until the next window comes.</summary>
    internal bool IsOverWindow => ZIndex > WindowOverlayManager.instance.ZIndex;

    internal override IEnumerable<ClosableWindowCtrl> ShownWindows => IsOpen ? [_activeMetroWindow!] : [];

    /// <summary>A panel is there, and isn't about to go.</summary>
    internal bool IsOpen => _activeMetroWindow is { } panel && !panel.IsWindowCloseCalled();

    /// <summary>How much a panel takes at the right edge; 0 without one, and for a window in the middle.</summary>
    internal double SideWidth => IsOpen && _activeMetroWindow is { IsInMiddle: false } panel ? panel.Width : 0;

    public MetroWindowCtrl? GetActiveWindow() => _activeMetroWindow;

    public new void CloseActiveWindow() => _activeMetroWindow?.Close();

    /// <summary>Back will skip the panel before this one.</summary>
    public void DeleteLastNavigationHistory()
    {
        if (_windows.Count > 0) _windows.RemoveAt(_windows.Count - 1);
    }

    public override void ShowWindow(IViewTemplate<ClosableWindowCtrl>? windowTemplate, ClosableWindowOptions options)
    {
        if (_activeMetroWindow is { } closing && closing.IsWindowCloseCalled()) OnWindowClose(closing);
        if (_activeMetroWindow is { } open)
        {
            if (options.windowId is not null && options.windowId == open.GetOptions()?.windowId)
            {
                UIController.Flier(Term("flier/already_open"));
                options.onGone?.Invoke();
                return;
            }
            _Leave(open);
            open.HideClip = "Cover";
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

    internal void LieUnderWindow() => _LieOverWindow(false);

    protected override void _ShowWindow(BaseWindowManagerCacheItem entry) => _ShowPanel(entry, "Show");

    /// <summary>Closed by any way but back: the history is over.</summary>
    protected override void OnWindowClose(ClosableWindowCtrl window)
    {
        _Leave((MetroWindowCtrl)window);
        _activeMetroWindow = null;
        ShadeLobby();
        _windows.Clear();
        _RaiseWindowEvent("CloseWindow", window);
    }

    protected override void _OnWindowGone(ClosableWindowCtrl window)
    {
        base._OnWindowGone(window);
        if (window == _activeMetroWindow) OnWindowClose(window);
    }

    void _OnWindowClickBack(MetroWindowCtrl window)
    {
        if (window.IsWindowCloseCalled()) return;
        _Leave(window);
        _activeMetroWindow = null;
        window.HideClip = "Hide";
        if (_windows.Count > 1)
            Run(() => _CloseOnNextFrame(window));
        else
            window.Close();
        DeleteLastNavigationHistory();
        if (_windows.Count > 0)
        {
            _ShowPanel(_windows[^1], "Reveal");
            return;
        }
        ShadeLobby();
        _RaiseWindowEvent("CloseWindow", window);
    }

    /// <param name="entry">The panel and its options.</param>
    /// <param name="clip">"Show" slides it over the one before; "Reveal" puts it beneath the one that back leads away from.</param>
    void _ShowPanel(BaseWindowManagerCacheItem entry, string clip)
    {
        if (entry.windowTemplate is null || _TryMakeWindow(entry.windowTemplate, entry.options) is not MetroWindowCtrl window)
        {
            Util.LogError($"{entry.windowTemplate?.Key ?? "NULL Window"} can't be shown as a side panel");
            _windows.Clear();
            _activeMetroWindow = null;
            return;
        }
        _LieOverWindow(WindowOverlayManager.instance.OpenWindows.Any());
        var place = clip == "Reveal" ? Overlay.Children.IndexOf(_shade) + 1 : Overlay.Children.Count - 1;
        Overlay.Children.Move(Overlay.Children.IndexOf(window), place);
        (window.ShowClip, window.HideClip) = (clip, "Hide");
        window.OnClose += OnWindowClose;
        window.OnClickBack += _OnWindowClickBack;
        _activeMetroWindow = window;
        ShadeLobby();
        window.PrepareToShow();
        if (!_TrySetOptions(window, entry.options) || window.IsWindowCloseCalled()) return;
        window.Show();
        _RaiseWindowEvent("ShowWindow", window);
    }

    void _LieOverWindow(bool isOver) => ZIndex = WindowOverlayManager.instance.ZIndex + (isOver ? 1 : -1);

    /// <summary>Dims the lobby behind a panel at the edge; one in the middle has a mask of its own. A table goes on beside it.</summary>
    internal void ShadeLobby()
    {
        var isShaded = OpenTable.instance is null && _activeMetroWindow is { IsInMiddle: false } && IsOpen;
        if (isShaded == _shade.IsHitTestVisible) return;
        _shade.IsHitTestVisible = isShaded;
        Run(() => Fade(_shade, isShaded ? 1 : 0, SecondsToFade));
    }

    static bool _TryClose(BaseWindowManager layer)
    {
        if (!layer.IsActiveWindowExitCancellable()) return false;
        layer.CloseActiveWindow();
        return true;
    }

    static bool _TryLeaveTable()
    {
        OpenTable.instance?.OnBackKey();
        return OpenTable.instance is not null;
    }

    static bool _TryLeaveFullScreen()
    {
        var isFullScreen = AutoScale.instance.IsFullScreen;
        AutoScale.instance.SetFullScreen(false);
        return isFullScreen;
    }

    static bool _LeaveGame()
    {
        Login.instance.ExitApp();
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
        if (window != _activeMetroWindow) window.Close();
    }
}
