using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

public enum ReadyState
{
    /// <summary>Nothing has finished yet.</summary>
    DEFAULT,
    SHOW_COMPLETE,
    HIDE_COMPLETE,
}

/// <summary>
/// The base of every window and side panel. It comes with the clip "Show" of its template and goes with "Hide";
/// a template without them moves in the usual way. Windows are made by the layers only.
/// </summary>
public partial class ClosableWindowCtrl : BaseComponent, IClosable
{
    public static readonly StyledProperty<bool> CoversSceneProperty =
        AvaloniaProperty.Register<ClosableWindowCtrl, bool>(nameof(CoversScene));

    [Part] protected readonly TextBlock? Title = null;
    [Part] protected readonly Button? CloseButton = null;
    /// <summary>Gets the widgets of the options.</summary>
    [Part] protected readonly Panel? ContentGroup = null;
    /// <summary>The window's tabs; they take the place of its widgets.</summary>
    [Part] protected readonly TabsWidgetCtrl? TabsWidget = null;

    readonly List<BaseComponent> _instances = [];
    Action<ClosableWindowCtrl>? _onClose, _onCloseLastFrame, _onShow;
    ClosableWindowFullScreenCtrl? _fullScreen;
    bool _windowCloseCalled, _isOnScreen;

    /// <summary>The show has finished. No handler of a window's events is registered twice.</summary>
    public event Action<ClosableWindowCtrl>? OnShow
    {
        add => _onShow = _onShow - value + value;
        remove => _onShow -= value;
    }

    /// <summary>The hide is at its last frame.</summary>
    public event Action<ClosableWindowCtrl>? OnCloseLastFrame
    {
        add => _onCloseLastFrame = _onCloseLastFrame - value + value;
        remove => _onCloseLastFrame -= value;
    }

    /// <summary>The window has closed.</summary>
    public event Action<ClosableWindowCtrl>? OnClose
    {
        add => _onClose = _onClose - value + value;
        remove => _onClose -= value;
    }

    /// <summary>The clips that the window comes and goes with.</summary>
    internal string ShowClip { get; set; } = "Show";
    internal string HideClip { get; set; } = "Hide";

    /// <summary>There for a moment only: a press anywhere or the back key ends it.</summary>
    protected internal virtual bool IsMomentary => false;

    /// <summary>Some windows are open all the time and have something to say now and then.</summary>
    protected internal virtual bool ShowsSomething => true;

    /// <summary>The player has it before him, in the middle of the screen.</summary>
    internal virtual bool TakesMiddle => GetOptions() is { hasMask: true };

    /// <summary>Set in the template of a window that covers the whole scene, so that the scene needn't be drawn.</summary>
    public bool CoversScene
    {
        get => GetValue(CoversSceneProperty);
        set => SetValue(CoversSceneProperty, value);
    }

    public ReadyState readyState { get; private set; }

    /// <summary>The layer's mask while it lies beneath this window.</summary>
    public WindowMaskCtrl? windowMask { get; internal set; }

    /// <summary>Windows open and close while the game is paused, too.</summary>
    protected override Timeline Timeline => GameClock.Main.Real;

    public new ClosableWindowOptions? GetOptions() => base.GetOptions() as ClosableWindowOptions;

    /// <summary>The widgets in the window, in their order.</summary>
    public List<BaseComponent> GetInstances() => _instances;

    /// <summary>True from the moment when the window begins to close until it is shown again.</summary>
    public bool IsWindowCloseCalled() => _windowCloseCalled;

    /// <summary>It can be seen, and isn't about to go.</summary>
    internal bool IsOpen => IsVisible && !_windowCloseCalled;

    /// <summary>The window of this kind that was shown last, unless it is closed or about to be; else null.</summary>
    protected static T? StillOpen<T>() where T : ClosableWindowCtrl => Shown<T>() is { _windowCloseCalled: false } shown ? shown : null;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is ClosableWindowOptions own) _SetOptions(own);
    }

    /// <summary>Called by the layer once the options are set.</summary>
    public void Show()
    {
        PrepareToShow();
        _isOnScreen = true;
        ClearValue(IsHitTestVisibleProperty);
        if (GetOptions()?.animate ?? true)
            Run(_PlayShow);
        else
            OnFinishShowAnimation();
        _PlayWoosh();
        _TakeFocus();
    }

    /// <summary>Called by the layer before the options are set: from now on the window may close again.</summary>
    internal void PrepareToShow()
    {
        _windowCloseCalled = false;
        IsVisible = true;
    }

    /// <summary>Calls once, when the window has closed or has ended by a mistake of its own.</summary>
    internal void WhenGone(Action? callback)
    {
        if (callback is null) return;
        var isCalled = false;
        OnClose += OnClosed;
        WhenDestroyed(Call);

        void OnClosed(ClosableWindowCtrl window)
        {
            OnClose -= OnClosed;
            Call();
        }

        void Call()
        {
            if (isCalled) return;
            isCalled = true;
            callback();
        }
    }

    /// <summary>Begins to close; further calls change nothing until the window is shown again.</summary>
    public virtual void Close()
    {
        if (_windowCloseCalled || Life.IsCancellationRequested) return;
        _windowCloseCalled = true;
        IsHitTestVisible = false;
        _ReturnFocus();
        windowMask?.OnWindowClose(this);
        _fullScreen?.OnBeginHideAnimation();

        // a window that closes before it was ever seen has nothing to hide
        if (_isOnScreen) _PlayWoosh();
        if (_isOnScreen && (GetOptions()?.animate ?? true))
            Run(_PlayHide);
        else
            _Close();
    }

    public virtual void OnFinishShowAnimation()
    {
        readyState = ReadyState.SHOW_COMPLETE;
        _fullScreen?.OnFinishShowAnimation();
        _FocusFirst();
        _onShow?.Invoke(this);
    }

    public virtual void OnLastFrameHideAnimation() => _Tell(_onCloseLastFrame);

    public virtual void OnFinishHideAnimation() => _Close();

    public virtual void OnClickAndroidBack() => Close();

    public virtual void OnClickCloseButton() => Close();

    public virtual void OnClickWindowMask()
    {
        if (GetOptions() is { closeOnMaskClick: true }) Close();
    }

    /// <summary>Shows a title; none hides it.</summary>
    public virtual void SetTitle(string? title)
    {
        if (Title is null) return;
        Title.Text = title;
        Title.IsVisible = title is not null;
    }

    protected override void OnCreated()
    {
        if (CoversScene)
        {
            _fullScreen = new ClosableWindowFullScreenCtrl();
            WhenDestroyed(_fullScreen.OnBeginHideAnimation);
        }
        CloseButton?.Click += (_, _) => OnClickCloseButton();
    }

    protected override Clip? FindClip(string name) =>
        base.FindClip(name) ?? (GetOptions()?.animationController ?? R.data.coreWindows.DefaultWindowAnimationController).GetClip(name);

    void _SetOptions(ClosableWindowOptions options)
    {
        if (CloseButton is not null && options.hideCloseButton) CloseButton.IsVisible = false;
        SetTitle(options.title);
        options.initCallback?.Invoke(this);
        if (TabsWidget is not null)
            TabsWidget.SetOptions(options.tabsWidgetOptions);
        else if (options.autoRenderWidgets && options.widgets.Count > 0)
            Run(() => _AutoRenderWidgets(options.widgets));
        _fullScreen?.OnSetOptions();
    }

    /// <summary>While it comes it takes no press.</summary>
    async Task _PlayShow()
    {
        IsHitTestVisible = false;
        var isThere = await PlayClip(ShowClip);
        if (!_windowCloseCalled) ClearValue(IsHitTestVisibleProperty);
        if (isThere) OnFinishShowAnimation();
    }

    async Task _PlayHide()
    {
        if (!await PlayClip(HideClip)) return;
        OnLastFrameHideAnimation();
        OnFinishHideAnimation();
    }

    void _Close()
    {
        readyState = ReadyState.HIDE_COMPLETE;
        _isOnScreen = false;
        IsVisible = false;
        _Tell(_onClose);
        if (GetOptions()?.singleton is null) Destroy();
    }

    void _Tell(Action<ClosableWindowCtrl>? listeners) =>
        ErrorTrace.TellAll("What follows a window", listeners, listener => listener(this));

    void _PlayWoosh()
    {
        if (GetOptions()?.soundEffect ?? true) SoundController.instance.PlayWithTimeCheck("woosh_large", 1);
    }
}

/// <summary>A window with options of its own kind.</summary>
public abstract class ClosableWindowCtrl<TOptions> : ClosableWindowCtrl where TOptions : ClosableWindowOptions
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
