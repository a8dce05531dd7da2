using Avalonia.Controls;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;
using Quillmoor.Table.Replays;
using Quillmoor.Table.Seats;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table;

// What the viewer may do at his turn, and his way back from a break.
partial class PokerRoomCtrl
{
    [Part] readonly PokerRoomControlsCtrl _controls = null!;
    [Part] readonly PokerAutoPlayOptionsCtrl _autoPlayOptions = null!;
    [Part] readonly Border _sitOutPanel = null!;
    [Part] readonly TextBlock _sitOutText = null!;
    [Part] readonly Button _sitInButton = null!;

    /// <summary>When the turn began for which the player has got his moves.</summary>
    double _shownTurn = -1;

    /// <summary>The player has his moves before him.</summary>
    bool _IsTurnShown => PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true
        && room?.data.ViewerInHand?.options.timeStart == _shownTurn;

    /// <summary>The back key first takes back what the player has just opened, then shows the way out.</summary>
    public void OnBackKey()
    {
        var isTakenBack = PokerRejoinWindowCtrl.instance?.TryCloseBuyIn() == true
            || PokerPlayOptionsCtrl.instance?.TryCloseRaiseSlider() == true;
        if (!isTakenBack) OnClickBackButton();
    }

    /// <summary>The way out, once nothing lies before it any more.</summary>
    public void OnClickBackButton()
    {
        if (_TryCloseTalk()) return;
        if (live is not null) UIController.ShowPokerTableLeaveOptions();
        else UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
    }

    /// <summary>Shows the viewer's moves when it is his turn and he has chosen none ahead.</summary>
    internal void UpdatePokerPlayOptions()
    {
        if (live is null && !IsReplaySim || room is null) return;
        if (room.data.ViewerInHand is not { status: PokerRoom.PlayerInfo.ToAct } player)
        {
            HidePokerPlayOptions();
            return;
        }
        var isAnswered = LastMoveRequestParams is not null;
        if (_IsTurnShown || isAnswered || _autoPlayOptions.ExecuteAutoPlayAction()) return;

        _shownTurn = player.options.timeStart;
        ChatSuggestionPanelCtrl.instance?.Close();
        TutorialOverlayManager.instance.ShowWindow(R.data.poker.PokerPlayOptions, new PokerPlayOptionsOptions
        {
            playerInfo = player, hasMask = false, noQueue = true, soundEffect = false, singleton = "PokerPlayOptions",
        });
        _autoPlayOptions.UpdateAutoPlayOptions();
        ShowHandStrength(); // the board may have changed a moment ago
        _ShowPokerPlayOptionsMessage(player.options);
    }

    public void HidePokerPlayOptions() => PokerPlayOptionsCtrl.instance?.Close();

    /// <summary>The dealer asks what the player will do.</summary>
    void _ShowPokerPlayOptionsMessage(PokerRoom.PlayerOptions options)
    {
        var question = options.action switch
        {
            PokerRoom.PlayerOptions.CallOrRaise when RaiseLimits.MayRaise(options) => "room/call_or_raise",
            PokerRoom.PlayerOptions.CheckOrRaise => "room/check_or_raise",
            PokerRoom.PlayerOptions.CheckOrAllIn => "room/check_or_allin",
            PokerRoom.PlayerOptions.OnlyAllIn => "room/all_in_question",
            _ => null,
        };
        if (question is not null && !IsReplaySim) ShowMessage(Term(question)); // in a lesson he is told what to do
    }

    internal void UpdateAutoPlayOptions() => _autoPlayOptions.UpdateAutoPlayOptions();

    void _AttachControls()
    {
        _sitInButton.Click += (_, _) => PokerRoomManager.instance.SitIn(null, autoCall: false);
        _sitInButton.Content = Term("room/sit_in");
    }

    void _OnLineBack() => live?.AskAgain();

    void _OnTimerTick()
    {
        _UpdateSitOutPanel();
        live?.Tick();
    }

    /// <summary>Tells a player who sits out how long he may, and lets him come back.</summary>
    void _UpdateSitOutPanel()
    {
        var sitOutTime = GetSitOutTime(User.instance.userId);
        var left = sitOutTime + Items.instance.GetGameConfig("SITD", 10) - (long)User.Now;
        _sitOutPanel.IsVisible = live is not null && sitOutTime > 0 && left > 0;
        _sitOutText.Text = $"{Term("room/sat_out")}  {Util.TimeLeft(User.Now + left)}";
    }

    void _ShowReplayControls(PokerRoomOptions options)
    {
        var scene = SceneOverlayManager.instance;
        scene.ShowWindow(R.data.poker.PokerRoomReplayControls, new PokerReplayControlsOptions
        {
            replayId = options.replayId!, replayType = options.replayType ?? "", record = options.replayRecord,
            noQueue = true, hasMask = false, soundEffect = false,
            siblingIndex = scene.Overlay.Children.IndexOf(this) + 1,
        });
    }

    void _CloseControls()
    {
        if (IsReplay) PokerReplayControlsCtrl.instance?.Close();
        HidePokerPlayOptions();
        TutorialOverlayManager.instance.DestroySingleton("PokerPlayOptions");
        NotificationOverlayManager.instance.DestroySingleton("PokerRoomDataSyncWindow");
        WindowOverlayManager.instance.DestroySingleton("ProfileSliderPanel");
        SceneTopOverlayManager.instance.DestroySingleton("ChatSuggestionPanel");
        PokerRejoinWindowCtrl.instance?.Close();
    }
}
