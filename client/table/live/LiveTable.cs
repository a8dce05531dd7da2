using Quillmoor.Economy;
using Quillmoor.Lobby;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;
using Quillmoor.Table.Replays;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table.Live;

/// <summary>
/// What a table does beside drawing, as long as people play there: it joins the room and hears the server, takes and gives up
/// the player's seat, sends his moves, remembers his hands and reports. A replay and the tutorial's hand have none of it.
/// </summary>
public sealed partial class LiveTable(PokerRoomCtrl table)
{
    const int SecondsUntilAwayIsSeen = 16;

    /// <summary>Whose hands are remembered, and from where. The game may have begun anew since, as it does for another language.</summary>
    static (string User, string Room) _hands;

    string? _joinedSocketRoom;

    IDisposable? _heldNews;

    /// <summary>The last hand has left him nothing. Who loses only his seat has his chips back a moment later.</summary>
    bool _hasLostAll;

    /// <summary>Hands begun while the viewer was seated.</summary>
    public int HandsPlayed { get; private set; }

    /// <summary>A hand has ended, and the player hasn't yet seen who wins.</summary>
    internal bool AreWinnersUnseen => _heldNews is not null;

    /// <summary>The player has asked to leave; false again when he has to stay.</summary>
    public bool LeaveRoomRequest { get; set; }

    PokerRoom? _Room => table.room;

    Items.PokerTableInfo? _Terms => table.tableConf?.pokerTableInfo;

    bool _IsGone => table.IsDestroyed || table.IsWindowCloseCalled();

    internal void Join(PokerRoomOptions options)
    {
        WinnersLoop.sessionWinCount = 0;
        UIController.ShowPokerDataSyncWindow();
        if (!string.IsNullOrEmpty(options.roomId)) _JoinPokerRoomSocket(options.roomId);
        PokerRoomManager.instance.Join(options, _JoinPokerRoomCallback);
    }

    /// <summary>The table is gone from the screen.</summary>
    internal void End()
    {
        Leave();
        if (PokerRoomCtrl.instance?.live is null) PokerRoomCtrl.OnComponentActive.Tell(false);
    }

    /// <summary>The room is there, or was loaded anew, and everything stands in its place.</summary>
    internal void BeginAt(PokerRoom room, IOResponse? reply)
    {
        _UpdateViewerAfterJoin(room, reply);
        _RefreshPokerDealerTableMessage();
        table.controls.UpdateOnlinePlayerCount(hasChanged: true);
        PokerRoomCtrl.OnJoinPokerRoom.Tell();
        _StartTableSuggestion();
        _ContinueFrom(room.stats.eventCount);
    }

    /// <summary>The table has shown what has happened. None is something that it has no use for.</summary>
    internal void Follow(TableEvent? happened)
    {
        switch (happened)
        {
            case PlayersMissing: _WaitForOthers(); break;
            case HandBegan began: _BeginHand(began); break;
            case ViewerDealt: _TrackDealtCards(); break;
            case TurnBegan { IsViewer: true }: SoundController.instance.Play("player_turn_viewer"); break;
            case HandEnded: _EndHand(); break;
            case SatOut satOut: _SitOut(satOut); break;
            case Joined joined: _Welcome(joined); break;
            case Left left: _SayGoodbye(left); break;
            case PlacesTaken taken: _ShowPlaces(taken); break;
            case TermsChanged:
                _TickShowdown();
                OfferWhatIsMissing();
                break;
            case ServerCloses: UIController.ShowSideInPanelMaintenance(); break;
        }
        if (happened is not null) PokerRoomCtrl.OnRoomUpdate.Tell(happened);
    }

    internal void Tick()
    {
        _TickTableSuggestion();
        _TickShowdown();
        if (table.IsSaying) return;
        if (_FindWaitingMessage() is { Stays: true }) _RefreshPokerDealerTableMessage(); // a word of thanks may have been in its place
    }

    /// <summary>Hears nothing more of the room.</summary>
    internal void Leave()
    {
        if (_joinedSocketRoom is not { } roomId || SocketController.instance is not { } socket) return;
        _joinedSocketRoom = null;
        socket.LeaveRoom(roomId);
        socket.LeaveRoom($"{FeedTypes.PlayerChat}:{roomId}");
        SocketController.OnRoomUpdate.Leave(_OnRoomUpdate);
        SocketController.OnFeedUpdate.Leave(_OnFeedUpdate);
    }

    void _JoinPokerRoomCallback(PokerRoom? joined, IOResponse reply)
    {
        if (_IsGone)
        {
            var seated = PokerRoomManager.instance.GetRoomInstance(User.instance.info.roomId); // perhaps elsewhere, if he only looked on
            if (joined is not null) PokerRoomManager.instance.LeaveUnlessOpen(seated ?? joined);
            return;
        }
        if (joined is null)
        {
            UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
            return;
        }
        _JoinPokerRoomSocket(joined.roomId);
        table.ShowRoom(joined, reply);
        PokerLobbyCtrl.selectedGameType = table.gameMode; // the way back leads to tables of this kind
        var hands = (User.instance.userId, joined.roomId);
        if (hands != _hands) _ForgetHands();
        _hands = hands;
    }

    /// <summary>Listens to the room that was joined, and to no other.</summary>
    void _JoinPokerRoomSocket(string roomId)
    {
        if (_joinedSocketRoom == roomId || SocketController.instance is not { } socket) return;
        Leave();
        _joinedSocketRoom = roomId;
        socket.JoinRoom(roomId);
        socket.JoinRoom($"{FeedTypes.PlayerChat}:{roomId}");
        SocketController.OnRoomUpdate.Listen(_OnRoomUpdate);
        SocketController.OnFeedUpdate.Listen(_OnFeedUpdate);
    }

    void _UpdateViewerAfterJoin(PokerRoom room, IOResponse? reply)
    {
        var seatId = room.data.seats.GetUserSeatId(User.instance.userId);
        if (seatId != -1 && !room.data.game.IsPlaying()) _StartWaitingTime(seatId);
        var asked = table.gameMode == PokerLobbyGameTypes.TexasHoldem ? reply?.orgOptions?.originalRequestParams : null;
        OfferWhatIsMissing(asked?.GetValueOrDefault("src") ?? "rejoin");
    }

    void _WaitForOthers()
    {
        var viewer = _Room!.data.seats.viewerSeatId;
        if (viewer != -1 || table.gameMode == PokerLobbyGameTypes.Showdown) _RefreshPokerDealerTableMessage();
        if (viewer != -1) _StartWaitingTime(viewer);
    }

    void _BeginHand(HandBegan began)
    {
        if (began.WasViewerSeated)
        {
            _TriggerWaitingTimeEvent("newhand");
            HandsPlayed++;
        }
        OfferWhatIsMissing();
        ChatSuggestionPanelCtrl.instance?.Close();
        _EndTableSuggestion();
    }

    void _EndHand()
    {
        _hasLostAll = _Room!.data.seats.GetViewerSeatInfo() is not { cash: > 0 };
        OfferWhatIsMissing();
        Util.LazyExec("UpdatePokerSeatItemStatusLabel", SecondsUntilAwayIsSeen, table.seats.UpdateLabels, table);
    }

    /// <summary>
    /// From the end of a hand until the player has seen who wins, nothing else tells him of it. What there is to tell comes before
    /// the next hand.
    /// </summary>
    internal void HoldNews(bool areHeld)
    {
        if (areHeld)
        {
            _heldNews ??= table.HoldNews();
            return;
        }
        _heldNews?.Dispose();
        _heldNews = null;
    }

    /// <summary>The chips of the last round are in the pots, and the winners are about to get them. What the player reads stays.</summary>
    internal void ShowPots()
    {
        PokerRoomCtrl.TriggerOnUpdateLivePots();
        if (MetroOverlayManager.instance.IsOpen || !User.instance.settings.AreSidePotsShown) return;
        if (_Room is { data: var data } && data.seats.viewerSeatId != -1 && data.game.livePots.list.Count > 1)
            UIController.ShowPokerRoomSidePotsWindow(autoClose: true);
    }

    /// <summary>Keeps the hand in the history, with the viewer's own cards.</summary>
    internal void Remember(HandEnded ended)
    {
        HandHistory.Remember(ended.Told, _Room!);
        PokerRoomCtrl.OnHandComplete.Tell();
    }

    /// <summary>The moment to help a player who has lost his first hand, or his chips and maybe his seat with them.</summary>
    internal void AfterHand(HandEnded ended)
    {
        var (user, stats) = (User.instance.userId, User.instance.stats);
        if (!ended.Users.Values.Contains(user) || ended.HasWon(user)) return;
        if (stats.handsPlayed - stats.handsWon == 1) Offers.CheckForLoseFirstHand();
        else if (_hasLostAll) Offers.CheckForOutOfCoins();
    }

    void _OnFeedUpdate(SocketResponse response)
    {
        if (table.IsWindowCloseCalled() || _Room is not { } room || response.json is not { } json) return;
        var isSaidHere = json.Text("ty") == FeedTypes.PlayerChat && json.Text("to") == room.roomId;
        if (!isSaidHere || json["nfo"] is not JsonObject line || line.Text("f") is not { } writer) return;
        UserStore.instance.GetOrFetchUser(writer, _ => // who only looks on may not be known yet
        {
            if (!_IsGone) table.ShowChatMessage(line);
        });
    }
}
