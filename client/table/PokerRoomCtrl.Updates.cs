using Quillmoor.TableExtras;

namespace Quillmoor.Table;

// What the server tells of the table. Events come from the socket or from a replay; the table does not know the difference.
partial class PokerRoomCtrl
{
    const int SecondsUntilAwayIsSeen = 16;

    string _lastRoomAction = "sync";

    /// <summary>From the end of a hand until the next begins.</summary>
    internal bool IsHandOver { get; private set; }

    /// <summary>Until the winners have their chips and the dealer his cards; then the felt is empty, whatever the room still knows.</summary>
    internal bool IsHandOnFelt { get; private set; }

    /// <summary>Applies an event of a replay.</summary>
    public void OnReplayRoomUpdate(JsonObject eventData) => _OnRoomUpdateJson(eventData);

    public void OnReplayJoinRoom(PokerRoom replayed)
    {
        room = replayed;
        cards.Clear();
        _JoinPokerRoomCallbackDone(null);
    }

    /// <summary>Tells which betting round begins.</summary>
    public void ShowPokerRoundName() => _roundName.SetOptions(new PokerRoundNameOptions(room!.data.game.rounds.list.Count));

    void _OnRoomUpdateJson(JsonObject data)
    {
        if (IsWindowCloseCalled() || room is null) return;
        room.stats.eventCount = data.Long("evc", room.stats.eventCount);
        SharedState.TakeFromRoom(data);
        if (JsonFields.ToText(data["a"]) is not { } action) return;

        _lastRoomAction = action;
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);
        if (!_Apply(action, data, _SeatOf(data))) return;
        OnRoomUpdate?.Invoke(data);
        _UpdateAutoPlayOptions(action);
        _UpdateTipButton();
        if (data.ContainsKey("_ronline")) _UpdateOnlinePlayerCount(action);
        _OnRoomUpdateAction(action);
    }

    static int _SeatOf(JsonObject data) => JsonFields.ToLong(data["sid"]) is { } seatId ? (int)seatId : -1;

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
            case "sitout" or "sitin": _OnSitOutOrIn(action, data, seatId); break;
            case "j": _OnJoin(data, seatId); break;
            case "l": _OnLeave(data, seatId); break;
            case "tip" or "tp" or "tpg": _OnPayment(action, data, seatId); break;
            case "hclbl": _OnHandCancelled(); break;
            case "stats": _ShowBlinds(); _CheckAndShowRejoin(action); break;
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
        (IsHandOver, IsHandOnFelt) = (false, true);
        room.data.ClearKickOutUserIds();
        _CheckAndShowRejoin("nh");
        room.data.game.RemoveViewerCards();
        room.data.UpdateData(data["data"] as JsonObject);
        room.data.seats.UpdateViewerSeatId();
        room.data.game.rounds.ClearRounds();
        room.data.game.ReEvaluateLivePots(processReturns: false);
        _ShowHandStrength();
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
        _EndMove();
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
        if (isViewer && !IsReplay && room.data.game.viewerCards.GetCardsCount() == 0)
        {
            ReSyncRoomData("viewer_play_no_cards");
            return false;
        }
        if (seatId == -1) return true;
        room.data.game.players.AddPlayerData(seatId, data["pd"] as JsonObject);
        if (isViewer) _BeginViewerTurn();
        UpdatePokerPlayOptions();
        seats.Get(seatId)?.Refresh();
        if (isViewer && !IsReplay) SoundController.instance.Play("player_turn_viewer");
        return true;
    }

    void _OnNewRound(JsonObject data)
    {
        var game = room!.data.game;
        game.UpdateData(data["data"]?["game"] as JsonObject);
        foreach (var entry in (data["rtns"] as JsonArray ?? []).OfType<JsonObject>())
        {
            if (room.data.seats.list.TryGetValue(entry.Int("sid", -1), out var seat)) seat.cash = entry.Long("car", seat.cash);
        }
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
        IsHandOver = true;
        seats.HideTurns();
        _roundName.Hide();
        HidePokerPlayOptions();
        var seatUsers = room!.data.seats.list.Where(seat => seat.Value.userId is not null).ToDictionary(seat => seat.Key, seat => seat.Value.userId!);

        // the history keeps the event, and with it who sat where
        data["GameState"] = new JsonObject { ["seatUserMap"] = new JsonObject(seatUsers.Select(seat => KeyValuePair.Create($"{seat.Key}", (JsonNode?)seat.Value))) };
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
            if (hand is JsonObject record && record.Int("h", -1) is > 0 and var handId) seats.Get(seatId)?.SetStatusLabelDirect(NameOfHand(handId), null);
        }
    }

    void _OnTableCards(JsonObject data)
    {
        room!.data.game.UpdateData(data["data"]?["game"] as JsonObject);
        room.data.seats.UpdateData(data["data"]?["seats"] as JsonObject);
        cards.RenderTableCards(atOnce: false);
        seats.RenderAll();
    }

    void _OnSitOutOrIn(string action, JsonObject data, int seatId)
    {
        room!.data.UpdateSeatData(data["data"] as JsonObject, seatId);
        seats.UpdateLabels();
        _UpdateSitOutPanel();
        PokerTableLeaveOptionsCtrl.instance?.UpdatePlayerSitOnTableState();
        if (IsReplay || action != "sitout" || seatId == -1 || seatId != room.data.seats.viewerSeatId) return;
        HidePokerPlayOptions();
        PokerRoomManager.instance.SitBack(); // the answer to his request may have come before the table knew
    }

    /// <summary>Everybody has his chips back, and nobody is to act any more.</summary>
    void _OnHandCancelled()
    {
        IsHandOver = true;
        seats.HideTurns();
        HidePokerPlayOptions();
        CleanUpHand();
        ShowMessage(LocalizationHandler.GetLocaleByKey("room/hand_cancelled"));
    }

    void _OnJoin(JsonObject data, int seatId)
    {
        if (seatId == -1) return;
        room!.data.seats.AddSeatData(seatId, data["sd"] as JsonObject);
        var userId = JsonFields.ToText(data["uid"]);
        if (userId != User.instance.userId) seats.Render(seatId); // the viewer's own seat comes with the answer to his join
        HideMessage();
        _Announce(userId, "room/joined_table");
        if (userId is not null) OnUserJoin?.Invoke(userId);
    }

    /// <summary>Before a contest all wait for each other: who comes and goes is news there.</summary>
    void _Announce(string? userId, string news)
    {
        if (gameMode == PokerLobbyGameTypes.SitNGO && GetPlayerName(userId) is { Length: > 0 } name) ShowMessage($"{name} {LocalizationHandler.GetLocaleByKey(news)}");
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
        foreach (var user in roomData.seats.list.Values.Select(seat => seat.GetUser()).OfType<UserBase>()) user.stats.winStreakCount = 0;
        if (isViewer)
        {
            _ShowHandStrength();
            _RenderPokerSeats();
        }
        else
        {
            seats.Render(seatId);
        }
        if (JsonFields.ToText(data["uid"]) is { } userId)
        {
            if (!isViewer) _Announce(userId, "room/left_table");
            OnUserLeave?.Invoke(userId);
            if (!IsReplay && userId == User.instance.userId) _TrackLeave(data["_lsns"] as JsonArray);
        }
        CheckVisitorIdle();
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
