using Quillmoor.Lobby;

namespace Quillmoor.Table;

// What the server tells of the table. Events come from the socket or from a replay; the table does not know the difference.
partial class PokerRoomCtrl
{
    const int SecondsUntilAwayIsSeen = 16;
    const double LongestResyncPause = 16;

    long _lastEventCount = -1;
    string _lastRoomAction = "sync";
    double _lastMoveTime = -1;

    /// <summary>The table is being loaded anew; events are of no use until then.</summary>
    public bool _reSyncingActive { get; private set; }

    /// <summary>Applies an event of a replay.</summary>
    public void OnReplayRoomUpdate(JsonObject eventData) => _OnRoomUpdateJson(eventData);

    public void OnReplayJoinRoom(PokerRoom replayed)
    {
        room = replayed;
        _JoinPokerRoomCallbackDone(null);
    }

    /// <summary>Tells which betting round begins.</summary>
    public void ShowPokerRoundName() => _roundName.SetOptions(new PokerRoundNameOptions(room!.data.game.rounds.list.Count));

    /// <summary>Loads the whole room again: after a gap in its events, or when the line was lost.</summary>
    public void ReSyncRoomData(string reason)
    {
        if (_reSyncingActive || room is null) return;
        _reSyncingActive = true;
        Util.LogError($"The table is loaded anew: {reason}.");
        ShowMessage(LocalizationHandler.GetLocaleByKey("splash/connecting"));
        OnDataResync?.Invoke(true);
        OpenTable.TellDataResync(true);
        _TrackResync(reason);
        _RequestResync(reason, pause: 1);
    }

    /// <summary>Ignores what comes from now on: another table is about to take this one's place.</summary>
    internal void StopUpdates() => _reSyncingActive = true;

    void _RequestResync(string reason, double pause)
    {
        var options = new PokerRoomOptions { roomId = room!.roomId, tableId = tableConf?.itemId ?? -1, src = $"resync_{reason}" };
        PokerRoomManager.instance.Join(options, (joined, reply) =>
        {
            if (IsDestroyed || IsWindowCloseCalled()) return;
            if (joined is null && reply.json is null)
            {
                // no answer: what is shown is out of date, so the table keeps trying
                Run(async () =>
                {
                    await Wait(pause);
                    _RequestResync(reason, Math.Min(pause * 2, LongestResyncPause));
                });
                return;
            }
            if (joined is null)
            {
                // the table is gone: while it still counts as loading, nobody is asked whether to leave it
                UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
                return;
            }
            _reSyncingActive = false;
            _lastRoomAction = "sync";
            HideMessage();
            OnDataResync?.Invoke(false);
            OpenTable.TellDataResync(false);
            _ShowResynced(joined);
        });
    }

    void _ShowResynced(PokerRoom joined)
    {
        room = joined;
        _JoinPokerRoomSocket(joined.roomId);
        winners.Cancel();
        chips.Clear();
        _JoinPokerRoomCallbackDone(null);
    }

    void _OnConnectionStatusUpdate(string action)
    {
        if (action == "connected") ReSyncRoomData("socket_connected");
    }

    void _OnRoomUpdate(SocketResponse response)
    {
        if (IsDestroyed || room is null || response.json is not { } data) return;
        if (JsonFields.ToText(data["__emit_id"]) is { } receiver && receiver != room.roomId && receiver != SocketController.instance?.GetUserSignature()) return;
        data.Remove("__emit_id"); // it may hold the player's key: nobody needs it from here on
        _OnRoomUpdateJson(data);
    }

    void _OnRoomUpdateJson(JsonObject data)
    {
        if (IsWindowCloseCalled() || _reSyncingActive || room is null) return;
        if (JsonFields.ToLong(data["evc"]) is { } count)
        {
            if (_lastEventCount != -1 && count - _lastEventCount >= 2)
            {
                ReSyncRoomData("event_count_out_of_sync");
                return;
            }
            _lastEventCount = room.stats.eventCount = count;
        }
        _ApplySharedKeys(data);
        if (JsonFields.ToText(data["a"]) is not { } action) return;

        _lastRoomAction = action;
        if (!_Apply(action, data, _SeatOf(data))) return;
        OnRoomUpdate?.Invoke(data);
        _UpdateAutoPlayOptions(action);
        _OnRoomUpdateAction(action);
    }

    static int _SeatOf(JsonObject data) => JsonFields.ToLong(data["sid"]) is { } seatId ? (int)seatId : -1;

    void _ApplySharedKeys(JsonObject data)
    {
        if (JsonFields.ToDouble(data["_srvt"]) is { } serverTime) User.instance.config.UpdateServerTimeOffset(serverTime);
        UserStore.instance?.ProcessSharedUserData(data["_lsui"] as JsonArray);
        UserStore.instance?.ProcessUserUpdates(data["_lupdates"] as JsonObject);
        PokerRoomManager.instance?.ProcessRoomDataUpdates(data["_lrupdates"] as JsonObject);
        PokerRoomManager.instance?.ProcessRoomPlayerCountData(data["_ronline"] as JsonObject);
    }

    /// <returns>False when the event made the table load anew.</returns>
    bool _Apply(string action, JsonObject data, int seatId)
    {
        switch (action)
        {
            case "nep": _OnNotEnoughPlayers(); break;
            case "nh": _OnNewHand(data); break;
            case "nhcrd": _OnOwnCards(data, seatId); break;
            case "nm": _OnMove(data, seatId); break;
            case "p": return _OnTurn(data, seatId);
            case "nr": _OnNewRound(data); break;
            case "nrhstr": _OnHandStrength(data); break;
            case "eoh": _OnEndOfHand(data); break;
            case "shcrds": Util.LazyExec("ShowAllCards", 1.1, () => cards.ShowOtherPlayerCards(data["opcrds"] as JsonObject), this); break;
            case "shw": _OnReceiveUserShowCards(data); break;
            case "rcrds": _OnTableCards(data); break;
            case "sitout" or "sitin": _OnSitOutOrIn(data, seatId); break;
            case "j": _OnJoin(data, seatId); break;
            case "l": _OnLeave(data, seatId); break;
            case "tip" or "tp" or "tpg": _OnPayment(action, data, seatId); break;
            case "hclbl": ShowMessage(LocalizationHandler.GetLocaleByKey("room/hand_cancelled")); break;
            case "stats": _CheckAndShowRejoin(action); break;
        }
        return true;
    }

    void _OnNotEnoughPlayers()
    {
        var viewer = room!.data.seats.viewerSeatId;
        if (viewer == -1) return;
        _ShowWaitingMessage();
        if (!IsReplay && !room.data.game.IsPlaying()) _StartWaitingTime(viewer);
    }

    void _OnNewHand(JsonObject data)
    {
        var isViewerSeated = room!.data.seats.viewerSeatId != -1;
        if (isViewerSeated)
        {
            _TriggerWaitingTimeEvent("newhand");
            HandsPlayed++;
        }
        chips.FinishCollect();
        winners.Cancel();
        room.data.ClearKickOutUserIds();
        _CheckAndShowRejoin("nh");
        room.data.game.RemoveViewerCards();
        room.data.UpdateData(data["data"] as JsonObject);
        room.data.seats.UpdateViewerSeatId();
        room.data.game.rounds.ClearRounds();
        room.data.game.ReEvaluateLivePots(processReturns: false);
        _UpdateHandStrength();
        EnableShowCardsButton(null);
        HideMessage();
        chips.Clear();
        foreach (var seat in seats.Players) seat.SetCards();
        cards.Deal();
        seats.RenderAll();
        ShowPokerRoundName();
    }

    void _OnOwnCards(JsonObject data, int seatId)
    {
        room!.data.UpdateData(data["data"] as JsonObject);
        seats.Get(seatId)?.Refresh();
        cards.Update(seatId);
        _UpdateHandStrength(delay: 1);
    }

    void _OnMove(JsonObject data, int seatId)
    {
        _lastMoveTime = -1;
        LastMoveRequestParams = null;
        var (roomData, move) = (room!.data, data["md"] as JsonObject);
        if (seatId == -1) return;
        roomData.game.players.AddPlayerData(seatId, data["pd"] as JsonObject);
        if (roomData.seats.list.ContainsKey(seatId)) roomData.seats.AddSeatData(seatId, data["sd"] as JsonObject);
        roomData.game.moves.AddMoveData(seatId, move);
        roomData.game.ReEvaluateLivePots(processReturns: false);
        chips.Drop(seatId);
        seats.Get(seatId)?.Refresh();
        if (JsonFields.ToText(move?["bl"]) is { Length: > 0 }) seats.Get(seatId)?.FocusBlindIcon();
        if (JsonFields.ToText(move?["a"]) == "fld") cards.Fold(seatId);
        cards.Update(seatId);
        UpdatePokerPlayOptions();
    }

    bool _OnTurn(JsonObject data, int seatId)
    {
        var viewer = room!.data.seats.viewerSeatId;
        var isViewer = viewer != -1 && seatId == viewer;
        if (isViewer && room.data.game.viewerCards.GetCardsCount() == 0)
        {
            ReSyncRoomData("viewer_play_no_cards");
            return false;
        }
        if (seatId == -1) return true;
        room.data.game.players.AddPlayerData(seatId, data["pd"] as JsonObject);
        seats.Get(seatId)?.Refresh();
        UpdatePokerPlayOptions();
        if (isViewer && !IsReplay) SoundController.instance.Play("player_turn_viewer");
        return true;
    }

    void _OnNewRound(JsonObject data)
    {
        var game = room!.data.game;
        game.UpdateData(data["data"]?["game"] as JsonObject);
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            if (data["rtns"] is JsonArray returns) ProcessPotReturns(returns);
            seats.UpdateLabels();
            cards.ShowOtherPlayerCards(data["opcrds"] as JsonObject);
        });
        game.rounds.AddMovesListToRounds(game.moves);
        game.moves.ClearMoves();
        game.ReEvaluateLivePots(processReturns: true);
        ShowPokerRoundName();
    }

    void _OnHandStrength(JsonObject data)
    {
        room!.data.game.UpdateData(data["data"]?["game"] as JsonObject);
        _UpdateHandStrength(delay: 2);
    }

    void _OnEndOfHand(JsonObject data)
    {
        seats.HideTurns();
        _roundName.Hide();
        HidePokerPlayOptions();
        var seatUsers = room!.data.seats.list.Where(seat => seat.Value.userId is not null).ToDictionary(seat => seat.Key, seat => seat.Value.userId!);
        room.data.UpdateData(data["data"] as JsonObject);
        room.data.game.ReEvaluateLivePots(processReturns: true);
        if (room.data.seats.viewerSeatId != -1) _CheckAndShowRejoin("eoh");
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            cards.ShowOtherPlayerCards(data["opcrds"] as JsonObject);
            _ShowHandsOfOthers(data["ophstri"] as JsonObject);
            winners.Start(data, seatUsers);
            TriggerOnUpdateLivePots();
        });
        if (room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId)?.status == PokerRoom.PlayerInfo.Folded) EnableShowCardsButton("fold");
        if (!IsReplay) Util.LazyExec("UpdatePokerSeatItemStatusLabel", SecondsUntilAwayIsSeen, seats.UpdateLabels, this);
    }

    void _ShowHandsOfOthers(JsonObject? hands)
    {
        foreach (var (seatId, hand) in hands?.Numbered() ?? [])
        {
            if (hand is JsonObject record && record.Int("h", -1) is > 0 and var handId) seats.Get(seatId)?.SetStatusLabelDirect(NameOfHand(handId), "lost");
        }
    }

    void _OnTableCards(JsonObject data)
    {
        room!.data.game.UpdateData(data["data"]?["game"] as JsonObject);
        room.data.seats.UpdateData(data["data"]?["seats"] as JsonObject);
        cards.RenderTableCards(atOnce: false);
        seats.RenderAll();
    }

    void _OnSitOutOrIn(JsonObject data, int seatId)
    {
        room!.data.UpdateSeatData(data["data"] as JsonObject, seatId);
        seats.UpdateLabels();
        _UpdateSitOutPanel();
        if (seatId == room.data.seats.viewerSeatId && seatId != -1) HidePokerPlayOptions();
    }

    void _OnJoin(JsonObject data, int seatId)
    {
        if (seatId == -1) return;
        room!.data.seats.AddSeatData(seatId, data["sd"] as JsonObject);
        seats.Render(seatId);
        HideMessage();
        if (JsonFields.ToText(data["uid"]) is { } userId) OnUserJoin?.Invoke(userId);
    }

    void _OnLeave(JsonObject data, int seatId)
    {
        if (seatId == -1) return;
        var (roomData, isViewer) = (room!.data, seatId == room.data.seats.viewerSeatId);
        if (isViewer)
        {
            roomData.game.RemoveViewerCards();
            User.instance.info.roomId = "";
            roomData.ClearKickOutUserIds();
            _CheckAndShowRejoin("l");
            HidePokerPlayOptions();
        }
        roomData.seats.RemoveSeatData(seatId);
        roomData.game.players.RemovePlayerData(seatId);
        roomData.seats.UpdateViewerSeatId();
        if (isViewer)
        {
            _UpdateHandStrength();
            _TriggerWaitingTimeEvent("leave");
            _RenderPokerSeats();
        }
        else
        {
            seats.Render(seatId);
        }
        if (JsonFields.ToText(data["uid"]) is { } userId) OnUserLeave?.Invoke(userId);
        _CheckVisitorIdle();
    }

    /// <summary>A tip, an emoji or a gift: the event carries the new stack of the one who pays.</summary>
    void _OnPayment(string action, JsonObject data, int seatId)
    {
        if (!room!.data.seats.list.TryGetValue(seatId, out var seat)) return;
        seat.cash = data.Long("c", seat.cash);
        seats.Get(seatId)?.SetCash(seat.cash);
        if (action != "tip") return;
        chips.Tip(seatId, data.Long("tipc", 0));
        ShowMessage(LocalizationHandler.GetLocaleWithParams("room/thanks_for_tip", new Dictionary<string, string?> { ["name"] = GetPlayerName(seat.userId, showSelfName: true) }));
    }
}
