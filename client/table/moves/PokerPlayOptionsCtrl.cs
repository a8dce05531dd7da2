/*
 * Lets the viewer decide at his turn by fold, check or call, raise, or one of two quick raises.
 * _SetOptions sets everything up for a new turn from the player's allowed moves, and each button
 * ends in _SendPlayerMove, which closes the window and plays the move through the table. The
 * slider's visibility is the state that the rest follows: it decides whether the raise button
 * opens or sends, whether quick raises show, and whether a timer stands ready to raise when time
 * runs out. Opening another window closes the slider and with it stops that timer.
 */
using Avalonia.Controls;
using Quillmoor.Table.Model;
using static Quillmoor.Table.Model.PokerRoom.PlayerOptions;

namespace Quillmoor.Table.Moves;

public sealed record PokerPlayOptionsOptions : ClosableWindowOptions
{
    public required PokerRoom.PlayerInfo playerInfo { get; init; }
}

/// <summary>What the viewer may do while it is his turn.</summary>
public sealed class PokerPlayOptionsCtrl : ClosableWindowCtrl<PokerPlayOptionsOptions>
{
    /// <summary>
    /// One key for starting and cancelling, so that _ShowRaiseSlider can stop the timer it has
    /// started.
    /// </summary>
    const string TimeoutKey = "auotplay_raise_value";
    const double SafetyBeforeTimeout = 0.5, HeightOfMoves = 104;

    [Part] readonly PokerRaiseSliderCtrl _raiseSlider = null!;
    [Part] readonly Control _quickRaises = null!;
    [Part] readonly Button _buttonRaise01 = null!;
    [Part] readonly Button _buttonRaise02 = null!;
    [Part] readonly Button _buttonFold = null!;
    [Part] readonly Button _buttonCall = null!;
    [Part] readonly Button _buttonRaise = null!;

    /// <summary>
    /// The first two entries belong to the two quick buttons by position; a button without an entry
    /// is hidden, which keeps its click from reading past the end.
    /// </summary>
    IReadOnlyList<QuickRaise> _raises = [];
    /// <summary>
    /// True after the first press on fold when a confirmation is wanted; each new turn starts with
    /// false.
    /// </summary>
    bool _hasAskedForFold;

    public static PokerPlayOptionsCtrl? instance => Shown<PokerPlayOptionsCtrl>();

    protected override bool TakesKeyboard => true;

    /// <summary>True while the viewer has to decide.</summary>
    public bool IsPlayOptionsActive() => !IsDestroyed && IsOpen;

    PokerRoom.PlayerOptions _Allowed => Options!.playerInfo.options;

    bool _CanRaise => RaiseLimits.MayRaise(_Allowed);

    static PokerRoomCtrl? _Table => PokerRoomCtrl.instance;

    /// <summary>The player looks at something else, which ends above the three moves.</summary>
    static bool _IsWindowOpen => _windowLayers.Any(layer => layer.OpenWindows.Any())
        || MetroOverlayManager.instance is { IsOpen: true } panels && panels.GetActiveWindow() is { EndsAboveMoves: true };

    static BaseWindowManager[] _windowLayers =>
    [
        SceneTopOverlayManager.instance, WindowOverlayBackManager.instance, MetroOverlayManager.instance, WindowOverlayManager.instance,
    ];

    /// <summary>Prepares a raise.</summary>
    public void Choose(long raise)
    {
        if (!IsPlayOptionsActive()) return;
        // The slider has to be open first: opening sets its options anew and would overwrite a
        // value set before.
        if (!_raiseSlider.IsVisible) _ShowRaiseSlider(true);
        _raiseSlider.SetRaiseValue(raise);
    }

    /// <summary>The player has spent chips at his turn: he may do less now, but the sum that he has chosen stays.</summary>
    internal void ShowAnew()
    {
        _ShowCall();
        _ShowQuickRaises();
        // The value is read before the slider gets its new limits, which is how the chosen sum
        // survives. The quick raises are worked out earlier because their row is shown or hidden
        // in here.
        _ShowRaiseSlider(_raiseSlider.IsVisible && _CanRaise, _raiseSlider.RaiseValue);
    }

    /// <summary>Gives up the choice of a raise; false when none is made.</summary>
    public bool TryCloseRaiseSlider()
    {
        if (!IsPlayOptionsActive() || !_raiseSlider.IsVisible) return false;
        _ShowRaiseSlider(false);
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _buttonFold.Click += (_, _) => _OnClickFold();
        // The cases must match those in _ShowCall, or the button would play something other than
        // it says.
        _buttonCall.Click += (_, _) => _SendPlayerMove(_Allowed.action switch
        {
            CheckOrRaise or CheckOrAllIn => AutoPlay.Check,
            CallOrRaise => AutoPlay.Call,
            _ => AutoPlay.AllIn,
        });
        _buttonRaise.Click += (_, _) => _OnClickRaise();
        _buttonRaise01.Click += (_, _) => _SendPlayerMove(AutoPlay.Raise, _raises[0].Amount);
        _buttonRaise02.Click += (_, _) => _SendPlayerMove(AutoPlay.Raise, _raises[1].Amount);
        _raiseSlider.OnRaiseValueChanged += _ShowRaiseButton;
        foreach (var layer in _windowLayers)
        {
            layer.OnWindowEvent += _OnWindowEvent;
            // The managers live longer than this window; without this they would go on calling it
            // after its end. The very layer subscribed to is captured, since _windowLayers builds
            // a new array each time.
            WhenDestroyed(() => layer.OnWindowEvent -= _OnWindowEvent);
        }
        // Gives the room back also when the window is destroyed without Close.
        WhenDestroyed(() => AboveMoves.Height = 0);
    }

    public override void Close()
    {
        AboveMoves.Height = 0;
        base.Close();
    }

    protected override void _SetOptions(PokerPlayOptionsOptions options)
    {
        _hasAskedForFold = false;
        AboveMoves.Height = HeightOfMoves;
        _ShowFold();
        _ShowCall();
        _ShowQuickRaises();
        // Also cancels a timer left from an earlier turn. It follows the quick raises, whose count
        // decides whether their row is shown.
        _ShowRaiseSlider(false);
        // From the choice made ahead only the wish to raise is taken over; the sum starts afresh.
        if (_CanRaise && _Table?.autoPlay.Selected == AutoPlay.Raise) _ShowRaiseSlider(true);
        Util.PlayHapticFeedback(HapticTypes.MediumImpact);
    }

    void _ShowFold()
    {
        _buttonFold.Content = Term(_hasAskedForFold ? "room/fold_question" : "room/fold");
        _buttonFold.Classes.Set("danger", _hasAskedForFold);
    }

    void _ShowCall()
    {
        var (term, chips) = _Allowed.action switch
        {
            CheckOrRaise or CheckOrAllIn => ("room/check", 0),
            CallOrRaise => ("room/call", _Allowed.callAmount),
            _ => ("room/all_in", _Allowed.maxRaiseAmount),
        };
        _buttonCall.Content = Term(term);
        _buttonCall.Tag = chips > 0 ? chips.ToString("N0") : null;
        // With CheckOrAllIn the left button checks, so the raise button is needed to offer the
        // all-in.
        _buttonRaise.IsVisible = _CanRaise || _Allowed.action == CheckOrAllIn;
    }

    void _ShowQuickRaises()
    {
        _raises = _CanRaise && _Table is { IsReplaySim: false, room: { } room, tableConf.pokerTableInfo: { } table }
            ? QuickRaise.For(_Allowed, Blinds.Of(table, room).Big, QuickRaise.MostOfOthers(room.data, User.instance.userId)) : [];
        Button[] buttons = [_buttonRaise01, _buttonRaise02];
        for (var i = 0; i < buttons.Length; i++)
        {
            buttons[i].IsVisible = i < _raises.Count;
            if (i < _raises.Count) buttons[i].Content = $"{_raises[i].Label}  {Util.FormatTableChips(_raises[i].Amount)}";
        }
    }

    /// <summary>Who opens something else puts the choice of a raise off.</summary>
    void _OnWindowEvent(string name, ClosableWindowCtrl window)
    {
        // The event itself is not looked at: opening and closing both lead here, and what is open
        // now decides. Once the last window closes, the quick raises come back.
        if (_raiseSlider.IsVisible && _IsWindowOpen) _ShowRaiseSlider(false);
        else _ShowQuickRaiseRow();
    }

    /// <summary>The three moves can always be reached; the shortcuts would lie over the buttons of an open window.</summary>
    void _ShowQuickRaiseRow() => _quickRaises.IsVisible = !_raiseSlider.IsVisible && _raises.Count > 0 && !_IsWindowOpen;

    void _ShowRaiseSlider(bool isOpen, long chosen = 0)
    {
        // Set first, because the quick raises and the raise button below read it.
        _raiseSlider.IsVisible = isOpen;
        _ShowQuickRaiseRow();
        if (isOpen && _Table is { tableConf.pokerTableInfo: { } table, room.data: var data })
        {
            var limits = RaiseLimits.Of(_Allowed, data.seats.GetViewerSeatInfo()?.cash ?? 0, Blinds.Of(table, _Table.room));
            _raiseSlider.SetOptions(new PokerRaiseSliderOptions(limits, data.game.pots.GetActivePot()?.cashSelf ?? 0, chosen));
            _RaiseAtTimeout(table.moveTimeout);
        }
        else
        {
            Util.LazyExecCancel(TimeoutKey);
        }
        _ShowRaiseButton();
    }

    /// <summary>He who is still choosing when his time runs out raises by what he has chosen.</summary>
    void _RaiseAtTimeout(double moveTimeout)
    {
        // Started at 1000 with 15 to move, at 1004 there are 1000 + 15 - 1004 - 0.5 = 10.5 left.
        // The half keeps the raise ahead of the table's own limit.
        var left = _Allowed.timeStart + moveTimeout - _Table!.GetTimeNow() - SafetyBeforeTimeout;
        Util.LazyExec(TimeoutKey, left, () =>
        {
            // Looked at again when the timer fires, and the sum is read only then, so later
            // changes of the slider count.
            if (IsPlayOptionsActive() && _raiseSlider.IsVisible) _SendPlayerMove(AutoPlay.Raise, _raiseSlider.RaiseValue, isTimeout: true);
        }, this);
    }

    void _ShowRaiseButton()
    {
        var isChosen = _raiseSlider.IsVisible;
        // CheckOrAllIn is an all-in without the slider; otherwise the slider must be open and
        // stand at its end.
        var isAllIn = _Allowed.action == CheckOrAllIn || isChosen && _raiseSlider.IsAllIn;
        _buttonRaise.Content = Term(isAllIn ? "room/all_in" : "room/raise");
        // An all-in shows the allowed maximum and not the slider's value, which may never have
        // been set.
        _buttonRaise.Tag = isAllIn ? _Allowed.maxRaiseAmount.ToString("N0") : isChosen ? _raiseSlider.RaiseValue.ToString("N0") : null;
    }

    void _OnClickFold()
    {
        // With the setting on, the first press only turns the button into a question, and the
        // second folds.
        if (User.instance.settings.enableConfirmBeforeFold && !_hasAskedForFold)
        {
            _hasAskedForFold = true;
            _ShowFold();
            return;
        }
        _SendPlayerMove(AutoPlay.Fold);
    }

    void _OnClickRaise()
    {
        // There is no sum to choose here, so the move goes out at once. Otherwise the first press
        // opens the slider and the next sends its value.
        if (_Allowed.action == CheckOrAllIn)
            _SendPlayerMove(AutoPlay.AllIn);
        else if (_raiseSlider.IsVisible)
            _SendPlayerMove(AutoPlay.Raise, _raiseSlider.RaiseValue);
        else
            _ShowRaiseSlider(true);
    }

    /// <summary>
    /// Chips of -1 mean that the move names no sum.
    /// </summary>
    void _SendPlayerMove(string action, long chips = -1, bool isTimeout = false)
    {
        // Stops a second move for the same turn, such as a double click or the timer after a
        // click.
        if (IsWindowCloseCalled() || _Table is not { } table) return;
        Close();
        // Any choice touched ahead of the turn changes the start of the label: a call gives "b_cl"
        // without one, and a raise by the timer gives "a_rs_rs_to" with one.
        table.Play(action, $"{(table.autoPlay.LastTouched.Length > 0 ? "a_rs" : "b")}_{action}{(isTimeout ? "_to" : "")}", chips);
    }
}
