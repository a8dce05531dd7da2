using Quillmoor.TableExtras;
using Quillmoor.TableExtras.Talk;

namespace Quillmoor.Table;

// What the server tells of the table. Events come from the socket or from a replay; the table does not know the difference.
partial class PokerRoomCtrl
{
    const int SecondsUntilAwayIsSeen = 16;

    // until the next event everything is placed at once
    bool _isJustLoaded = true;

    // from the end of the viewer's hand until he has seen who wins
    IDisposable? _heldNews;

    /// <summary>From the end of a hand until the next begins.</summary>
    internal bool IsHandOver
    {
        get;
        private set
        {
            field = value;
            _HoldNews();
        }
    }

    /// <summary>Until the winners have their chips and the dealer his cards; then the felt is empty, whatever the room still knows.</summary>
    internal bool IsHandOnFelt
    {
        get;
        private set
        {
            field = value;
            _HoldNews();
        }
    }

    /// <summary>Applies an event of a replay.</summary>
    public void OnReplayRoomUpdate(JsonObject eventData) => _OnRoomUpdateJson(eventData);

    /// <summary>Shows a replayed room from the start, or in the middle of its hand.</summary>
    /// <param name="replayed">The room as it was before the hand.</param>
    /// <param name="before">What has happened since; nobody has to watch it.</param>
    public void OnReplayJoinRoom(PokerRoom replayed, IEnumerable<JsonObject>? before = null)
    {
        room = replayed;
        _roomActions.Clear();
        _controls.ShowEvent(null);
        foreach (var happened in (before ?? []).Select(data => TableEvents.Apply(replayed, data)).OfType<TableEvent>()) Log(happened);

        _isJustLoaded = true;
        winners.Cancel();
        chips.Clear();
        cards.Clear();
        _roundName.Hide();
        HideMessage();
        _JoinPokerRoomCallbackDone(null);
    }

    void _HoldNews()
    {
        if (IsHandOver && IsHandOnFelt && !IsReplay)
        {
            _heldNews ??= this.HoldNews();
            return;
        }
        _heldNews?.Dispose();
        _heldNews = null;
    }

    void _OnRoomUpdateJson(JsonObject data)
    {
        if (IsWindowCloseCalled() || room is null) return;
        room.stats.eventCount = data.Long("evc", room.stats.eventCount);
        SharedState.TakeFromRoom(data);
        if (!data.ContainsKey("a")) return;

        _isJustLoaded = false;
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);
        if (TableEvents.BeginsHand(data)) _FinishHand();
        var happened = TableEvents.Apply(room, data);
        if (!_Show(happened)) return;
        if (happened is HandBegan) EndTableSuggestion();
        if (happened is Joined or Left) StartTableSuggestion();
        if (happened is not null)
        {
            Log(happened);
            OnRoomUpdate?.Invoke(happened);
        }
        if (happened is null or HandBegan or ViewerDealt or Moved or RoundBegan or HandEnded or Joined or Left or SatOut) _autoPlayOptions.UpdateAutoPlayOptions();
        _controls.Refresh();
        if (data.ContainsKey("_ronline")) _controls.UpdateOnlinePlayerCount(hasChanged: happened is Joined or Left);
        _WatchServer(happened);
    }

    /// <returns>False when the event made the table load anew.</returns>
    bool _Show(TableEvent? happened)
    {
        switch (happened)
        {
            case PlayersMissing: _ShowPlayersMissing(); break;
            case HandBegan began: _ShowNewHand(began); break;
            case ViewerDealt dealt: _ShowOwnCards(dealt.Seat); break;
            case StrengthChanged: _UpdateHandStrength(delay: 2); break;
            case TurnBegan turn: return _ShowTurn(turn);
            case Moved moved: _ShowMove(moved); break;
            case RoundBegan round: _ShowRound(round); break;
            case HandEnded ended: _ShowEndOfHand(ended); break;
            case HandCancelled: _ShowHandCancelled(); break;
            case CardsOpened opened: Util.LazyExec("ShowAllCards", 1.1, () => cards.ShowOtherPlayerCards(opened.Cards), this); break;
            case CardsShown shown: _ShowOfferedCards(shown); break;
            case TableRenewed:
                cards.RenderTableCards(atOnce: false);
                seats.RenderAll();
                break;
            case SatOut satOut: _ShowSatOut(satOut); break;
            case Joined joined: _ShowJoined(joined); break;
            case Left left: _ShowLeft(left); break;
            case Paid paid: _ShowPaid(paid); break;
            case ItemSent sent: _ShowSent(sent); break;
            case PlacesTaken taken: _ShowPlaces(taken); break;
            case TermsChanged changed:
                if (changed.NextBlinds is { } blinds && room!.stats.sitngoHandCount > 1) ShowMessage($"{Term("room/blinds_increased")} {blinds.Small:N0} / {blinds.Big:N0}");
                if (_IsPrivate) seats.RenderAll();
                _CheckAndShowRejoin("stats");
                break;
        }
        return true;
    }

    void _ShowPlayersMissing()
    {
        var viewer = room!.data.seats.viewerSeatId;
        if (viewer == -1) return;
        RefreshPokerDealerTableMessage();
        if (!IsReplay && !room.data.game.IsPlaying()) _StartWaitingTime(viewer);
    }

    /// <summary>Brings the last hand to its end while the room still knows it.</summary>
    void _FinishHand()
    {
        chips.FinishCollect();
        winners.Cancel();
    }

    void _ShowNewHand(HandBegan began)
    {
        if (began.WasViewerSeated)
        {
            _TriggerWaitingTimeEvent("newhand");
            HandsPlayed++;
        }
        (IsHandOver, IsHandOnFelt) = (false, true);
        if (room!.stats.sitngoHandCount <= 1) Places = [];
        _CheckAndShowRejoin("nh");
        _ShowHandStrength();
        EnableShowCardsButton(null);
        HideMessage();
        ChatSuggestionPanelCtrl.instance?.Close();
        chips.Clear();
        foreach (var seat in seats.Players) seat.SetCards();
        cards.Deal();
        seats.RenderAll();
        _roundName.SetOptions(new PokerRoundNameOptions(0));
    }

    void _ShowOwnCards(int seatId)
    {
        seats.Get(seatId)?.Refresh();
        cards.Update(seatId);
        _TrackDealtCards();
        _UpdateHandStrength(delay: 1);
    }

    void _ShowMove(Moved moved)
    {
        _EndMove();
        chips.Drop(moved);
        seats.Get(moved.Seat)?.Refresh();
        if (moved.Blind != BlindKind.None) seats.Get(moved.Seat)?.FocusBlindIcon();
        if (moved.Move == MoveKind.Fold) cards.Fold(moved.Seat);
        cards.Update(moved.Seat);
        UpdatePokerPlayOptions();
    }

    bool _ShowTurn(TurnBegan turn)
    {
        if (turn.IsViewer && !IsReplay && room!.data.game.viewerCards.GetCardsCount() == 0)
        {
            ReSyncRoomData("viewer_play_no_cards");
            return false;
        }
        if (turn.IsViewer) _BeginViewerTurn();
        UpdatePokerPlayOptions();
        seats.Get(turn.Seat)?.Refresh();
        if (turn.IsViewer && !IsReplay) SoundController.instance.Play("player_turn_viewer");
        return true;
    }

    void _ShowRound(RoundBegan round)
    {
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            ProcessPotReturns(round.Returns);
            seats.UpdateLabels();
            cards.ShowOtherPlayerCards(round.OpenCards);
        });
        _roundName.SetOptions(new PokerRoundNameOptions(round.Round));
    }

    void _ShowEndOfHand(HandEnded ended)
    {
        IsHandOver = true;
        seats.HideTurns();
        _roundName.Hide();
        HidePokerPlayOptions();
        var data = room!.data;
        if (data.seats.GetViewerSeatInfo() is { cash: > 0 }) _CheckAndShowRejoin("eoh");
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            cards.ShowOtherPlayerCards(ended.OpenCards);
            foreach (var (seatId, hand) in ended.Hands) _ShowHandOf(seatId, hand);
            winners.Start(ended);
            TriggerOnUpdateLivePots();
            if (data.seats.viewerSeatId != -1 && !IsReplay && data.game.livePots.list.Count > 1 && User.instance.settings.AreSidePotsShown) UIController.ShowPokerRoomSidePotsWindow(autoClose: true);
        });
        if (data.game.players.list.GetValueOrDefault(data.seats.viewerSeatId)?.status == PokerRoom.PlayerInfo.Folded) EnableShowCardsButton("fold");
        if (!IsReplay) Util.LazyExec("UpdatePokerSeatItemStatusLabel", SecondsUntilAwayIsSeen, seats.UpdateLabels, this);
    }

    void _ShowHandOf(int seatId, int handId)
    {
        if (handId > 0) seats.Get(seatId)?.SetStatusLabelDirect(NameOfHand(handId), null);
    }

    void _ShowOfferedCards(CardsShown shown)
    {
        if (seats.Get(shown.Seat) is null) return;
        cards.Offer(shown.Seat, shown.Cards);
        _ShowHandOf(shown.Seat, shown.Hand);
    }

    /// <summary>Nobody is to act any more.</summary>
    void _ShowHandCancelled()
    {
        IsHandOver = true;
        seats.HideTurns();
        HidePokerPlayOptions();
        CleanUpHand();
        ShowMessage(Term("room/hand_cancelled"));
    }

    void _ShowSatOut(SatOut satOut)
    {
        seats.UpdateLabels();
        _UpdateSitOutPanel();
        PokerTableLeaveOptionsCtrl.instance?.UpdatePlayerSitOnTableState();
        if (IsReplay || !satOut.IsOut || satOut.Seat == -1 || satOut.Seat != room!.data.seats.viewerSeatId) return;
        HidePokerPlayOptions();
        PokerRoomManager.instance.SitBack(); // the answer to his request may have come before the table knew
    }

    void _ShowJoined(Joined joined)
    {
        if (joined.User != User.instance.userId) seats.Render(joined.Seat); // the viewer's own seat comes with the answer to his join
        HideMessage();
        _Announce(joined.User, "room/you_joined_table", "room/player_joined_table");
        if (joined.User is not null) OnUserJoin?.Invoke(joined.User);
    }

    /// <summary>Before a contest all wait for each other: who comes and goes is news there.</summary>
    void _Announce(string? userId, string ofViewer, string ofOther)
    {
        if (gameMode == PokerLobbyGameTypes.SitNGO && GetPlayerName(userId) is { Length: > 0 } name) ShowMessage(Term(userId == User.instance.userId ? ofViewer : ofOther, ("name", name)));
        _RefreshWaitingSoon();
    }

    void _ShowLeft(Left left)
    {
        gifts.RemoveSingleGift(left.Seat, removeImmediately: true);
        if (!IsReplay) _CountLeave(left);
        if (left.WasViewer)
        {
            _ShowHandStrength();
            _RenderPokerSeats();
        }
        else
        {
            seats.Render(left.Seat);
        }
        if (left.User is not null)
        {
            if (!left.WasViewer) _Announce(left.User, "room/you_left_table", "room/player_left_table");
            OnUserLeave?.Invoke(left.User);
            if (!IsReplay && left.User == User.instance.userId) _TrackLeave(left.MoneyLog);
        }
        CheckVisitorIdle();
    }

    void _CountLeave(Left left)
    {
        if (left.WasViewer)
        {
            User.instance.info.roomId = "";
            ChatOptionsPanelCtrl.instance?.OClickCloseButton();
            _CheckAndShowRejoin("l");
            HidePokerPlayOptions();
        }
        foreach (var user in room!.data.seats.list.Values.Select(seat => seat.GetUser()).OfType<UserBase>()) user.stats.winStreakCount = 0;
    }

    void _ShowPaid(Paid paid)
    {
        if (room!.data.seats.list.TryGetValue(paid.Seat, out var seat)) seats.Get(paid.Seat)?.SetCash(seat.cash);
        if (paid.Tip <= 0) return;
        chips.Tip(paid.Seat, paid.Tip);
        ShowMessage(Term("room/thanks_for_tip", ("name", GetPlayerName(paid.User, showSelfName: true))));
    }
}
