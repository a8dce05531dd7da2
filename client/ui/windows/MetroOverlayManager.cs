using Avalonia;
using Avalonia.Controls;
using Avalonia.Media.Imaging;

namespace Quillmoor.Ui.Windows;

/// <summary>Side panels: one at a time, with a history that back walks. The back key's chain begins here, too.</summary>
public sealed partial class MetroOverlayManager : BaseWindowManager
{
    const double SecondsToHide = 0.25;

    /// <summary>Dims the lobby, so that the panel is what one sees: a press beside it closes it, and does nothing else.</summary>
    readonly Border _shade = new() { Classes = { "mask" }, IsHitTestVisible = false, Opacity = 0 };

    /// <summary>Behind a window in the middle, the lobby as it was before the first panel came.</summary>
    readonly BlurredScreen _lobby = new() { IsHitTestVisible = false, Opacity = 0 };

    MetroWindowCtrl? _activeMetroWindow;
    bool _isShaded, _isBlurred, _hideState;

    public MetroOverlayManager()
    {
        instance = this;
        Overlay.Children.AddRange([_lobby, _shade]);
        _shade.PointerPressed += (_, _) =>
        {
            _activeMetroWindow?.OnClickWindowMask();
        };
        BackKey.Answer(BackStep.Dialogs, () => SystemOverlayManager.instance.TryAnswerBackKey() || EffectsOverlayManager.instance.TryAnswerBackKey());
        BackKey.Answer(BackStep.PopUps, () => _TryClose(TutorialOverlayManager.instance) || (IsOverWindow && _TryGoBack()) || _TryClose(WindowOverlayManager.instance));
        BackKey.Answer(BackStep.SidePanel, _TryGoBack);
        BackKey.Answer(BackStep.WindowsOverScene, () => _TryClose(WindowOverlayBackManager.instance) || _TryClose(SceneTopOverlayManager.instance));
        BackKey.Answer(BackStep.SceneScreens, () => _TryClose(SceneOverlayManager.instance));
        BackKey.Answer(BackStep.TableControls, _TryLeaveTable);
        BackKey.Answer(BackStep.FullScreen, _TryLeaveFullScreen);
        BackKey.Answer(BackStep.Exit, _LeaveGame);
    }

    public static MetroOverlayManager instance { get; private set; } = null!;

    protected override IViewTemplate<WindowMaskCtrl>? Mask => null;

    /// <summary>The panel was opened from a pop-up window: it lies over it until the next window comes.</summary>
    internal bool IsOverWindow { get; private set; }

    internal override IEnumerable<ClosableWindowCtrl> ShownWindows => IsOpen ? [_activeMetroWindow!] : [];

    internal override IEnumerable<ClosableWindowCtrl> Visits => ShownWindows;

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

    /// <summary>Slides the whole layer out of sight, or back.</summary>
    public void Hide(bool state)
    {
        if (state == _hideState) return;
        _hideState = state;
        Run(() => _Slide(state ? new Point(Overlay.Bounds.Width, 0) : default));
    }

    public override void ShowWindow(IViewTemplate<ClosableWindowCtrl>? windowTemplate, ClosableWindowOptions options)
    {
        if (_activeMetroWindow is { } closing && closing.IsWindowCloseCalled()) OnWindowClose(closing);
        if (_activeMetroWindow is { } open)
        {
            if (options.windowId is not null && options.windowId == open.GetOptions()?.windowId)
            {
                if (!_TrySelectTab(open, options)) UIController.Flier(Term("flier/already_open"));
                options.onGone?.Invoke();
                return;
            }
            _KeepPlace();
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
        if (clip == "Show" && _activeMetroWindow is null && OpenTable.instance is null) Run(_TakePicture);
        if (entry.windowTemplate is null || _TryMakeWindow(entry.windowTemplate, entry.options) is not MetroWindowCtrl window)
        {
            Util.LogError($"{entry.windowTemplate?.Key ?? "NULL Window"} can't be shown as a side panel");
            _windows.Clear();
            _activeMetroWindow = null;
            return;
        }
        _LieOverWindow(WindowOverlayManager.instance.OpenWindows.Any());
        Overlay.Children.Move(Overlay.Children.IndexOf(window), clip == "Reveal" ? Overlay.Children.IndexOf(_shade) + 1 : Overlay.Children.Count - 1);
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

    async Task _Slide(Point to)
    {
        Overlay.IsVisible = true;
        await Move(Overlay, to, SecondsToHide);
        Overlay.IsVisible = !_hideState;
    }

    void _LieOverWindow(bool isOver)
    {
        IsOverWindow = isOver;
        ZIndex = isOver ? WindowOverlayManager.instance.ZIndex + 1 : WindowOverlayManager.instance.ZIndex - 1;
    }

    /// <summary>Dims the lobby behind a panel, and blurs it behind a window in the middle, which has a mask of its own. A table goes on beside both.</summary>
    internal void ShadeLobby()
    {
        var panel = OpenTable.instance is null && _activeMetroWindow?.IsWindowCloseCalled() == false ? _activeMetroWindow : null;
        _shade.IsHitTestVisible = panel is { IsInMiddle: false };
        _Show(_shade, _shade.IsHitTestVisible, ref _isShaded);
        _Show(_lobby, panel is { IsInMiddle: true }, ref _isBlurred);
        if (_activeMetroWindow is null) Run(_ForgetPicture);
    }

    void _Show(Control behind, bool isWanted, ref bool isShown)
    {
        if (isWanted == isShown) return;
        isShown = isWanted;
        Run(() => Fade(behind, isWanted ? 1 : 0, SecondsToHide));
    }

    async Task _TakePicture()
    {
        if (TopLevel.GetTopLevel(this) is not { } screen || await CameraBlur.TakeBlurSnapShot(screen) is not { } picture) return;
        _SetPicture(picture);
    }

    async Task _ForgetPicture()
    {
        await Wait(SecondsToHide);
        if (_activeMetroWindow is null) _SetPicture(null);
    }

    void _SetPicture(Bitmap? picture)
    {
        var before = _lobby.Picture;
        _lobby.Picture = picture;
        before?.Dispose();
    }

    /// <summary>Lets a panel begin with the tab that was open when another one came over it.</summary>
    static ClosableWindowOptions _WithTab(ClosableWindowOptions options, int index)
    {
        return options with
        {
            tabsWidgetOptions = options.tabsWidgetOptions is { } own ? Select(own) : null,
            widgets = [.. options.widgets.Select(widget => widget.options is TabsWidgetOptions tabs ? widget with { options = Select(tabs) } : widget)],
        };

        TabsWidgetOptions Select(TabsWidgetOptions tabs) => tabs with { isReturn = true, buttons = [.. tabs.buttons.Select(tab => tab with { selected = tab.index == index })] };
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

    /// <summary>Back will find the panel as it is now.</summary>
    void _KeepPlace()
    {
        if (_activeMetroWindow is { } open && _windows.Count > 0 && _windows[^1] is var last && ReferenceEquals(last.options, open.GetOptions()))
        {
            var options = _TabsOf(open) is { } tabs ? _WithTab(last.options, tabs.GetSelectedIndex()) : last.options;
            _windows[^1] = new BaseWindowManagerCacheItem(last.windowTemplate, options is ScrollWindowOptions scrolling ? scrolling with { scrolledTo = open.ScrolledTo } : options);
        }
    }

    async Task _CloseOnNextFrame(MetroWindowCtrl window)
    {
        await NextFrame();
        if (window != _activeMetroWindow) window.Close();
    }
}
