/*
 * Shows a private table's hand count, player count and playing time, and lets two of its settings
 * be changed: whether all may invite, and whether it closes after the hand. _SetOptions draws the
 * panel once and then follows the clock, so _OnTimerTick refreshes it from the room. Both settings
 * go to the server through _Save, and their controls are disabled until it answers.
 */
using Avalonia.Controls;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

public sealed record MetroButtonsPvtRoomPanelOptions : WidgetItemOptions
{
    /// <summary>The table; none for the one that is open.</summary>
    public PokerRoom? room { get; init; }
}

/// <summary>The settings of a private table, for its host.</summary>
public sealed class MetroButtonsPvtRoomPanelCtrl : WidgetItemCtrl<MetroButtonsPvtRoomPanelOptions>
{
    const string WhoInvites = "invall", CloseAtEndOfHand = "clneoh";

    [Part] readonly TextBlock _handCountRef = null!;
    [Part] readonly TextBlock _playerCountRef = null!;
    [Part] readonly TextBlock _timeDurationRef = null!;
    [Part] readonly Control _invitePanel = null!;
    [Part] readonly ToggleButtonCtrl _inviteOption = null!;
    [Part] readonly Control _closeRoomPanel = null!;
    [Part] readonly Button _closeRoomButton = null!;
    [Part] readonly Control _endOfHandMessage = null!;

    /// <summary>
    /// Looked up anew at each use, so without a room in the options the panel follows whichever
    /// table is open.
    /// </summary>
    PokerRoom? _Room => Options?.room ?? PokerRoomCtrl.instance?.room;

    public void OnclickAnyOneCanInviteButton(bool value) => Run(async () =>
    {
        _inviteOption.SetInteractable(false);
        // The switch already shows the new choice, so a failed save has to put it back.
        if (!await _Save(WhoInvites, value)) _inviteOption.SetSelected(!value);
        _inviteOption.SetInteractable(true);
    });

    public void OnclickCloseRoomButton() => Run(async () =>
    {
        _closeRoomButton.IsEnabled = false;
        // Asks for the opposite of the present setting, so the same button closes and cancels. The
        // answer isn't checked: _ShowCloseStatus draws what the room's settings say afterwards.
        await _Save(CloseAtEndOfHand, _Room is not { settings.isCloseNextEndOfHand: true });
        _closeRoomButton.IsEnabled = true;
        _ShowCloseStatus();
    });

    protected override void OnCreated()
    {
        _inviteOption.OnButtonSelect += OnclickAnyOneCanInviteButton;
        _closeRoomButton.Click += (_, _) => OnclickCloseRoomButton();
    }

    protected override void _SetOptions(MetroButtonsPvtRoomPanelOptions options)
    {
        Follow(Main.instance?.Second, _OnTimerTick);
        _inviteOption.SetOptions(new ToggleButtonOptions
        {
            defaultValue = "toggle_state_off", selectedValue = "toggle_state_on", selected = _Room is { settings.isAllCanInvite: true },
        });
        // Draws at once, as the texts would otherwise wait for the next tick.
        _OnTimerTick();
    }

    void _OnTimerTick()
    {
        if (_Room is not { } room) return;
        // it may close, or begin, meanwhile
        _closeRoomPanel.IsVisible = _invitePanel.IsVisible = room.info.inviteCode != "" && !room.info.IsSitNGoActive();
        // Counts from 1: a table with 0 hands in its stats shows 1.
        _handCountRef.Text = Term("privatetable/hand_count", ("0", $"{Math.Max(1, room.stats.handCount):n0}"));
        _playerCountRef.Text = Term("privatetable/player_count", ("0", $"{room.data.GetTotalPlayersCount():n0}"));
        var played = Util.FormatTimeRemainingEasy(User.Now - room.info.privateTableTimeStart);
        _timeDurationRef.Text = Term("privatetable/play_time", ("0", played));
        _ShowCloseStatus();
    }

    void _ShowCloseStatus()
    {
        var closes = _Room is { settings.isCloseNextEndOfHand: true };
        _closeRoomButton.Content = Term(closes ? "common/cancel" : "privatetable/close_room");
        _closeRoomButton.Classes.Set("danger", !closes);
        _endOfHandMessage.IsVisible = closes;
    }

    /// <summary>
    /// Sends the value as "1" or "0"; a null answer counts as failure and gives false.
    /// </summary>
    async Task<bool> _Save(string key, bool value) =>
        await this.Ask("private_room/update_settings", new() { ["key"] = key, ["value"] = value ? "1" : "0" }) is not null;
}
