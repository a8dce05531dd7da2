using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// A press is meant for what the player saw. What comes in takes none until it is there, and none of a double click that began
/// before: the second one would press what has just come under the pointer. And where something has gone by itself, nothing takes
/// one for a moment.
/// </summary>
public static class Arrival
{
    /// <summary>When a window or a page is there; in the future while it comes.</summary>
    static readonly AttachedProperty<TimeSpan> _timeProperty = AvaloniaProperty.RegisterAttached<Control, TimeSpan>("Time", typeof(Arrival), TimeSpan.MinValue);

    const double SecondsToNotice = 1.5, SecondsAfterPress = 3, SecondsAfterMove = 2, SecondsToSee = 0.6, SecondsToAnswer = 1.5, SecondsToChoose = 3, SecondsToClose = 6;

    /// <summary>What has gone by itself, with its layer, its place on the window, which counts only at first, and that of the button which closes it.</summary>
    static readonly List<(Control Gone, int Layer, Rect Place, Rect WayOut)> _left = [];

    /// <summary>He has pressed something else since it went: he has seen that.</summary>
    static readonly HashSet<Control> _missed = [];

    /// <summary>When the player began to press: with the first press of a double click.</summary>
    static TimeSpan _firstPress;

    /// <summary>How many presses there were; two games may press at the same time of their clocks.</summary>
    static int _presses;

    static TimeSpan _lastMove;

    /// <summary>A window has closed since the pointer last moved.</summary>
    static bool _hasClosed;

    /// <summary>When the present screen came: what he pressed before was meant for another one.</summary>
    static TimeSpan _screenCame;

    static bool _isRefused;

    static Arrival()
    {
        InputElement.TappedEvent.AddClassHandler<Control>((_, e) => e.Handled |= _isRefused); // it is told also of presses that nobody got
        // a hint is for who points at something, not for what has come under a pointer that rests, also because something above it has gone
        ToolTip.ToolTipOpeningEvent.AddClassHandler<Control>((view, e) => e.Cancel |= _hasClosed || !view.GetSelfAndVisualAncestors().OfType<Control>().All(part => part.GetValue(_timeProperty) < _lastMove));
    }

    /// <summary>The player has just pressed something, or is on his way to: a window that came now would come under his hand.</summary>
    public static bool IsHandBusy => _IsWithin(SecondsAfterPress, _firstPress) || _IsWithin(SecondsAfterMove, _lastMove);

    /// <summary>The player has pressed something on this screen, or has had time to choose what he will press: he is after something of his own.</summary>
    public static bool HasBegun => _firstPress > _screenCame || (_Now - _screenCame).TotalSeconds > SecondsToChoose;

    static TimeSpan _Now => GameClock.Main.Real.Now;

    /// <summary>Says that something comes now and will be there after some seconds; none if it is there.</summary>
    public static void Tell(Control view, double seconds = 0) => view.SetValue(_timeProperty, _Now + TimeSpan.FromSeconds(seconds));

    /// <summary>Whether it was there when the player began to press.</summary>
    public static bool IsPressMeantFor(Control view) => view.GetValue(_timeProperty) < _firstPress;

    /// <summary>Whether it has come since then.</summary>
    public static bool HasComeAfter(Control view, TimeSpan time) => view.GetValue(_timeProperty) > time;

    /// <summary>The player has had time to look at it.</summary>
    public static bool IsSeen(Control view) => view.GetValue(_timeProperty) < _Now - TimeSpan.FromSeconds(SecondsToNotice);

    /// <summary>He has seen it, or it has come right after a press of his: he knows that it is open.</summary>
    public static bool IsKnown(Control view) => IsSeen(view) || (view.GetValue(_timeProperty) - _firstPress).Duration().TotalSeconds < SecondsToAnswer;

    /// <summary>It has gone by itself a moment ago: who closes it now hasn't seen that.</summary>
    public static bool HasJustGone(Control view) => _JustGone.Any(left => left.Gone == view);

    /// <summary>The back key comes a moment after something has gone by itself: it was meant for that, which doesn't come back then.</summary>
    /// <returns>False when nothing has.</returns>
    internal static bool CloseJustGone()
    {
        Control[] gone = [.. _JustGone.Select(left => left.Gone)];
        foreach (var window in gone.OfType<ClosableWindowCtrl>()) window.MakeRoom();
        return gone.Length > 0;
    }

    static IEnumerable<(Control Gone, int Layer, Rect Place, Rect WayOut)> _JustGone => _left.Where(left => left.Place != default);

    /// <summary>A game that begins anew has a new clock.</summary>
    internal static void Init() => (_firstPress, _lastMove, _screenCame, _hasClosed) = (default, default, default, false);

    /// <summary>Another screen comes, such as the lobby. The player can choose there once he sees it.</summary>
    internal static void NoteScreen()
    {
        _screenCame = _Now;
        MainSteps.Run(async life =>
        {
            await OnScreen(life);
            _screenCame = _Now;
        });
    }

    /// <summary>The player moves the pointer.</summary>
    internal static void NoteMove() => (_lastMove, _hasClosed) = (_Now, false);

    /// <summary>A window closes.</summary>
    internal static void NoteClose() => _hasClosed = true;

    /// <summary>Ends when the player sees what has changed now. A busy machine draws late: the first frame begins to draw it, the next one comes when that is done.</summary>
    public static async Task OnScreen(CancellationToken life)
    {
        await GameClock.Main.Real.NextFrame(life);
        await GameClock.Main.Real.NextFrame(life);
    }

    /// <summary>Something goes though the player hasn't closed it: who presses there now still means it. Where a window that only waits out of sight had its way out, he means that somewhat longer, until he has pressed something else.</summary>
    /// <param name="gone">What goes; a window with a mask leaves the whole screen, a panel at the edge only its place.</param>
    /// <param name="life">Ends the step.</param>
    /// <param name="seconds">So long he means it wherever it was.</param>
    public static async Task TellGone(Control gone, CancellationToken life, double seconds = SecondsToNotice)
    {
        if (TopLevel.GetTopLevel(gone) is not { } screen || gone.TransformToVisual(screen) is not { } way) return;
        var window = gone as ClosableWindowCtrl;
        var place = window?.GetOptions() is { hasMask: true } && window is not MetroWindowCtrl { IsInMiddle: false } ? new Rect(screen.ClientSize) : new Rect(gone.Bounds.Size).TransformToAABB(way);
        var wayOut = window?.WayOut is { } button && button.TransformToVisual(screen) is { } wayOfButton ? new Rect(button.Bounds.Size).TransformToAABB(wayOfButton) : default;
        var left = (gone, _LayerOf(gone), place, wayOut);
        _left.Add(left);
        _missed.Remove(gone);
        try
        {
            await OnScreen(life);
            await GameClock.Main.Real.Wait(seconds, life);
            _left.Remove(left);
            _left.Add(left = left with { place = default });
            await GameClock.Main.Real.Wait(SecondsToClose - seconds, life);
        }
        finally
        {
            _left.Remove(left);
            _missed.Remove(gone);
        }
    }

    /// <summary>Windows come that nobody has asked for: who presses before he can have seen them means what lies behind, and that gets the press.</summary>
    /// <param name="windows">What has come.</param>
    /// <param name="life">Ends the step.</param>
    /// <param name="seconds">So long he may still mean what he saw before.</param>
    /// <returns>Whether he has pressed: the windows are in his way.</returns>
    public static async Task<bool> LetPressThrough(IEnumerable<ClosableWindowCtrl> windows, CancellationToken life, double seconds = SecondsToSee)
    {
        var pressesBefore = _presses;
        BaseWindowManager[] layers = [.. windows.Select(window => window.FindAncestorOfType<BaseWindowManager>()).OfType<BaseWindowManager>().Distinct()];
        foreach (var layer in layers) layer.IsHitTestVisible = false;
        try
        {
            await OnScreen(life);
            return _presses != pressesBefore || await IsPressedWithin(seconds, life);
        }
        finally
        {
            foreach (var layer in layers) layer.ClearValue(InputElement.IsHitTestVisibleProperty);
        }
    }

    /// <summary>Waits until the player presses anything, or some seconds have passed.</summary>
    public static async Task<bool> IsPressedWithin(double seconds, CancellationToken life)
    {
        var (begin, pressesBefore) = (_Now, _presses);
        while (_presses == pressesBefore && (_Now - begin).TotalSeconds < seconds) await GameClock.Main.Real.NextFrame(life);
        return _presses != pressesBefore;
    }

    /// <summary>A press of the pointer goes on only if it is meant for what lies there now.</summary>
    /// <param name="press">The press, before anybody gets it.</param>
    /// <param name="isAgain">It is the second of a double click.</param>
    /// <param name="visits">What the player has opened: the second press of a double click isn't for what lies beside it either.</param>
    internal static void Check(PointerPressedEventArgs press, bool isAgain, IEnumerable<ClosableWindowCtrl> visits)
    {
        if (!isAgain) _NotePress();
        var place = press.GetPosition(null);
        var layer = _LayerOfMask(press.Source as Visual);
        ClosableWindowCtrl[] closed = [.. _left.Where(left => left.Layer >= layer && left.WayOut.Contains(place) && (left.Place != default || _IsAside(left.Gone) && !_missed.Contains(left.Gone))).Select(left => left.Gone).OfType<ClosableWindowCtrl>()];
        _isRefused = closed.Length > 0 || _JustGone.Any(left => left.Layer >= layer && left.Place.Contains(place)) || isAgain && !visits.All(IsPressMeantFor)
            || press.Source is Visual pressed && !pressed.GetSelfAndVisualAncestors().OfType<Control>().All(IsPressMeantFor);
        press.Handled |= _isRefused;
        if (!_isRefused) _missed.UnionWith(_left.Select(left => left.Gone));
        foreach (var window in closed) window.MakeRoom(); // he doesn't want it back
    }

    /// <summary>The same for Enter, which means the window on top.</summary>
    internal static void Check(KeyEventArgs enter, bool isAgain, ClosableWindowCtrl? window)
    {
        if (!isAgain) _NotePress();
        enter.Handled |= window is not null && !IsPressMeantFor(window);
    }

    static void _NotePress()
    {
        _firstPress = _Now;
        _presses++;
    }

    /// <summary>The layer of the window with a mask in which he presses: what has gone behind it he could neither see nor press.</summary>
    static int _LayerOfMask(Visual? pressed) => pressed?.FindAncestorOfType<ClosableWindowCtrl>(includeSelf: true) is { } window && window.GetOptions() is { hasMask: true } ? _LayerOf(window) : 0;

    static int _LayerOf(Control view) => view.FindAncestorOfType<BaseWindowManager>()?.ZIndex ?? 0;

    static bool _IsAside(Control gone) => gone is ClosableWindowCtrl { IsEffectivelyVisible: false } window && !window.IsWindowCloseCalled();

    static bool _IsWithin(double seconds, TimeSpan past) => past > _screenCame && (_Now - past).TotalSeconds < seconds;
}
