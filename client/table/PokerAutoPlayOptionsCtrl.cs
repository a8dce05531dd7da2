using System.Globalization;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Table;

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

    readonly Dictionary<string, ToggleButton> _toggles = [];
    PokerRoomCtrl _table = null!;
    double? _turnAnswered;

    AutoPlay _Choice => _table.autoPlay;

    /// <summary>Offers what fits the betting now.</summary>
    public void UpdateAutoPlayOptions()
    {
        foreach (var toggle in _toggles.Values) toggle.IsVisible = false;
        if (_table.room is not { } room) return;
        var isFree = !_table.IsReplay && PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() != true;
        _Choice.Update(room.data, isFree && _table.IsPlayerSitOnTable(User.instance.userId), isHandOver: _table.IsHandOver);
        foreach (var (choice, toggle) in _toggles)
        {
            toggle.IsVisible = _Choice.Offered.Contains(choice);
            toggle.IsChecked = _Choice.Selected == choice;
            toggle.IsEnabled = true;
        }
        _callToggle.Content = $"{LocalizationHandler.GetLocaleByKey("room/call")} {_Choice.CallAmount:N0}";
        if (_Choice.Selected != AutoPlay.Raise) _raiseSlider.IsVisible = false;
        _ShowRaise();
    }

    /// <summary>Plays the choice when the turn comes; false when there is none that fits, and the player has to decide.</summary>
    public bool ExecuteAutoPlayAction()
    {
        if (_table.room is not { } room || room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is not { } player) return false;
        if (_turnAnswered == player.options.timeStart) return true;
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
        _raiseSlider.OnRaiseValueChanged += _ShowRaise;
    }

    protected override void _SetOptions(PokerAutoPlayOptionsOptions options)
    {
        _table = options.table;
        UpdateAutoPlayOptions();
    }

    void _Add(string choice, ToggleButton toggle, string term)
    {
        _toggles[choice] = toggle;
        toggle.Content = LocalizationHandler.GetLocaleByKey(term);
        toggle.Click += (_, _) => _OnAutoPlayButtonSelect(choice, toggle.IsChecked == true);
    }

    void _OnAutoPlayButtonSelect(string choice, bool isSelected)
    {
        // the first press opens the slider, the second closes it and keeps the sum, the third gives the raise up
        if (choice == AutoPlay.Raise && !isSelected && _raiseSlider.IsVisible)
        {
            _raiseSlider.IsVisible = false;
            isSelected = true;
        }
        else if (choice == AutoPlay.Raise && isSelected)
        {
            _OpenRaiseSlider();
        }
        _Choice.Select(choice, isSelected);
        UpdateAutoPlayOptions();
    }

    void _OpenRaiseSlider()
    {
        var (room, table) = (_table.room!, _table.tableConf!.pokerTableInfo!);
        var player = room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId);
        var cash = room.data.seats.GetViewerSeatInfo()?.cash ?? 0;
        var least = Math.Min(cash, _Choice.CallAmount + Math.Max(table.bigBlind, player?.options.biggestRaiseDelta ?? 0));
        _raiseSlider.IsVisible = true;
        _raiseSlider.SetOptions(new PokerRaiseSliderOptions(new RaiseLimits(least, cash, Math.Max(1, table.smallBlind)), room.data.game.livePots.GetTotalPot()));
    }

    void _ShowRaise() => _raiseToggle.Content = _Choice.Selected == AutoPlay.Raise && _raiseSlider.RaiseValue > 0
        ? $"{LocalizationHandler.GetLocaleByKey("room/raise")} {_raiseSlider.RaiseValue:N0}"
        : LocalizationHandler.GetLocaleByKey("room/raise");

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
        _table.SendPlayerMove(_ParametersOf(move, room, player));
        _Choice.Deselect();
        _Choice.ForgetLastTouched();
        UpdateAutoPlayOptions();
    }

    Dictionary<string, string?> _ParametersOf(string move, PokerRoom room, PokerRoom.PlayerInfo player)
    {
        var parameters = new Dictionary<string, string?>
        {
            ["e"] = move,
            ["rmid"] = room.roomId,
            ["sid"] = $"{room.data.seats.viewerSeatId}",
            ["_src"] = $"a_{_Choice.LastTouched}_{move}",
            ["tm"] = User.Now.ToString(CultureInfo.InvariantCulture),
            ["_paorg"] = player.options.action,
            ["_apbid"] = _Choice.LastTouched,
        };
        if (move == "rs")
        {
            var limits = RaiseLimits.Of(player.options, room.data.seats.GetViewerSeatInfo()?.cash ?? 0, _table.tableConf!.pokerTableInfo!);
            parameters["c"] = Math.Clamp(_raiseSlider.RaiseValue, limits.Minimum, limits.Maximum).ToString(CultureInfo.InvariantCulture);
        }
        return parameters;
    }
}
