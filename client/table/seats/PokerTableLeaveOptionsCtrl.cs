using Avalonia.Controls;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

/// <summary>The way out of a table: to the lobby, out of the seat, to another table.</summary>
public sealed class PokerTableLeaveOptionsCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    [Part] readonly Panel _outside = null!;
    [Part] readonly Button _leaveRoomButton = null!;
    [Part] readonly Button _standUpButton = null!;
    [Part] readonly Button _sitOutButton = null!;
    [Part] readonly Button _findAnotherTable = null!;
    [Part] readonly Button _findActiveTable = null!;
    [Part] readonly Button _fullScreenButton = null!;
    [Part] readonly ToggleSwitch _showChatToggle = null!;
    [Part] readonly Control _buyingPanel = null!;
    [Part] readonly ToggleSwitch _manualReBuyChipsToggle = null!;
    [Part] readonly ToggleSwitch _manualTopOffChipsToggle = null!;

    public static PokerTableLeaveOptionsCtrl? instance => Shown<PokerTableLeaveOptionsCtrl>();

    protected override bool TakesKeyboard => true;

    static PokerRoomCtrl? _Table => PokerRoomCtrl.instance;

    static bool _IsPrivate => _Table?.IsPrivate == true;

    static bool _IsSeated => _Table?.IsPlayerOnTable(User.instance.userId) == true;

    /// <summary>
    /// Moves the player to another table of the same kind; the server chooses it. Who has too few chips is offered some first.
    /// </summary>
    public static void TriggerJoinAnotherTable(string joinSource, Action? onCompletion)
    {
        if (_Table is not { tableConf.pokerTableInfo: { } terms } table) return;
        PokerRejoinWindowCtrl.ShowBuyChipOption(terms.minBuyIn - table.ChipsToTakeAlong, isBought =>
        {
            if (isBought && !table.IsWindowCloseCalled()) _JoinAnotherTable(table, joinSource, onCompletion);
        });
    }

    static void _JoinAnotherTable(PokerRoomCtrl former, string joinSource, Action? onCompletion)
    {
        former.LeaveRoomRequest = true;
        var options = new PokerRoomOptions
        {
            tableId = former.tableConf!.itemId, roomId = former.room?.roomId, joinAnotherRoom = 1,
            buyInAmount = User.instance.stats.lastBuyInCash, src = joinSource,
        };
        former.live?.HoldEvents();
        PokerRoomManager.instance.Join(options, (joined, reply) =>
        {
            var next = joined == former.room ? null : joined;
            if (next is not null) former.live?.StopUpdates();
            else former.live?.ReleaseEvents(isLoaded: joined is not null);
            if (former.IsWindowCloseCalled())
            {
                PokerRoomManager.instance.LeaveUnlessOpen(next);
                return;
            }
            if (joined is not null) onCompletion?.Invoke();
            if (next is not null)
            {
                var there = new PokerRoomOptions { roomId = next.roomId, tableId = -1, src = $"{joinSource}_go" };
                former.Run(async () =>
                {
                    while (UIController.IsChangingScene) await former.Wait(0.1); // he is being asked whether he leaves
                    if (!former.IsWindowCloseCalled()) UIController.ShowPokerRoom(there, forceQuitRoom: false);
                });
                return;
            }
            former.LeaveRoomRequest = false;
            if (joined is not null) former.CallJoinPokerRoomCallbackAfterRejoin(reply); // there is no other: the game goes on here
        });
    }

    /// <summary>Follows the seat of the player: whether he may stand up, sit out or sit in.</summary>
    public void UpdatePlayerSitOnTableState()
    {
        var isSittingIn = _Table?.IsPlayerSitOnTable(User.instance.userId) != false;
        _sitOutButton.IsVisible = _Table?.gameMode == PokerLobbyGameTypes.TexasHoldem && _IsSeated;
        _sitOutButton.Content = Term(isSittingIn ? "room/sit_out" : "room/sit_in");
        _sitOutButton.IsEnabled = _Table?.room?.data.seats.GetViewerSeatInfo()?.cash != 0;
        _standUpButton.IsEnabled = _Table is null || _Table.gameMode != PokerLobbyGameTypes.Showdown && _IsSeated;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _outside.PointerPressed += (_, e) =>
        {
            if (e.Source == _outside) Close();
        };
        _leaveRoomButton.Click += (_, _) =>
            UIController.ShowPokerLobby(_IsPrivate ? PokerLobbyModes.Default : PokerLobbyModes.TableSelector, forceQuitRoom: false);
        _standUpButton.Click += (_, _) => _OnClickStandup();
        _sitOutButton.Click += (_, _) => _OnClickPlayingStatsChanged();
        _findAnotherTable.Click += (_, _) => _OnClickFindAnotherTable();
        _findActiveTable.Click += (_, _) =>
        {
            Analytics.TrackCustom("show_active_tables", new() { ["action"] = "manual_search" }, null);
            Close();
            UIController.ShowOtherTableSuggestions();
        };
        _fullScreenButton.Click += (_, _) =>
        {
            AutoScale.instance.ToggleFullScreen();
            Close();
        };
        _showChatToggle.Click += (_, _) =>
        {
            User.instance.settings.UpdateLocalSettings("ststc", _showChatToggle.IsChecked == true ? "1" : "0", true);
            _Table?.controls.Refresh();
        };
        _manualReBuyChipsToggle.Click += (_, _) => SetServerSetting("starbc", _manualReBuyChipsToggle);
        _manualTopOffChipsToggle.Click += (_, _) => SetServerSetting("statoc", _manualTopOffChipsToggle);
        Follow(PokerRoomCtrl.OnUserJoin, _OnUserChanged);
        Follow(PokerRoomCtrl.OnUserLeave, _OnUserChanged);
    }

    protected override void _SetOptions(ClosableWindowOptions options)
    {
        SoundController.instance.PlayWithTimeCheck("woosh_large", 1);
        _leaveRoomButton.Content = Term("room/leave_table");
        _standUpButton.Content = Term("room/stand_up");
        _findAnotherTable.Content = Term("confirm/find_another_table");
        _findActiveTable.Content = Term("room/other_tables");
        _findAnotherTable.IsVisible = _findActiveTable.IsVisible = !_IsPrivate && _Table?.gameMode != PokerLobbyGameTypes.Showdown;
        _fullScreenButton.Content = Term(AutoScale.instance.IsFullScreen ? "room/exit_full_screen_room" : "room/enter_full_screen_room");
        _buyingPanel.IsVisible = !_IsPrivate && _Table?.gameMode == PokerLobbyGameTypes.TexasHoldem;
        _manualReBuyChipsToggle.IsChecked = User.instance.settings.autoReBuyChips;
        _manualTopOffChipsToggle.IsChecked = User.instance.settings.autoTopOffChips;
        _showChatToggle.IsChecked = User.instance.settings.showTableChat;
        UpdatePlayerSitOnTableState();
        if (_Table?.controls.More is not { } covered) return;
        covered.Opacity = 0;
        WhenGone(() => covered.Opacity = 1);
    }

    internal static void SetServerSetting(string key, ToggleSwitch toggle) =>
        User.instance.settings.UpdateViewerServerSettings(key, toggle.IsChecked == true ? "1" : "0");

    void _OnUserChanged(string userId) => UpdatePlayerSitOnTableState();

    void _OnClickStandup()
    {
        if (!_IsSeated) return;
        MainSteps.Run(async _ =>
        {
            var more = _IsPrivate ? Term("room/stand_up_confrim_private") : "";
            if (!await UIController.ConfirmLeave(Term("room/stand_up_confirm"), Term("room/stand_up"), more)) return;
            PokerRoomManager.instance.Leave(null, "user_stand_up");
            Close();
        });
    }

    void _OnClickPlayingStatsChanged()
    {
        if (_Table is not { } table) return;
        var userId = User.instance.userId;
        if (!table.IsPlayerSitOnTable(userId))
            PokerRoomManager.instance.SitIn(null, autoCall: false);
        else if (table.WouldViewerFold)
            MainSteps.Run(_ => _ConfirmSitOut());
        else
            PokerRoomManager.instance.SitOut(null);
        Close();
    }

    void _OnClickFindAnotherTable()
    {
        MainSteps.Run(async _ =>
        {
            var isSure = await UIController.ConfirmLeave(Term("room/other_table_confirm"), Term("room/leave_table"));
            if (isSure && !IsDestroyed) TriggerJoinAnotherTable("join_another", null);
        });
    }

    static async Task _ConfirmSitOut()
    {
        var isSure = await UIController.Confirm(Term("room/sit_out_confirm"), "", Term("room/sit_out"), isLoss: true);
        if (isSure) PokerRoomManager.instance.SitOut(null);
    }
}
