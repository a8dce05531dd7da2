using Avalonia.Controls.Primitives;

namespace Quillmoor.Table;

public sealed record PokerAutoPlayOptionsOptions(PokerRoomCtrl table) : BaseComponentOptions;

/// <summary>
/// Lets the viewer choose his next move while others think. When his turn comes, the choices lie there unseen for a moment
/// longer: a press that was meant for one of them still counts.
/// </summary>
public sealed class PokerAutoPlayOptionsCtrl : BaseComponent<PokerAutoPlayOptionsOptions>
{
    const double PauseBeforeMove = 1;

    /// <summary>A choice that has just come, or tells another sum, takes no press that was meant for the one before.</summary>
    const double SecondsToRead = 0.5;

    /// <summary>Somebody bets just as the player reaches for "Check or fold": for so long his press still folds.</summary>
    const double SecondsToFoldLate = 1.5;

    /// <summary>So long a player may not have seen that his time has run out.</summary>
    const double SecondsToSeeMiss = 2;

    [Part] readonly PokerRaiseSliderCtrl _raiseSlider = null!;
    [Part] readonly ToggleButton _foldToggle = null!;
    [Part] readonly ToggleButton _checkFoldToggle = null!;
    [Part] readonly ToggleButton _checkToggle = null!;
    [Part] readonly ToggleButton _callToggle = null!;
    [Part] readonly ToggleButton _callAnyToggle = null!;
    [Part] readonly ToggleButton _allInToggle = null!;
    [Part] readonly ToggleButton _raiseToggle = null!;

    readonly Dictionary<string, ToggleButton> _toggles = [];
    PokerRoomCtrl _table = null!;
    double? _turnAnswered;
    bool _isOffering;

    AutoPlay _Choice => _table.autoPlay;

    long _OwnBet => _table.room?.data is { } data ? data.game.moves.BetOf(data.seats.viewerSeatId) : 0;

    long _BigBlind => _table.tableConf?.pokerTableInfo is { } table ? Blinds.Of(table, _table.room).Big : 0;

    /// <summary>Offers what fits the betting now.</summary>
    public void UpdateAutoPlayOptions()
    {
        var isLate = PokerPlayOptionsCtrl.instance?.IsJustShown == true;
        Opacity = isLate ? 0 : 1;
        if (isLate) return;
        if (_table.room is not { } room)
        {
            foreach (var toggle in _toggles.Values) toggle.IsVisible = false;
            return;
        }
        var isFree = _table.live is not null && PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() != true;
        _Choice.Update(room.data, _BigBlind, isFree && _table.IsPlayerSitOnTable(User.instance.userId), isHandOver: _table.IsHandOver);
        foreach (var (choice, toggle) in _toggles)
        {
            var isOffered = _Choice.Offered.Contains(choice);
            if (isOffered && !toggle.IsVisible) Arrival.Tell(toggle, SecondsToRead);
            if (choice == AutoPlay.CheckOrFold && _KeepsForLatePress(toggle, isOffered)) continue;
            toggle.IsVisible = isOffered;
            toggle.IsChecked = _Choice.Selected == choice;
            toggle.IsEnabled = true;
        }
        var call = $"{Term("room/call")} {Util.FormatTableChips(_Choice.CallAmount)}";
        if (!call.Equals(_callToggle.Content)) Arrival.Tell(_callToggle, SecondsToRead);
        _callToggle.Content = call;
        _ShowRaiseSlider(_raiseSlider.IsVisible && _Choice.Selected == AutoPlay.Raise);
        _ShowRaise();
    }

    /// <summary>His time has run out just now: a press that was meant for his move chooses nothing for the next one.</summary>
    internal void OnTurnMissed() => Run(async () =>
    {
        IsHitTestVisible = false;
        await Wait(SecondsToSeeMiss);
        IsHitTestVisible = true;
    });

    /// <summary>Plays the choice when the turn comes; false when there is none that fits, and the player has to decide.</summary>
    public bool ExecuteAutoPlayAction()
    {
        if (_table.room is not { } room || room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is not { } player) return false;
        if (_turnAnswered == player.options.timeStart) return true;
        if (_Choice.Selected is null) return false; // what is offered stays for a late press
        UpdateAutoPlayOptions();
        if (_Choice.MoveFor(player.options) is not { } move) return false;

        _turnAnswered = player.options.timeStart;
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
            if (!_isOffering) _Choice.RaiseAmount = _raiseSlider.RaiseValue;
            _ShowRaise();
        };
    }

    protected override void _SetOptions(PokerAutoPlayOptionsOptions options)
    {
        _table = options.table;
        UpdateAutoPlayOptions();
    }

    /// <summary>The choice lies there unseen for a moment longer. Pressed, it becomes what it was meant to be.</summary>
    bool _KeepsForLatePress(ToggleButton toggle, bool isOffered)
    {
        var isKept = !isOffered && toggle.IsVisible && _Choice.Selected is null && _Choice.Offered.Contains(AutoPlay.Fold);
        if (isKept && toggle.Opacity > 0) Run(() => _TakeAwayLater(toggle));
        toggle.Opacity = isKept ? 0 : 1;
        return isKept;
    }

    async Task _TakeAwayLater(ToggleButton toggle)
    {
        await Wait(SecondsToFoldLate);
        if (toggle.Opacity == 0) (toggle.IsVisible, toggle.Opacity) = (false, 1);
    }

    void _Add(string choice, ToggleButton toggle, string term)
    {
        _toggles[choice] = toggle;
        toggle.Content = Term(term);
        toggle.Click += (_, _) => _OnAutoPlayButtonSelect(choice, toggle.IsChecked == true);
    }

    void _OnAutoPlayButtonSelect(string choice, bool isSelected)
    {
        if (PokerPlayOptionsCtrl.instance is { IsJustShown: true } moves)
        {
            _ChooseLate(choice, moves);
            return;
        }
        if (choice == AutoPlay.Raise)
        {
            // the first press opens the slider, the second closes it and takes the sum, the third gives the raise up
            var isOpen = _raiseSlider.IsVisible;
            _Choice.RaiseAmount = isOpen ? _raiseSlider.RaiseValue : 0;
            _ShowRaiseSlider(isSelected);
            isSelected |= isOpen;
        }
        _Choice.Select(choice, isSelected);
        UpdateAutoPlayOptions();
    }

    /// <summary>His turn came just as he pressed: it counts as it was meant, if it still is a move.</summary>
    void _ChooseLate(string choice, PokerPlayOptionsCtrl moves)
    {
        _toggles[choice].IsChecked = false;
        if (choice == AutoPlay.Raise)
        {
            moves.Choose(_Choice.LeastRaise);
            return;
        }
        _Choice.Select(choice, isSelected: true);
        if (_table.room!.data is var data && data.game.players.list.GetValueOrDefault(data.seats.viewerSeatId) is { } player && _Choice.MoveFor(player.options) is not null)
        {
            _table.HidePokerPlayOptions();
            _table.UpdatePokerPlayOptions();
        }
        else
        {
            _Choice.Deselect();
        }
    }

    /// <summary>The least raise grows with the bets of the others.</summary>
    void _ShowRaiseSlider(bool isShown)
    {
        _raiseSlider.IsVisible = isShown;
        if (!isShown || _table.room is not { } room || _table.tableConf?.pokerTableInfo is not { } table) return;
        var limits = new RaiseLimits(_Choice.LeastRaise, room.data.seats.GetViewerSeatInfo()?.cash ?? 0, Math.Max(1, Blinds.Of(table, room).Small), _Choice.ToCall);
        _isOffering = true;
        _raiseSlider.SetOptions(new PokerRaiseSliderOptions(limits, room.data.game.livePots.GetTotalPot(), _Choice.RaiseAmount));
        _isOffering = false;
    }

    void _ShowRaise()
    {
        var raise = _Choice.Selected != AutoPlay.Raise ? 0 : _raiseSlider.IsVisible ? _raiseSlider.RaiseValue : _Choice.RaiseAmount;
        var isAllIn = raise >= _table.room?.data.seats.GetViewerSeatInfo()?.cash;
        var text = raise <= 0 ? Term("room/raise") : isAllIn ? Term("room/all_in") : $"{Term("room/raise_to")} {Util.FormatTableChips(raise + _OwnBet)}";
        if (_isOffering && !text.Equals(_raiseToggle.Content)) Arrival.Tell(_raiseToggle, SecondsToRead); // others have bet more: a press would take a sum that he hasn't read
        _raiseToggle.Content = text;
    }

    /// <summary>Sends the move after a moment, if it still is the turn that it was chosen for.</summary>
    async Task _SendPlayerMoveWithDelay(string move)
    {
        await Wait(PauseBeforeMove);
        var answered = _turnAnswered;
        _turnAnswered = null;
        if (_table.room is not { } room || room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is not { status: PokerRoom.PlayerInfo.ToAct } player
            || answered != player.options.timeStart || _Choice.MoveFor(player.options) != move)
        {
            _table.UpdatePokerPlayOptions();
            return;
        }
        var limits = RaiseLimits.Of(player.options, room.data.seats.GetViewerSeatInfo()?.cash ?? 0, Blinds.Of(_table.tableConf!.pokerTableInfo!, room));
        _table.Play(move, $"a_{_Choice.LastTouched}_{move}", Math.Clamp(_Choice.RaiseAmount, limits.Minimum, limits.Maximum), [new("_paorg", player.options.action), new("_apbid", _Choice.LastTouched)]);
        _Choice.Deselect();
        UpdateAutoPlayOptions();
    }
}
