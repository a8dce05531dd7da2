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

    readonly Dictionary<string, ToggleButton> _toggles = [];
    PokerRoomCtrl _table = null!;
    double? _turnAnswered;

    AutoPlay _Choice => _table.autoPlay;

    long _BigBlind => _table.tableConf?.pokerTableInfo is { } table ? Blinds.Of(table, _table.room).Big : 0;

    /// <summary>Offers what fits the betting now.</summary>
    public void UpdateAutoPlayOptions()
    {
        if (_table.room is not { } room)
        {
            foreach (var toggle in _toggles.Values) toggle.IsVisible = false;
            return;
        }
        var isFree = _table.live is not null && PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() != true;
        _Choice.Update(room.data, _BigBlind, isFree && _table.IsPlayerSitOnTable(User.instance.userId), isHandOver: _table.IsHandOver);
        foreach (var (choice, toggle) in _toggles)
        {
            toggle.IsVisible = _Choice.Offered.Contains(choice);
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
        _raiseSlider.OnRaiseValueChanged += () =>
        {
            _Choice.RaiseAmount = _raiseSlider.RaiseValue;
            _ShowRaise();
        };
    }

    protected override void _SetOptions(PokerAutoPlayOptionsOptions options)
    {
        _table = options.table;
        UpdateAutoPlayOptions();
    }

    void _Add(string choice, ToggleButton toggle, string term)
    {
        _toggles[choice] = toggle;
        toggle.Content = Term(term);
        toggle.Click += (_, _) => _OnAutoPlayButtonSelect(choice, toggle.IsChecked == true);
    }

    void _OnAutoPlayButtonSelect(string choice, bool isSelected)
    {
        if (choice == AutoPlay.Raise)
        {
            // the first press opens the slider, the second closes it, the third gives the raise up
            var isOpen = _raiseSlider.IsVisible;
            if (isSelected) _Choice.RaiseAmount = 0;
            _ShowRaiseSlider(isSelected);
            isSelected |= isOpen;
        }
        _Choice.Select(choice, isSelected);
        UpdateAutoPlayOptions();
    }

    /// <summary>The least raise grows with the bets of the others.</summary>
    void _ShowRaiseSlider(bool isShown)
    {
        _raiseSlider.IsVisible = isShown;
        if (!isShown || _table.room is not { } room || _table.tableConf?.pokerTableInfo is not { } table) return;
        var limits = new RaiseLimits(_Choice.LeastRaise, room.data.seats.GetViewerSeatInfo()?.cash ?? 0, Math.Max(1, Blinds.Of(table, room).Small));
        _raiseSlider.SetOptions(new PokerRaiseSliderOptions(limits, room.data.game.pots.GetActivePot()?.cashSelf ?? 0, _Choice.RaiseAmount));
    }

    void _ShowRaise()
    {
        var isAllIn = _Choice.RaiseAmount >= _table.room?.data.seats.GetViewerSeatInfo()?.cash;
        _raiseToggle.Content = _Choice.Selected != AutoPlay.Raise ? Term("room/raise") : $"{Term(isAllIn ? "room/all_in" : "room/raise")} {Util.FormatTableChips(_Choice.RaiseAmount)}";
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
