/*
 * Runs the frame around a table: its name and blinds, the line for the last event, and a set of
 * buttons with their counts. OnCreated wires the buttons and subscribes to changes in the user's
 * data and inventory; _SetOptions then fills the counts once and calls Refresh, which can be
 * called again whenever the table's state changes. TableBar decides from the mode, the seat and
 * the state of play which buttons fit, and Refresh narrows that by the user's settings and
 * unlocked machines. The text on the coming blinds has two sources: Refresh writes it for other
 * modes, ShowNextLevel for showdowns. The table itself is read from the options on each use.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Economy.Inventory;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table;

/// <param name="Table">The table that the bar belongs to.</param>
public sealed record PokerRoomControlsOptions(PokerRoomCtrl Table) : BaseComponentOptions;

/// <summary>The frame of a table: the way out, where we are, the last event, and the buttons that fit what is played.</summary>
public sealed partial class PokerRoomControlsCtrl : BaseComponent<PokerRoomControlsOptions>
{
    [Part] readonly Control _place = null!;
    [Part] readonly Control _more = null!;
    [Part] readonly TextBlock _roomName = null!;
    [Part] readonly TextBlock _blinds = null!;
    [Part] readonly TextBlock _nextBlinds = null!;
    [Part] readonly TextBlock _privateRoomCloseMsg = null!;
    [Part] readonly Control _replaySign = null!;
    [Part] readonly PokerEventTickerCtrl _ticker = null!;
    [Part] readonly Button _leaveButton = null!;
    [Part] readonly Button _eventsButton = null!;
    [Part] readonly Button _ranksButton = null!;
    [Part] readonly Button _historyButton = null!;
    [Part] readonly ToggleButton _soundButton = null!;
    [Part] readonly Button _settingsButton = null!;
    [Part] readonly Button _chatButton = null!;
    [Part] readonly Button _emojiButton = null!;
    [Part] readonly Button _tipButton = null!;
    [Part] readonly Button _buttonNotification = null!;
    [Part] readonly Button _gameInfoButton = null!;
    [Part] readonly Button _dailyTaskButton = null!;
    [Part] readonly Button _slotMachineButton = null!;
    [Part] readonly Button _spinWheelButton = null!;
    [Part] readonly TextBlock _slotChipsRemainingText = null!;
    [Part] readonly TextBlock _tipText = null!;
    [Part] readonly TextBlock _spinChipsRemainingText = null!;
    [Part] readonly ChatOptionsPanelCtrl _chatOptionsPanel = null!;

    /// <summary>The bar of the open table, or null.</summary>
    public static PokerRoomControlsCtrl? instance => PokerRoomCtrl.instance?.controls;

    internal ChatOptionsPanelCtrl ChatOptionsPanel => _chatOptionsPanel;

    /// <summary>Those of them that the way out would cut through.</summary>
    internal Control More => _more;

    /// <summary>
    /// Null until options are set, which is why the handlers reach it with a question mark.
    /// </summary>
    PokerRoomCtrl? _Table => Options?.Table;

    /// <summary>Names the table, and offers what can be done there now.</summary>
    public void Refresh()
    {
        // Comes before the check below, so the switch is right even when the table has no
        // configuration yet.
        _soundButton.IsChecked = User.instance.settings.enableUISounds;
        if (_Table is not { tableConf: { pokerTableInfo: { } info } conf } table) return;
        _roomName.Text = LocalizationHandler.GetLocaleDynaConf(conf, "n", null);
        _blinds.Text = PokerRoomCtrl.DescribeBlinds(Blinds.Of(info, table.room));
        // A showdown is left out because ShowNextLevel writes the same line, and an empty text
        // from here would wipe it.
        if (table.gameMode != PokerLobbyGameTypes.Showdown) _ShowNext(_DescribeNextHand(info, table.room));

        // Seats count from 0, and without a room the comparison is false, so the viewer then
        // passes for unseated.
        var isSeated = table.room?.data.seats.viewerSeatId >= 0;
        // A seated player waits between hands; one without a seat waits while the rejoin window is
        // there. The ! holds because isSeated already needs a room.
        var isWaiting = isSeated ? !table.room!.data.game.IsPlaying() : PokerRejoinWindowCtrl.instance is not null;
        var buttons = TableBar.ButtonsOf(table.gameMode, info.isPrivateTable, table.IsReplay, isSeated, isWaiting);
        _historyButton.IsVisible = buttons.HasFlag(TableButtons.History);
        _settingsButton.IsVisible = buttons.HasFlag(TableButtons.Settings);
        // Here the mode and the player's own setting must both agree.
        _chatButton.IsVisible = buttons.HasFlag(TableButtons.Chat) && User.instance.settings.showTableChat;
        _emojiButton.IsVisible = buttons.HasFlag(TableButtons.Emoji);
        _tipButton.IsVisible = buttons.HasFlag(TableButtons.Tip);
        _tipText.Text = Util.FormatChips(info.smallBlind); // what the dealer takes
        // The button has the short form of the sum, the tooltip all its digits.
        ToolTip.SetTip(_tipButton, $"{Term("room/tip_dealer")}{Colon}{info.smallBlind:N0}");
        _buttonNotification.IsVisible = buttons.HasFlag(TableButtons.Notifications);
        _gameInfoButton.IsVisible = buttons.HasFlag(TableButtons.Rules);
        _dailyTaskButton.IsVisible = buttons.HasFlag(TableButtons.Tasks);
        // The table must allow machines and the player must have unlocked this one; each machine
        // is asked about separately.
        _slotMachineButton.IsVisible = buttons.HasFlag(TableButtons.Machines) && UIController.IsMachineUnlocked("SLOT_MACHINE_1");
        _spinWheelButton.IsVisible = buttons.HasFlag(TableButtons.Machines) && UIController.IsMachineUnlocked("SPIN_MACHINE_1");
        UpdatePrivateRoomStatusPanel();
    }

    /// <summary>Which hand of a sit-n-go it is, and what the next one costs; "" where the blinds don't rise with each.</summary>
    static string _DescribeNextHand(Items.PokerTableInfo info, PokerRoom? room)
    {
        if (Blinds.Next(info, room) is not { } rising) return "";
        // A count of 0, before the first hand is counted, still reads as hand 1.
        var number = Term("room/hand_number", ("number", $"{Math.Max(1, room!.stats.sitngoHandCount)}"));
        var blinds = Term("room/next_blinds", ("small", Util.FormatTableChips(rising.Small)), ("big", Util.FormatTableChips(rising.Big)));
        return $"{number}\n{blinds}";
    }

    /// <summary>What a hand costs at the next level of a showdown, and when that begins.</summary>
    public void ShowNextLevel(Showdown? showdown)
    {
        // Demanding a length above zero also keeps the remainder further down from dividing by
        // zero.
        if (showdown is not { ShowdownInfo: { IsLive: true, levelUpgradeTime: > 0 and var length } info })
        {
            _ShowNext("");
            return;
        }
        var next = Term("room/next_level", ("small", $"{showdown.GetNextSmallBlind():N0}"), ("big", $"{showdown.GetNextBigBlind():N0}"));
        // With levels of 300 seconds and 740 gone, 740 % 300 is 140, so 160 are left. Exactly on a
        // boundary, at 600, the full 300 are shown.
        var secondsLeft = (int)(length - info.GetRunningTime() % length);
        string?[] more =
        [
            showdown.GetNextAnte() is > 0 and var ante ? Term("room/ante", ("ante", $"{ante:N0}")) : null,
            info.status == ShowdownInfo.Running ? Term("room/level_in", ("time", Util.FormatSecondsToTime(secondsLeft))) : null,
        ];
        // Parts that don't apply are null, and OfType drops them. When both are missing, TrimEnd
        // removes the line break that would leave an empty second line.
        _ShowNext($"{next}\n{string.Join(", ", more.OfType<string>())}".TrimEnd());
    }

    /// <summary>
    /// Empty text hides the line as well, so callers clear it by passing "".
    /// </summary>
    void _ShowNext(string text)
    {
        _nextBlinds.Text = text;
        _nextBlinds.IsVisible = text.Length > 0;
    }

    /// <summary>Says when the host lets the running hand be the last.</summary>
    public void UpdatePrivateRoomStatusPanel()
    {
        // Only the wording is chosen here, by whether the viewer is the host; whether it is seen
        // is settled below, where a missing room hides it.
        if (_Table?.room is { } room)
        {
            var isHost = room.info.hostUserId == User.instance.userId;
            _privateRoomCloseMsg.Text = Term(isHost ? "room/table_closing" : "room/host_closing_table");
        }
        _privateRoomCloseMsg.IsVisible = _Table?.room is { settings.isCloseNextEndOfHand: true };
    }

    /// <summary>Tells the last event for a while; none takes the line away.</summary>
    /// <param name="line">May hold markup.</param>
    public void ShowEvent(string? line)
    {
        // Null and "" both close the ticker; any other line starts its time on screen afresh.
        if (string.IsNullOrEmpty(line)) _ticker.Close();
        else _ticker.SetOptions(new PokerEventTickerOptions(line));
    }

    protected override void OnCreated()
    {
        _leaveButton.Click += (_, _) => _Table?.OnClickBackButton();
        _eventsButton.Click += (_, _) => UIController.ShowPokerRoomEventsWindow("events");
        _ranksButton.Click += (_, _) => UIController.ShowPokerHandStrengthWindow(true);
        _historyButton.Click += (_, _) => UIController.ShowPokerHandsHistory();
        _settingsButton.Click += (_, _) => UIController.ShowPokerTableSettingsOptions();
        _chatButton.Click += (_, _) => _chatOptionsPanel.Toggle(TalkTab.Chat);
        // Opens the first kind of talk that the settings allow: emojis, else gifts, else voice,
        // which needs no setting here.
        _emojiButton.Click += (_, _) => _chatOptionsPanel.Toggle(User.instance.settings switch
        {
            { enableEmoji: true } => TalkTab.Emojis,
            { showTableGifts: true } => TalkTab.Gifts,
            _ => TalkTab.Voice,
        });
        _tipButton.Click += (_, _) => _Table?.OnClickTipDealerButton();
        _dailyTaskButton.Click += (_, _) => UIController.ShowDailyTaskMetroWindow();
        _slotMachineButton.Click += (_, _) => UIController.ShowSlotMachineMetroWindow();
        _spinWheelButton.Click += (_, _) => UIController.ShowSpinWheelMetroWindow();
        _buttonNotification.Click += (_, _) => UIController.ShowNotificationWindow();
        // Only a showdown has its own rules page; every other mode gets the one for sit-n-go.
        _gameInfoButton.Click += (_, _) =>
            UIController.ShowInfoMetroWindow(_Table?.gameMode == PokerLobbyGameTypes.Showdown ? "SHOWDOWN_INFO" : "SITNGO_INFO");
        Follow(User.instance.DailyTaskChanged, _CountTasks);
        // Kept in a local so that the handler is taken off the very object it was added to.
        // Without that removal the inventory would hold on to the bar and call it after its end.
        var inventory = InventoryController.instance;
        inventory.OnNewInventoryViewed += _CountNewLooks;
        WhenDestroyed(() => inventory.OnNewInventoryViewed -= _CountNewLooks);
        Follow(User.instance.AtomicChanged, _CountNews);
        Follow(User.instance.StatsChanged, _CountMachineChips);
        // The toggle has already switched when Click arrives, so IsChecked is the new state and is
        // stored as it is.
        _soundButton.Click += (_, _) =>
            User.instance.settings.UpdateLocalSettings("stuis", _soundButton.IsChecked == true ? "1" : "0", true);
    }

    protected override void _SetOptions(PokerRoomControlsOptions options)
    {
        // The subscriptions only report later changes, so the counts are fetched once here to have
        // something to show from the start.
        _CountTasks(isNewSet: true);
        _CountNews();
        _CountNewLooks();
        _CountMachineChips();
        _replaySign.IsVisible = options.Table.GetOptions() is PokerRoomOptions { hasReplayControls: true };
        // The cast needs a ToolTip object on the button, not a bare string; only its content is
        // replaced.
        if (options.Table.IsReplay) ((ToolTip)ToolTip.GetTip(_leaveButton)!).Content = Term("room/close_replay");
        // a lesson's own buttons lie there, and one of them is for the sound
        _place.IsVisible = _soundButton.IsVisible = !options.Table.IsReplaySim;
        _chatOptionsPanel.SetOptions(new ChatOptionsPanelOptions());
        Refresh();
    }

    /// <summary>
    /// Runs on each change of the atomic data, whichever value changed, and simply reads the count
    /// again.
    /// </summary>
    void _CountNews() => _ShowCount(_buttonNotification, User.instance.atomic.notificationCount);

    /// <summary>Dealers and tables that he hasn't seen yet: the way to them leads through the settings.</summary>
    void _CountNewLooks() => _ShowCount(_settingsButton, _Table?.live is null ? 0 : InventoryController.instance.GetNewCount());

    /// <summary>What he can play with at the machines.</summary>
    void _CountMachineChips()
    {
        // Both machines are updated together, even when their buttons are hidden, so the sums are
        // right once they appear.
        _slotChipsRemainingText.Text = Util.FormatNumber(User.instance.stats.slotChips);
        _spinChipsRemainingText.Text = Util.FormatNumber(User.instance.stats.spinChips);
    }

    /// <summary>
    /// Zero is passed on as null instead of "0", so that no number stands on the button.
    /// </summary>
    static void _ShowCount(Button button, long count) => Badge.SetText(button, count > 0 ? Util.FormatNumber(count) : null);

    /// <summary>The button says how many tasks have a reward to collect.</summary>
    void _CountTasks(bool isNewSet) => _ShowCount(_dailyTaskButton, DailyTaskListWidgetCtrl.GetDailyTaskCollectAvailableCount());
}
