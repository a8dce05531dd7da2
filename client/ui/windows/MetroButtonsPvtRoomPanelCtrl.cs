/*
 * Shows live figures of a private table and lets two of its settings be changed. Setting the
 * options fills the panel once and hooks it to the timer of Main, whose ticks then read the table
 * again. Both controls send their change through one request helper and run their follow-up only
 * once the server has accepted it.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>What the settings of a private table show of it, as it is now.</summary>
public interface IPrivateTable
{
    long HandCount { get; }
    int PlayerCount { get; }
    /// <summary>When the table was opened, in seconds of the server's clock.</summary>
    double OpenedAt { get; }
    bool IsSitNGoActive { get; }
    bool isAllCanInvite { get; }
    bool isCloseNextEndOfHand { get; }
}

public sealed record MetroButtonsPvtRoomPanelOptions : WidgetItemOptions
{
    public IPrivateTable? Table { get; init; }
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

    public void OnclickAnyOneCanInviteButton(bool value)
    {
        // Locked until the answer is in, so that a second press can't send a competing value
        // meanwhile.
        _inviteOption.SetInteractable(false);
        _Send(WhoInvites, value, () => _inviteOption.SetInteractable(true));
    }

    public void OnclickCloseRoomButton()
    {
        _closeRoomButton.IsEnabled = false;
        // Sends the opposite of the present state: a table already set to close gets false, which
        // cancels it. Without a table the pattern fails to match and true is sent.
        _Send(CloseAtEndOfHand, Options?.Table is not { isCloseNextEndOfHand: true }, () =>
        {
            _closeRoomButton.IsEnabled = true;
            // Shows the state at once instead of at the next tick. It reads the flag of the table,
            // not the value just sent.
            _ShowCloseStatus();
        });
    }

    protected override void OnCreated()
    {
        _inviteOption.OnButtonSelect += OnclickAnyOneCanInviteButton;
        _closeRoomButton.Click += (_, _) => OnclickCloseRoomButton();
    }

    protected override void OnDestroyed()
    {
        // Main outlives a panel that is closed, and its event would keep calling this one.
        if (Main.instance is { } main) main.OnTimerTick -= _OnTimerTick;
    }

    protected override void _SetOptions(MetroButtonsPvtRoomPanelOptions options)
    {
        if (Main.instance is { } main) main.OnTimerTick += _OnTimerTick;
        _inviteOption.SetOptions(new ToggleButtonOptions
        {
            defaultValue = "toggle_state_off", selectedValue = "toggle_state_on", selected = options.Table is { isAllCanInvite: true },
        });
        // Both settings are hidden while a sit-and-go is active; a missing table counts as not
        // active.
        _closeRoomPanel.IsVisible = _invitePanel.IsVisible = options.Table is not { IsSitNGoActive: true };
        _OnTimerTick();
    }

    static string _Text(string term, string value) => LocalizationHandler.GetLocaleWithParams(term, new Dictionary<string, string?> { ["0"] = value });

    void _OnTimerTick()
    {
        if (Options?.Table is not { } table) return;
        // Before the first hand is counted, 0 is shown as 1.
        _handCountRef.Text = _Text("privatetable/hand_count", $"{Math.Max(1, table.HandCount):n0}");
        _playerCountRef.Text = _Text("privatetable/player_count", $"{table.PlayerCount:n0}");
        // The formatter gets the time passed, not a time left: opened at 1000 and now 1090 gives
        // 90 seconds.
        _timeDurationRef.Text = _Text("privatetable/play_time", Util.FormatTimeRemainingEasy(User.Now - table.OpenedAt));
        _ShowCloseStatus();
    }

    void _ShowCloseStatus()
    {
        // One button serves both ways: it offers to cancel when closing is set, and otherwise to
        // close, marked as danger.
        var closes = Options?.Table is { isCloseNextEndOfHand: true };
        _closeRoomButton.Content = LocalizationHandler.GetLocaleByKey(closes ? "common/cancel" : "privatetable/close_room");
        _closeRoomButton.Classes.Set("danger", !closes);
        _endOfHandMessage.IsVisible = closes;
    }

    void _Send(string key, bool value, Action onSaved) =>
        IO.Api("private_room/update_settings", new() { ["key"] = key, ["value"] = value ? "1" : "0" }, response =>
        {
            // The answer may come after the panel has gone; then neither the follow-up nor an
            // error is shown.
            if (IsDestroyed) return;
            if (JsonFields.ToText(response.json?["status"]) == "s")
                onSaved();
            else
                IOErrors.ShowError(response);
        });
}
