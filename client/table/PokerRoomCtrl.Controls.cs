using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Table;

// The buttons at the edge of the room, and what the viewer may do at his turn.
partial class PokerRoomCtrl
{
    [Part] readonly PokerAutoPlayOptionsCtrl _autoPlayOptions = null!;
    [Part] readonly Border _sitOutPanel = null!;
    [Part] readonly TextBlock _sitOutText = null!;
    [Part] readonly Button _sitInButton = null!;
    [Part(In = "Room")] readonly Button _leaveButton = null!;
    [Part(In = "Room")] readonly Button _ranksButton = null!;
    [Part(In = "Room")] readonly Button _historyButton = null!;
    [Part(In = "Room")] readonly ToggleButton _soundButton = null!;
    [Part(In = "Room")] readonly Button _settingsButton = null!;
    [Part(In = "Room")] readonly Button _chatButton = null!;
    [Part(In = "Room")] readonly Button _emojiButton = null!;
    [Part(In = "Room")] readonly Button _tipButton = null!;

    double _shownTurn = -1;

    /// <summary>The back key first takes back what the player has just opened, then shows the way out.</summary>
    public void OnBackKey()
    {
        if (PokerRejoinWindowCtrl.instance?.TryCloseBuyIn() == true || PokerPlayOptionsCtrl.instance?.TryCloseRaiseSlider() == true) return;
        OnClickBackButton();
    }

    public void OnClickBackButton() => UIController.ShowPokerTableLeaveOptions();

    /// <summary>Shows the viewer's moves when it is his turn and he has chosen none ahead.</summary>
    internal void UpdatePokerPlayOptions()
    {
        if (IsReplay && !IsReplaySim || room is null) return;
        if (room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is not { status: PokerRoom.PlayerInfo.ToAct } player)
        {
            HidePokerPlayOptions();
            return;
        }
        var isShown = PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true && _shownTurn == player.options.timeStart;
        var isAnswered = LastMoveRequestParams is not null;
        if (isShown || isAnswered || _autoPlayOptions.ExecuteAutoPlayAction()) return;

        _shownTurn = player.options.timeStart;
        TutorialOverlayManager.instance?.ShowWindow(R.data.poker.PokerPlayOptions, new PokerPlayOptionsOptions
        {
            playerInfo = player, hasMask = false, noQueue = true, soundEffect = false, singleton = "PokerPlayOptions",
        });
        _autoPlayOptions.UpdateAutoPlayOptions();
        _ShowPokerPlayOptionsMessage(player.options);
    }

    public void HidePokerPlayOptions() => PokerPlayOptionsCtrl.instance?.Close();

    /// <summary>The dealer asks what the player will do.</summary>
    void _ShowPokerPlayOptionsMessage(PokerRoom.PlayerOptions options)
    {
        var question = options.action switch
        {
            "cl" when RaiseLimits.MayRaise(options) => "room/call_or_raise",
            "ch" => "room/check_or_raise",
            "chali" => "room/check_or_allin",
            "ali" => "room/all_in_question",
            _ => null,
        };
        if (question is not null) ShowMessage(LocalizationHandler.GetLocaleByKey(question));
    }

    /// <summary>The server asks the viewer for his move, or asks again after a tip or a move that it did not take.</summary>
    void _BeginViewerTurn()
    {
        _shownTurn = -1;
        LastMoveRequestParams = null;
        MetroOverlayManager.instance?.MakeRoom();
    }

    void _AttachControls()
    {
        _leaveButton.Click += (_, _) => OnClickBackButton();
        _ranksButton.Click += (_, _) => UIController.ShowPokerHandStrengthWindow(true);
        _historyButton.Click += (_, _) => UIController.NotBuilt("ShowRoomReplayFeedWindow");
        _settingsButton.Click += (_, _) => UIController.NotBuilt("ShowPokerTableSettingsOptions");
        _chatButton.Click += (_, _) => UIController.NotBuilt("ShowPokerRoomChatWindow");
        _emojiButton.Click += (_, _) => UIController.NotBuilt("ShowChatOptionsPanel");
        _tipButton.Click += (_, _) => OnClickTipDealerButton();
        _sitInButton.Click += (_, _) => PokerRoomManager.instance.SitIn(null, autoCall: false);
        _sitInButton.Content = LocalizationHandler.GetLocaleByKey("room/sit_in");
        _soundButton.IsChecked = User.instance.settings.enableUISounds;
        _soundButton.Click += (_, _) => User.instance.settings.UpdateLocalSettings("stuis", _soundButton.IsChecked == true ? "1" : "0", true);
    }

    void _OnTimerTick() => _UpdateSitOutPanel();

    /// <summary>Tells a player who sits out how long he may, and lets him come back.</summary>
    void _UpdateSitOutPanel()
    {
        var sitOutTime = GetSitOutTime(User.instance.userId);
        var left = sitOutTime + Items.instance.GetGameConfig("SITD", 10) - (long)User.Now;
        _sitOutPanel.IsVisible = !IsReplay && sitOutTime > 0;
        _sitOutText.Text = left > 0 ? $"{LocalizationHandler.GetLocaleByKey("room/sat_out")}  {left}" : LocalizationHandler.GetLocaleByKey("room/sat_out");
    }

    /// <summary>Who sits at a public table may tip the dealer.</summary>
    void _UpdateTipButton() => _tipButton.IsVisible = !IsReplay && room?.data.seats.viewerSeatId >= 0
        && gameMode == PokerLobbyGameTypes.TexasHoldem && tableConf?.pokerTableInfo?.isPrivateTable != true;

    void _CloseControls()
    {
        HidePokerPlayOptions();
        TutorialOverlayManager.instance?.DestroySingleton("PokerPlayOptions");
        NotificationOverlayManager.instance?.DestroySingleton("PokerRoomDataSyncWindow");
        SystemOverlayManager.instance?.DestroySingleton("PokerPauseOverlay");
        ShowPokerRejoinWindow(false, "");
    }
}
