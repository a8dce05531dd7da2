using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Dealer;
using Quillmoor.Lobby;
using Quillmoor.Social;
using Quillmoor.TableExtras;
using Quillmoor.TableExtras.Talk;

namespace Quillmoor.Table;

/// <summary>
/// The window of one table, live or replayed. It joins the room, applies what the server tells of it and hands each topic
/// to a class of its own: seats, cards, chips, winners, the viewer's moves.
/// </summary>
public sealed partial class PokerRoomCtrl : ClosableWindowCtrl<PokerRoomOptions>
{
    const double TimeToSeeEverybody = 1, MessageSeconds = 4;

    [Part] readonly PokerBoardCtrl _board = null!;
    [Part] readonly Panel _pots = null!;
    [Part] readonly TablePanel _bets = null!;
    [Part] readonly TablePanel _seats = null!;
    [Part] readonly PokerHandStrengthCtrl _handStrength = null!;
    [Part] readonly PokerHandNameCtrl _handName = null!;
    [Part] readonly PokerRoundNameCtrl _roundName = null!;
    [Part] readonly Button _showCardsButton = null!;
    [Part] readonly Border _message = null!;
    [Part] readonly TextBlock _messageText = null!;
    [Part] readonly Button _messageButton = null!;
    [Part] readonly Panel _flying = null!;
    [Part] readonly Panel _gifts = null!;
    [Part] readonly Canvas _talk = null!;
    [Part(In = "Room")] readonly Panel _dealerPlace = null!;
    [Part] readonly Panel _extras = null!;

    string? _joinedSocketRoom;
    Action? _onMessageButton;
    int _messageNumber;

    /// <summary>The open table, or null.</summary>
    public static PokerRoomCtrl? instance => Shown<PokerRoomCtrl>();

    public static string PreviousRoomId { get; private set; } = "";

    public PokerRoom? room { get; private set; }

    public Items.ItemConf? tableConf { get; private set; }

    public PokerLobbyGameTypes gameMode => tableConf?.pokerTableInfo?.GetGameMode() ?? PokerLobbyGameTypes.Default;

    /// <summary>Whose seat is drawn in front.</summary>
    public string viewerId { get; private set; } = "";

    public bool IsReplay => !string.IsNullOrEmpty(Options?.replayId);

    /// <summary>A replay in which the player makes the moves of his seat himself; they go nowhere.</summary>
    public bool IsReplaySim => IsReplay && Options!.isLesson;

    /// <summary>The player has asked to leave.</summary>
    public bool LeaveRoomRequest { get; set; }

    /// <summary>What the viewer has chosen to do at his next turn.</summary>
    public AutoPlay autoPlay { get; } = new();

    /// <summary>What belongs to this table beside the game stands here, in the corners that are free. Features put it there when the table is joined.</summary>
    public Panel extras => _extras;

    internal PokerBoardCtrl board => _board;

    internal TableSeats seats { get; private set; } = null!;

    internal DealerCtrl dealer { get; private set; } = null!;

    internal TableCards cards { get; private set; } = null!;

    internal TableChips chips { get; private set; } = null!;

    internal WinnersLoop winners { get; private set; } = null!;

    // a replay may run faster than life, and the table with it
    protected override Timeline Timeline => GameClock.Main.Game;

    public new void Run(Func<Task> step) => base.Run(step);

    public new Task Wait(double seconds) => base.Wait(seconds);

    /// <summary>"Blinds 500 / 1,000".</summary>
    public static string DescribeBlinds(Blinds blinds) => Term("room/blinds", ("small", blinds.Small.ToString("N0")), ("big", blinds.Big.ToString("N0")));

    /// <summary>Joins another room in this window.</summary>
    public void JoinPokerRoom(PokerRoomOptions options)
    {
        base.SetOptions(options);
    }

    /// <summary>Shows the table as the room is now, after the player has sat down or stood up.</summary>
    public void CallJoinPokerRoomCallbackAfterRejoin(IOResponse? reply = null)
    {
        winners.Cancel();
        chips.Clear();
        _JoinPokerRoomCallbackDone(reply);
    }

    public override void Close()
    {
        if (!IsWindowCloseCalled()) _OnWindowClose();
        base.Close();
    }

    /// <param name="text">What the dealer says.</param>
    /// <param name="stays">True when it stands until he says something else, or <see cref="HideMessage"/>.</param>
    /// <param name="button">What he offers to do, if anything.</param>
    /// <param name="onButton">Called when the player takes the offer.</param>
    internal void ShowMessage(string text, bool stays = false, string? button = null, Action? onButton = null)
    {
        var number = ++_messageNumber;
        _messageText.Text = text;
        _messageButton.Content = button;
        _messageButton.IsVisible = _message.IsHitTestVisible = button is not null;
        _onMessageButton = onButton;
        Run(async () =>
        {
            await Fade(_message, 1, 0.2);
            if (stays) return;
            await Wait(MessageSeconds);
            if (number == _messageNumber) await Fade(_message, 0, 0.3);
        });
    }

    internal void HideMessage()
    {
        _messageNumber++;
        _message.IsHitTestVisible = false;
        Run(() => Fade(_message, 0, 0.2));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        dealer = Util.CreateInstance(R.data.dealer.Dealer, _dealerPlace);
        seats = new TableSeats(this, _seats, _bets);
        cards = new TableCards(this, _board, _flying, dealer);
        chips = new TableChips(this, _bets, _pots, _flying);
        winners = new WinnersLoop(this);
        gifts = new TableGifts(this, _gifts);
        talk = new TableTalk(this, _talk);
        _messageButton.Click += (_, _) => _onMessageButton?.Invoke();
        _showCardsButton.Click += (_, _) => _OnClickShowCardsButton();
        _AttachControls();
    }

    protected override void _SetOptions(PokerRoomOptions options)
    {
        OpenTable.instance = this;
        viewerId = options.viewerId ?? User.instance.userId;
        PokerRoom.viewerId = viewerId;
        NetorkLatencyIndicator.GetTimeNow = GetTimeNow;
        NetorkLatencyIndicator.FindDrops = userId => IsReplay ? room?.data.game.playerNetworkLatency.list.GetValueOrDefault(userId) : null;
        _SetTableId(options);
        _isJustLoaded = true;
        seats.RenderAll();
        _autoPlayOptions.SetOptions(new PokerAutoPlayOptionsOptions(this));
        if (!IsReplay)
        {
            UIController.ShowPokerDataSyncWindow();
            _JoinPokerRoom(options);
        }
        OnComponentActive?.Invoke(true);
        SoundController.instance.StopBackgroundSounds(2);
        WinnersLoop.sessionWinCount = 0;
        Follow(Main.instance?.Second, _OnTimerTick);
        Follow(SharedState.AskAgain, _AskAgain);
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);
        if (options.hasReplayControls) _ShowReplayControls(options);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        winners.Cancel();
        _LeaveSocketRooms();
        if (instance != this) return;
        OpenTable.instance = null;
        PokerRoom.viewerId = null;
        NetorkLatencyIndicator.GetTimeNow = null;
        NetorkLatencyIndicator.FindDrops = null;
        PokerTableLeaveOptionsCtrl.instance?.Close();
        MetroOverlayManager.instance?.CloseActiveWindow();
        OnComponentActive?.Invoke(false);
    }

    void _SetTableId(PokerRoomOptions options)
    {
        var tableId = options.tableId > 0 ? options.tableId : PokerRoom.TableIdOf(options.replayId ?? options.roomId);
        tableConf = Items.instance.GetItem(tableId) ?? tableConf;
        if (tableConf?.pokerTableInfo is { } table) FeltArt.SetFelt(this, table.tableColorCenter);
        _controls.SetOptions(new PokerRoomControlsOptions(this));
    }

    void _JoinPokerRoom(PokerRoomOptions options)
    {
        if (!string.IsNullOrEmpty(options.roomId)) _JoinPokerRoomSocket(options.roomId);
        PokerRoomManager.instance.Join(options, _JoinPokerRoomCallback);
    }

    void _JoinPokerRoomCallback(PokerRoom? joined, IOResponse reply)
    {
        if (IsDestroyed || IsWindowCloseCalled()) return;
        _isJustLoaded = true;
        if (joined is null)
        {
            UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
            return;
        }
        room = joined;
        if (!IsReplay) PokerLobbyCtrl.selectedGameType = gameMode; // the way back leads to tables of this kind
        _JoinPokerRoomSocket(joined.roomId);
        _JoinPokerRoomCallbackDone(reply);
        if (joined.roomId != PreviousRoomId) WinnersLoop.HandHistory.Clear();
        PreviousRoomId = joined.roomId;
    }

    /// <summary>Listens to the room that was joined, and to no other.</summary>
    void _JoinPokerRoomSocket(string roomId)
    {
        if (_joinedSocketRoom == roomId || SocketController.instance is not { } socket) return;
        _LeaveSocketRooms();
        _joinedSocketRoom = roomId;
        socket.JoinRoom(roomId);
        socket.JoinRoom($"{FeedTypes.PlayerChat}:{roomId}");
        SocketController.OnRoomUpdate += _OnRoomUpdate;
        SocketController.OnFeedUpdate += _OnFeedUpdate;
    }

    void _LeaveSocketRooms()
    {
        if (_joinedSocketRoom is not { } roomId || SocketController.instance is not { } socket) return;
        _joinedSocketRoom = null;
        socket.LeaveRoom(roomId);
        socket.LeaveRoom($"{FeedTypes.PlayerChat}:{roomId}");
        SocketController.OnRoomUpdate -= _OnRoomUpdate;
        SocketController.OnFeedUpdate -= _OnFeedUpdate;
    }

    /// <summary>The room is there, or was loaded anew: everything is placed as it is now.</summary>
    void _JoinPokerRoomCallbackDone(IOResponse? reply)
    {
        if (IsDestroyed || room is null || tableConf is null && (tableConf = room.info.tableInfo) is null) return;
        IsHandOver = room.data.game.timeEnd > 0;
        IsHandOnFelt = room.data.game.IsPlaying() && !IsHandOver;
        room.data.seats.UpdateViewerSeatId();
        if (!IsReplay && !room.data.IsViewerPlaying()) room.data.game.RemoveViewerCards(); // left from an earlier visit
        room.data.game.ReEvaluateLivePots(processReturns: false);
        _RenderPokerSeats();
        Run(async () =>
        {
            // names and faces may still arrive
            await Wait(TimeToSeeEverybody);
            _RenderPokerSeats();
        });
        if (!IsReplay) _UpdateViewerAfterJoin(reply);
        RefreshPokerDealerTableMessage();
        _controls.Refresh();
        _controls.UpdateOnlinePlayerCount(hasChanged: true);
        OnJoinPokerRoom?.Invoke();
        StartTableSuggestion();
        _ContinueFrom(room.stats.eventCount);
    }

    void _UpdateViewerAfterJoin(IOResponse? reply)
    {
        var seatId = room!.data.seats.GetUserSeatId(User.instance.userId);
        var source = reply?.orgOptions?.originalRequestParams?.GetValueOrDefault("src") ?? "rejoin";
        if (seatId == -1)
        {
            if (gameMode == PokerLobbyGameTypes.TexasHoldem) ShowPokerRejoinWindow(true, source);
            if (gameMode == PokerLobbyGameTypes.SitNGO) ShowPokerRejoinWindow(!room.info.IsSitNGoActive(), "rejoin");
            return;
        }
        if (!room.data.game.IsPlaying()) _StartWaitingTime(seatId);
        ShowPokerRejoinWindow(false, "");
    }

    /// <summary>Draws everything from the room model, at once.</summary>
    void _RenderPokerSeats()
    {
        seats.RenderAll();
        cards.UpdateAll();
        for (var seatId = 0; seatId < seats.Count; seatId++) chips.Update(seatId);
        cards.RenderTableCards(atOnce: _isJustLoaded);
        chips.RenderTablePot();
        _ShowHandStrength();
        UpdatePokerPlayOptions();
        _UpdateSitOutPanel();
    }

    void _OnWindowClose()
    {
        winners.Cancel();
        _LeaveSocketRooms();
        _CloseControls();
        seats.Clear();
    }
}
