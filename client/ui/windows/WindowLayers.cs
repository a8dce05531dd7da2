using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Quillmoor.Ui.Windows;

/// <summary>The nine layers of windows, the last on top.</summary>
public sealed class WindowLayers : Panel
{
    /// <summary>No system lets a double click take longer; and who presses Enter again so soon hasn't read what came between.</summary>
    const double SecondsOfDoubleClick = 1, SecondsToRead = 0.5;

    /// <summary>So long after his fold a player may go on to something else before a window comes back.</summary>
    const double SecondsToGoOn = 1;

    /// <summary>The player's own moves may lie where something has gone: they wait no longer.</summary>
    const double SecondsToNoticeGone = 1;

    /// <summary>Something else needs the player, and what hid it has gone.</summary>
    internal static Change RoomMade { get; } = new();

    TopLevel? _window;
    TimeSpan? _lastPress;
    Key _handledKey;
    bool _isEnterHeld, _isComingBack;

    /// <summary>When something else last needed the player.</summary>
    TimeSpan _madeRoom;

    public WindowLayers() => Renew();

    /// <summary>The lobby or the table, which lies beneath all layers.</summary>
    public Control? Scene
    {
        get;
        set => SceneOverlayManager.instance.Scene = field = value;
    }

    /// <summary>The windows that the player has before him; what only lies at the edge is none.</summary>
    internal IEnumerable<ClosableWindowCtrl> OpenWindows => Children.OfType<BaseWindowManager>().SelectMany(layer => layer.OpenWindows);

    /// <summary>The player has no window before him, not even one that is just going, and none that is about to come.</summary>
    internal bool IsFree => !Children.OfType<BaseWindowManager>().Any(layer => layer.IsMiddleTaken || layer.HasNextWindow);

    /// <summary>The layers as they lie now: a side panel may lie over a window.</summary>
    IEnumerable<BaseWindowManager> _LayersFromTop => Children.OfType<BaseWindowManager>().OrderByDescending(layer => layer.ZIndex);

    /// <summary>The window on which keys act. A side panel leaves them to the game, but not to a window that it lies over.</summary>
    ClosableWindowCtrl? _KeyboardWindow => _LayersFromTop.TakeWhile(layer => layer is not MetroOverlayManager { IsInSight: true }).Select(layer => layer.KeyboardWindow).FirstOrDefault(window => window is not null);

    IEnumerable<ClosableWindowCtrl> _WindowsInSight => Children.OfType<BaseWindowManager>().SelectMany(layer => layer.ShownWindows.Except(layer.WindowsAside)).Where(window => !window.IsWindowCloseCalled());

    IEnumerable<ClosableWindowCtrl> _WindowsAside => Children.OfType<BaseWindowManager>().SelectMany(layer => layer.WindowsAside);

    /// <summary>He has opened something else since, and what is out of sight would come over it.</summary>
    bool _HasGoneOn => Children.OfType<BaseWindowManager>().Where(layer => layer.ZIndex < TutorialOverlayManager.instance.ZIndex && !layer.WindowsAside.Any())
        .SelectMany(layer => layer.Visits).Any(window => Arrival.HasComeAfter(window, _madeRoom));

    /// <summary>Something else needs the player now, such as his turn: what hides it goes. A press that still means that does nothing else.</summary>
    /// <param name="more">Closes what goes, too.</param>
    public void MakeRoom(Action more)
    {
        _isComingBack = false;
        _madeRoom = GameClock.Main.Real.Now;
        ClosableWindowCtrl[] open = [.. _WindowsInSight];
        foreach (var layer in Children.OfType<BaseWindowManager>()) layer.MakeRoom();
        more();
        RoomMade.Tell();
        foreach (var gone in open.Except(_WindowsInSight)) MainSteps.Run(life => Arrival.TellGone(gone, life, SecondsToNoticeGone));
    }

    /// <summary>Nothing else needs the player any more: what has only gone out of sight is there again in a moment. If he presses something else, he gets that instead.</summary>
    public void LetBack()
    {
        if (_isComingBack) return;
        _isComingBack = _WindowsAside.Any();
        if (_isComingBack) MainSteps.Run(_BringBack);
        else _LetBack();
    }

    async Task _BringBack(CancellationToken life)
    {
        var hasGoneOn = await Arrival.IsPressedWithin(SecondsToGoOn, life) || _HasGoneOn;
        if (!_isComingBack) return;
        _isComingBack = false;
        if (hasGoneOn)
        {
            GiveUpAside();
            return;
        }
        ClosableWindowCtrl[] back = [.. _WindowsAside];
        _LetBack();
        await _GiveWay(back, life);
    }

    void _LetBack()
    {
        foreach (var layer in Children.OfType<BaseWindowManager>()) layer.LetBack();
    }

    static async Task _GiveWay(ClosableWindowCtrl[] back, CancellationToken life)
    {
        if (!await Arrival.LetPressThrough(back, life)) return;
        foreach (var window in back) window.MakeRoom();
    }

    /// <summary>Nor does he want it any more.</summary>
    public void GiveUpAside()
    {
        foreach (var layer in Children.OfType<BaseWindowManager>()) layer.GiveUpAside();
    }

    /// <summary>Ends all windows and begins with empty layers, as at the start of the game.</summary>
    public void Renew()
    {
        _isComingBack = false;
        Util.DestroyChildren(this);
        Children.AddRange(
        [
            new SceneOverlayManager(), new SceneTopOverlayManager(), new WindowOverlayBackManager(), new MetroOverlayManager(), new WindowOverlayManager(),
            new TutorialOverlayManager(), new NotificationOverlayManager(), new EffectsOverlayManager(), new SystemOverlayManager(),
        ]);
        foreach (var (place, layer) in Children.Index()) layer.ZIndex = 2 * place; // a side panel finds room between two of them
        SceneOverlayManager.instance.Scene = Scene;
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        _window = TopLevel.GetTopLevel(this);
        _window?.AddHandler(PointerPressedEvent, _OnPressComing, RoutingStrategies.Tunnel);
        _window?.AddHandler(PointerMovedEvent, _OnMoveComing, RoutingStrategies.Tunnel);
        _window?.AddHandler(KeyDownEvent, _OnKeyComing, RoutingStrategies.Tunnel);
        _window?.AddHandler(KeyDownEvent, _OnKeyDown, RoutingStrategies.Bubble, handledEventsToo: true);
        _window?.AddHandler(KeyUpEvent, _OnKeyUp);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        _window?.RemoveHandler(PointerPressedEvent, _OnPressComing);
        _window?.RemoveHandler(PointerMovedEvent, _OnMoveComing);
        _window?.RemoveHandler(KeyDownEvent, _OnKeyComing);
        _window?.RemoveHandler(KeyDownEvent, _OnKeyDown);
        _window?.RemoveHandler(KeyUpEvent, _OnKeyUp);
        base.OnDetachedFromVisualTree(e);
    }

    static void _OnMoveComing(object? sender, PointerEventArgs e) => Arrival.NoteMove();

    void _OnPressComing(object? sender, PointerPressedEventArgs e) =>
        Arrival.Check(e, _IsAgainWithin(SecondsOfDoubleClick) && e.ClickCount > 1, Children.OfType<BaseWindowManager>().SelectMany(layer => layer.Visits));

    /// <summary>Tab and Enter are for the window on top, and so are all keys when what had them has gone. Enter that is held down answers one question, not the next one, too.</summary>
    void _OnKeyComing(object? sender, KeyEventArgs e)
    {
        if (e.Key is not (Key.Tab or Key.Enter) && e.Source != _window) return;
        var window = _KeyboardWindow;
        window?.KeepKeyboard();
        if (e.Key != Key.Enter) return;
        if (!_isEnterHeld) Arrival.Check(e, _IsAgainWithin(SecondsToRead), window);
        e.Handled |= _isEnterHeld && e.Source is not TextBox;
        _isEnterHeld = true;
        if (e.Handled || e.Source == _window || e.Source == _window?.FocusManager?.GetFocusedElement()) return;
        e.Handled = true; // what lies behind the window had the keyboard, as after a double click: it isn't pressed again
        window?.PressMainButton();
    }

    bool _IsAgainWithin(double seconds)
    {
        var (now, last) = (GameClock.Main.Real.Now, _lastPress);
        _lastPress = now;
        return last is { } time && (now - time).TotalSeconds < seconds;
    }

    /// <summary>A key that has closed a list or a menu does nothing more when it is released.</summary>
    void _OnKeyDown(object? sender, KeyEventArgs e)
    {
        _handledKey = e.Handled ? e.Key : Key.None;
        if (e is { Key: Key.Enter, Handled: false, Source: not TextBox }) _KeyboardWindow?.PressMainButton();
    }

    void _OnKeyUp(object? sender, KeyEventArgs e)
    {
        if (e.Key == Key.Enter) _isEnterHeld = false;
        if (e.Key == _handledKey) return;
        var layers = Children.OfType<BaseWindowManager>().ToArray();
        foreach (var layer in layers)
        {
            if (e.Key == Key.Escape) layer.OnClickAndroidBack();
            if (e.Key == Key.Apps) layer.OnClickAndroidMenu();
        }
    }
}
