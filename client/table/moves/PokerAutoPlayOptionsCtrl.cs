/*
 * Shows toggles for a move chosen ahead of the turn, and plays that move when the turn comes. The
 * table's AutoPlay holds the choice and decides what is offered; this control feeds it the state
 * of the table, mirrors the outcome on the toggles and writes clicks and slider values back. At
 * the turn, ExecuteAutoPlayAction claims it by its start time, and after a pause
 * _SendPlayerMoveWithDelay checks that turn and move still hold before it sends. If they do not,
 * the table is asked to update its play options instead.
 */
using Avalonia.Controls.Primitives;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Moves;

public sealed record PokerAutoPlayOptionsOptions(PokerRoomCtrl table) : BaseComponentOptions;

/// <summary>Lets the viewer choose his next move while others think.</summary>
public sealed class PokerAutoPlayOptionsCtrl : BaseComponent<PokerAutoPlayOptionsOptions>
{
    const double PauseBeforeMove = 1;

    [Part] readonly PokerRaiseSliderCtrl _raiseSlider = null!;
    [Part] readonly ToggleButton _foldToggle = null!;
    [Part] readonly ToggleButton _checkFoldToggle = null!;
    [Part] readonly ToggleButton _checkToggle = null!;
    [Part] readonly ToggleButton _callToggle = null!;
    [Part] readonly ToggleButton _callAnyToggle = null!;
    [Part] readonly ToggleButton _allInToggle = null!;
    [Part] readonly ToggleButton _raiseToggle = null!;

    /// <summary>
    /// Keyed by the names in AutoPlay, so that Offered and Selected can be laid on the buttons in
    /// one loop.
    /// </summary>
    readonly Dictionary<string, ToggleButton> _toggles = [];
    /// <summary>
    /// The start time of the turn for which a move is waiting to be sent, or null. The start time
    /// serves to tell one turn from another.
    /// </summary>
    double? _turnAnswered;

    PokerRoomCtrl _Table => Options!.table;

    AutoPlay _Choice => _Table.autoPlay;

    long _BigBlind => _Table.tableConf?.pokerTableInfo is { } table ? Blinds.Of(table, _Table.room).Big : 0;

    long _Chips => _Table.room?.data.seats.GetViewerSeatInfo()?.cash ?? 0;

    /// <summary>Offers what fits the betting now.</summary>
    public void UpdateAutoPlayOptions()
    {
        if (_Table.room is not { } room)
        {
            foreach (var toggle in _toggles.Values) toggle.IsVisible = false;
            return;
        }
        // A window that is not there gives null, which counts as not active. While the viewer is
        // deciding there, he is passed on as not sitting in, so Update offers nothing and drops
        // the choice.
        var isFree = _Table.live is not null && PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() != true;
        var isSittingIn = isFree && _Table.IsPlayerSitOnTable(User.instance.userId);
        _Choice.Update(room.data, _BigBlind, isSittingIn, isHandOver: _Table.IsHandOver);
        foreach (var (choice, toggle) in _toggles)
        {
            toggle.IsVisible = _Choice.Offered.Contains(choice);
            // Setting IsChecked from code raises no Click, so this does not run back into the
            // selection.
            toggle.IsChecked = _Choice.Selected == choice;
            toggle.IsEnabled = true;
        }
        _callToggle.Content = $"{Term("room/call")} {Util.FormatTableChips(_Choice.CallAmount)}";
        _ShowRaiseSlider(_raiseSlider.IsVisible && _Choice.Selected == AutoPlay.Raise);
        _ShowRaise();
    }

    /// <summary>Plays the choice when the turn comes; false when there is none that fits, and the player has to decide.</summary>
    public bool ExecuteAutoPlayAction()
    {
        if (_Table.room?.data.ViewerInHand is not { } player) return false;
        // A repeated call for the same turn reports success without sending a second move.
        if (_turnAnswered == player.options.timeStart) return true;
        // Bets may have changed since the choice was made; this drops a choice that no longer fits
        // before it is turned into a move.
        UpdateAutoPlayOptions();
        if (_Choice.MoveFor(player.options) is not { } move) return false;

        _turnAnswered = player.options.timeStart;
        // Holds the choice still during the pause; the next UpdateAutoPlayOptions enables the
        // buttons again.
        foreach (var toggle in _toggles.Values) toggle.IsEnabled = false;
        Run(() => _SendPlayerMoveWithDelay(move));
        return true;
    }

    protected override void OnCreated()
    {
        _Add(AutoPlay.Fold, _foldToggle, "room/fold");
        _Add(AutoPlay.CheckOrFold, _checkFoldToggle, "room/check_fold");
        _Add(AutoPlay.Check, _checkToggle, "room/check");
        _Add(AutoPlay.Call, _callToggle, "room/call");
        _Add(AutoPlay.CallAny, _callAnyToggle, "room/call_any");
        _Add(AutoPlay.AllIn, _allInToggle, "room/all_in");
        _Add(AutoPlay.Raise, _raiseToggle, "room/raise");
        _raiseSlider.OnRaiseValueChanged += () =>
        {
            _Choice.RaiseAmount = _raiseSlider.RaiseValue;
            _ShowRaise();
        };
    }

    protected override void _SetOptions(PokerAutoPlayOptionsOptions options) => UpdateAutoPlayOptions();

    void _Add(string choice, ToggleButton toggle, string term)
    {
        _toggles[choice] = toggle;
        toggle.Content = Term(term);
        // The button has already switched over when Click is raised, so IsChecked is the new
        // state.
        toggle.Click += (_, _) => _OnAutoPlayButtonSelect(choice, toggle.IsChecked == true);
    }

    void _OnAutoPlayButtonSelect(string choice, bool isSelected)
    {
        if (choice == AutoPlay.Raise)
        {
            // the first press opens the slider, the second closes it, the third gives the raise up
            var isOpen = _raiseSlider.IsVisible;
            // AutoPlay drops a raise below LeastRaise, so the slider has to report its value
            // before the update at the end of this method.
            if (isSelected) _Choice.RaiseAmount = 0;
            _ShowRaiseSlider(isSelected);
            // At the second press the button is unchecked but the slider was open, so the choice
            // stays and the update checks the button again. At the third both are false.
            isSelected |= isOpen;
        }
        _Choice.Select(choice, isSelected);
        UpdateAutoPlayOptions();
    }

    /// <summary>The least raise grows with the bets of the others.</summary>
    void _ShowRaiseSlider(bool isShown)
    {
        _raiseSlider.IsVisible = isShown;
        if (!isShown || _Table.room is not { } room || _Table.tableConf?.pokerTableInfo is not { } table) return;
        // Before the turn the limits rest on AutoPlay's own reckoning and the viewer's stack; at
        // the turn RaiseLimits.Of reads them from what is allowed.
        var limits = new RaiseLimits(_Choice.LeastRaise, _Chips, Math.Max(1, Blinds.Of(table, room).Small));
        var pot = room.data.game.pots.GetActivePot()?.cashSelf ?? 0;
        _raiseSlider.SetOptions(new PokerRaiseSliderOptions(limits, pot, _Choice.RaiseAmount));
    }

    void _ShowRaise()
    {
        // Without a seat the comparison with null is false, and the label stays that of a raise.
        var isAllIn = _Choice.RaiseAmount >= _Table.room?.data.seats.GetViewerSeatInfo()?.cash;
        _raiseToggle.Content = _Choice.Selected == AutoPlay.Raise
            ? $"{Term(isAllIn ? "room/all_in" : "room/raise")} {Util.FormatTableChips(_Choice.RaiseAmount)}"
            : Term("room/raise");
    }

    /// <summary>Sends the move after a moment, if it still is the turn that it was chosen for.</summary>
    async Task _SendPlayerMoveWithDelay(string move)
    {
        await Wait(PauseBeforeMove);
        var answered = _turnAnswered;
        // Cleared before the checks, so that the claim is given up whether the move is sent or
        // not.
        _turnAnswered = null;
        if (_Table.room is not { } room
            || room.data.ViewerInHand is not { status: PokerRoom.PlayerInfo.ToAct } player
            || answered != player.options.timeStart
            || _Choice.MoveFor(player.options) != move)
        {
            _Table.UpdatePokerPlayOptions();
            return;
        }
        var limits = RaiseLimits.Of(player.options, _Chips, Blinds.Of(_Table.tableConf!.pokerTableInfo!, room));
        // The sum was chosen before the limits were known: 300 against a minimum of 400 puts in
        // 400.
        var chips = Math.Clamp(_Choice.RaiseAmount, limits.Minimum, limits.Maximum);
        // The label joins the choice and what became of it: "clany" that ends in a call gives
        // "a_clany_cl".
        _Table.Play(move, $"a_{_Choice.LastTouched}_{move}", chips,
            [new("_paorg", player.options.action), new("_apbid", _Choice.LastTouched)]);
        // A choice holds for one turn only.
        _Choice.Deselect();
        UpdateAutoPlayOptions();
    }
}
