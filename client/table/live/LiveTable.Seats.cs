using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;
using Quillmoor.Table.Panels;
using Quillmoor.Table.Seats;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table.Live;

// Sitting down, losing the seat, inviting others.
partial class LiveTable
{
    /// <summary>What the viewer needs to play on: a seat, new chips, or his word that he stays.</summary>
    bool _IsOfferNeeded
    {
        get
        {
            if (_Room is not { data: var data } room) return false;
            if (table.gameMode == PokerLobbyGameTypes.Showdown || room.info.IsSitNGoActive()) return false;
            if (data.seats.GetViewerSeatInfo() is not { } seat) return true;
            return data.IsUserWaitingForKickOut(User.instance.userId) && (seat.cash > 0 || !AreWinnersUnseen && !_IsBuyingByItself);
        }
    }

    /// <summary>The server brings a player new chips by itself, if he wants that and has enough for the table.</summary>
    bool _IsBuyingByItself => !table.IsPrivate
        && User.instance is { settings.autoReBuyChips: true, stats.cash: var cash }
        && cash >= _Terms?.minBuyIn;

    /// <summary>Asked after whatever may change it: offers the viewer what he needs to play on, or takes the offer away.</summary>
    /// <param name="source">What made the offer open.</param>
    public void OfferWhatIsMissing(string source = "rejoin")
    {
        if (_IsOfferNeeded) _ShowOffer(source);
        else if (PokerRejoinWindowCtrl.instance is { IsTakingSeat: false } open) open.Close();
    }

    void _ShowOffer(string source)
    {
        var isAnotherOpen = PokerLeaveRoomWindowCtrl.instance is not null || PokerGameResultWindowCtrl.instance is not null;
        if (isAnotherOpen || table.IsWindowCloseCalled()) return;
        table.HidePokerPlayOptions();
        table.UpdateAutoPlayOptions();
        SidePotsWidgetCtrl.MakeRoom();
        ChatSuggestionPanelCtrl.instance?.Close(); // it would look out from under the offer
        if (PokerRejoinWindowCtrl.instance is { } open && !open.IsWindowCloseCalled())
        {
            open.ShowRejoinPanel();
            return;
        }
        SceneTopOverlayManager.instance.ShowWindow(R.data.poker.PokerRejoinWindow, new PokerRejoinWindowOptions
        {
            tableId = table.tableConf?.itemId ?? 0, roomId = _Room?.roomId, src = source,
            hasMask = false, noQueue = true, soundEffect = false, siblingIndex = 0,
        });
    }

    /// <summary>Nobody is left at a showdown table that the viewer watches: back to the choice of tables.</summary>
    void _CheckVisitorIdle()
    {
        if (table.gameMode != PokerLobbyGameTypes.Showdown || _Room!.data.GetTotalPlayersCount() > 0) return;
        Util.LazyExec("BackToShowdownWindow", 2,
            () => UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false), table);
    }

    /// <summary>Whether a free seat is open to the viewer, also if he sits already. In a contest everybody keeps his.</summary>
    internal bool CanTakeSeats => _Room is { } room
        && table.gameMode != PokerLobbyGameTypes.Showdown
        && !room.info.IsSitNGoActive()
        && !table.IsPrivate;

    /// <summary>Whether he who sits there may ask others to come.</summary>
    internal bool CanInvite => _Room is { data.seats.viewerSeatId: >= 0 } room
        && !room.info.IsSitNGoActive()
        && (table.gameMode != PokerLobbyGameTypes.Showdown || _CanInviteToShowdown)
        && (!table.IsPrivate || _CanInviteToPrivate(room));

    /// <summary>The host decides who invites.</summary>
    static bool _CanInviteToPrivate(PokerRoom room) => room.info.inviteCode != ""
        && (room.settings.isAllCanInvite || room.info.hostUserId == User.instance.userId);

    /// <summary>Lets the chips that the viewer has just bought come to his seat.</summary>
    internal void ShowBoughtChips(long bought)
    {
        if (bought <= 0 || table.seats.Viewer is not { } viewer || viewer.GetSeatInfo() is not { } seat) return;
        table.chips.Return(viewer.dataIndex, bought);
        viewer.SetCash(seat.cash);
    }

    /// <summary>Seats the viewer there. Until the next hand, who was dealt into this one gives up his seat, and buys in anew.</summary>
    internal void TakeSeat(int seatId)
    {
        if (_Room is not { data: var data }) return;
        if (data.seats.viewerSeatId == -1) table.Run(() => _BuyIn(seatId));
        else if (data.IsViewerPlaying()) table.Run(() => _AskToStandUp(seatId));
        else _MoveTo(seatId);
    }

    async Task _BuyIn(int seatId)
    {
        while (_Room!.data.seats.viewerSeatId >= 0) await table.Wait(0.1); // he has just stood up
        OfferWhatIsMissing();
        await table.Wait(0.1);
        PokerRejoinWindowCtrl.instance?.ShowBuyInWindow(seatId);
    }

    async Task _AskToStandUp(int seatId)
    {
        var isSure = await UIController.ConfirmLeave(Term("confirm/move_to_another_seat"), Term("room/sit_here"), life: table.Life);
        if (isSure) PokerRoomManager.instance.Leave(reply =>
        {
            if (reply.IsDone && !_IsGone) table.Run(() => _BuyIn(seatId));
        }, "user_stand_up");
    }

    /// <summary>Who still waits for a hand takes his chips along.</summary>
    void _MoveTo(int seatId)
    {
        HoldEvents();
        PokerRoomManager.instance.Join(new PokerRoomOptions
        {
            roomId = _Room!.roomId, tableId = table.tableConf?.itemId ?? -1, src = "rejoin",
            preferredSelected = true, preferredSeatId = seatId,
        }, (joined, reply) =>
        {
            ReleaseEvents(isLoaded: joined is not null);
            if (joined is not null && !_IsGone) table.CallJoinPokerRoomCallbackAfterRejoin(reply);
        });
    }

    /// <summary>The dealer says why the viewer waits.</summary>
    void _RefreshPokerDealerTableMessage()
    {
        if (PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true) return;
        _waiting = _FindWaitingMessage();
        if (_waiting is not { } message) return;
        table.ShowMessage(Term(message.Text, ("playerCount", $"{message.Missing}"), ("0", $"{message.Missing}")), message.Stays);
    }

    WaitingMessage? _FindWaitingMessage()
    {
        if (_Room is not { data: var data } room) return null;
        var (isSeated, taken, isContestOn) = (data.seats.viewerSeatId >= 0, data.GetTotalPlayersCount(), room.info.IsSitNGoActive());
        if (table.gameMode != PokerLobbyGameTypes.Showdown)
            return WaitingMessage.Of(table.gameMode, isSeated, data.IsViewerPlaying(), isContestOn, taken, _Terms?.maxPlayerCount ?? 0);
        if (_Showdown?.ShowdownInfo is not { } info) return null;
        var missing = (int)info.minimumPlayerLimit - info.playerPaticipatedCount;
        return WaitingMessage.OfShowdown(info, isSeated, taken, data.game.players.list.Count, missing);
    }

    /// <summary>
    /// Who has lost all his chips is asked for new ones when he has seen the winner, not before; and the words that he may say
    /// would tell him, too.
    /// </summary>
    internal void TellWinnersSeen(HandEnded ended)
    {
        HoldNews(false);
        var user = User.instance.userId;
        var playsOn = ended.Users.Values.Contains(user) && _Room?.data.IsUserWaitingForKickOut(user) == false;
        if (playsOn) UIController.ShowChatSuggestion(ended.HasWon(user) ? "EOH_WIN" : "EOH");
        OfferWhatIsMissing();
    }

    internal void InviteFriend()
    {
        if (table.IsPrivate || User.instance.stats.mobCount > 0 && table.gameMode != PokerLobbyGameTypes.Showdown)
        {
            PokerRoomCtrl.OnInviteWanted.Tell();
            return;
        }
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/InviteUser";
        var way = ShareMessage.Read(LocalizationHandler.GetLanguage("SHARE_LINK_MSG"), link, ("{0}", link)).Send();
        Analytics.TrackViralityEvent("RoomInviteUser", way);
    }

    void _SitOut(SatOut satOut)
    {
        PokerTableLeaveOptionsCtrl.instance?.UpdatePlayerSitOnTableState();
        if (!satOut.IsOut || satOut.Seat == -1 || satOut.Seat != _Room!.data.seats.viewerSeatId) return;
        table.HidePokerPlayOptions();
        PokerRoomManager.instance.SitBack(); // the answer to his request may have come before the table knew
    }

    void _Welcome(Joined joined)
    {
        table.Run(() => _Announce(joined.User, "room/you_joined_table", "room/player_joined_table"));
        if (joined.User is not null) PokerRoomCtrl.OnUserJoin.Tell(joined.User);
        _StartTableSuggestion();
    }

    /// <summary>Somebody's place is free again. What he leaves behind is settled before the seats are drawn anew.</summary>
    internal void SettleLeave(Left left)
    {
        if (!left.WasViewer) return;
        User.instance.info.roomId = "";
        ChatOptionsPanelCtrl.instance?.OnSeatLost();
        OfferWhatIsMissing();
        table.HidePokerPlayOptions();
    }

    void _SayGoodbye(Left left)
    {
        if (left.User is not null)
        {
            if (!left.WasViewer && !left.HasPlace) table.Run(() => _Announce(left.User, "room/you_left_seat", "room/player_left_seat"));
            PokerRoomCtrl.OnUserLeave.Tell(left.User);
            if (left.User == User.instance.userId) _TrackLeave(left.MoneyLog);
        }
        _CheckVisitorIdle();
        _StartTableSuggestion();
    }

    /// <summary>Before a contest all wait for each other: who has come or gone is told first, then how many are missing.</summary>
    async Task _Announce(string? userId, string ofViewer, string ofOther)
    {
        if (table.gameMode != PokerLobbyGameTypes.SitNGO) return;
        if (table.GetPlayerName(userId) is { Length: > 0 } name)
        {
            var words = Term(userId == User.instance.userId ? ofViewer : ofOther, ("name", name));
            if (await table.ShowMessage(words) != MessageEnd.Read) return;
        }
        if (_Room?.info.IsSitNGoActive() == false) _RefreshPokerDealerTableMessage();
    }
}
