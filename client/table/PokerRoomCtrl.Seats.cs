using Quillmoor.Lobby;

namespace Quillmoor.Table;

// Sitting down, losing the seat, inviting others.
partial class PokerRoomCtrl
{
    const double SitHereLockSeconds = 5, SecondsForNews = 5;

    double _sitHereLockedUntil = -1;

    /// <summary>Offers the viewer a seat, or takes the offer away.</summary>
    public void ShowPokerRejoinWindow(bool isShown, string source)
    {
        var open = PokerRejoinWindowCtrl.instance;
        if (!isShown)
        {
            open?.Close();
            return;
        }
        if (IsReplay || gameMode == PokerLobbyGameTypes.Showdown || PokerLeaveRoomWindowCtrl.instance is not null || PokerGameResultWindowCtrl.instance is not null || IsWindowCloseCalled()) return;
        HidePokerPlayOptions();
        _autoPlayOptions.UpdateAutoPlayOptions();
        if (open is not null && !open.IsWindowCloseCalled())
            open.Refresh();
        else
            SceneTopOverlayManager.instance?.ShowWindow(R.data.poker.PokerRejoinWindow, new PokerRejoinWindowOptions
            {
                tableId = tableConf?.itemId ?? 0, roomId = room?.roomId, src = source, hasMask = false, noQueue = true, soundEffect = false,
            });
    }

    public void UpdatePokerSeatItemStatusLabel() => seats.UpdateLabels();

    /// <summary>Shows anew whom the viewer knows here, after he has changed whether it counts.</summary>
    public void RefreshPlayerRelation()
    {
        foreach (var seat in seats.Players) seat.UpdateRelationIcon();
    }

    /// <summary>Nobody is left at a showdown table that the viewer watches: back to the choice of tables.</summary>
    public void CheckVisitorIdle()
    {
        if (IsReplay || gameMode != PokerLobbyGameTypes.Showdown || room!.data.GetTotalPlayersCount() > 0) return;
        Util.LazyExec("BackToShowdownWindow", 2, () => UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false), this);
    }

    bool _IsPrivate => tableConf?.pokerTableInfo?.isPrivateTable == true;

    /// <summary>Whether free seats are offered; at a private table only to invite somebody.</summary>
    internal bool CanTakeSeats => room is not null && !IsReplay && gameMode != PokerLobbyGameTypes.Showdown && !room.info.IsSitNGoActive()
        && (!_IsPrivate || room.data.seats.viewerSeatId >= 0 && room.info.inviteCode != "" && (room.settings.isAllCanInvite || room.info.hostUserId == User.instance.userId));

    /// <summary>Lets the chips that the viewer has just bought come to his seat.</summary>
    internal void ShowBoughtChips(long bought)
    {
        if (bought <= 0 || seats.Viewer?.GetSeatInfo() is not { } seat) return;
        chips.Return(seats.Viewer.dataIndex, bought);
        seats.Viewer.SetCash(seat.cash);
    }

    internal void OnClickFreeSeat(int seatId)
    {
        if (IsReplay || room is null) return;
        if (room.data.seats.viewerSeatId == -1)
            _SitHere(seatId);
        else
            _InviteFriend();
    }

    /// <summary>Quick taps ask for one seat only.</summary>
    void _SitHere(int seatId)
    {
        var now = GameClock.Main.Real.Now.TotalSeconds;
        if (now < _sitHereLockedUntil) return;
        _sitHereLockedUntil = now + SitHereLockSeconds;
        Run(async () =>
        {
            ShowPokerRejoinWindow(true, "rejoin");
            await Wait(0.1);
            PokerRejoinWindowCtrl.instance?.ShowBuyInWindow(seatId);
            _sitHereLockedUntil = -1;
        });
    }

    /// <summary>Offers a seat when the viewer has none, or is about to lose his.</summary>
    void _CheckAndShowRejoin(string action)
    {
        if (room is null || IsReplay) return;
        if (action == "stats") PokerRejoinWindowCtrl.instance?.ShowRejoinPanel();
        if (gameMode == PokerLobbyGameTypes.SitNGO && room.info.IsSitNGoActive())
        {
            ShowPokerRejoinWindow(false, "");
            return;
        }
        var hasNoSeat = room.data.seats.viewerSeatId == -1;
        var isNeeded = action switch
        {
            "eoh" => room.data.IsUserWaitingForKickOut(User.instance.userId),
            "nh" => hasNoSeat,
            "l" => true,
            "stats" => hasNoSeat && gameMode == PokerLobbyGameTypes.SitNGO,
            _ => false,
        };
        if (isNeeded) ShowPokerRejoinWindow(true, "rejoin");
    }

    /// <summary>The dealer says why the viewer waits.</summary>
    public void RefreshPokerDealerTableMessage()
    {
        if (IsReplay || room is not { data: var data } || PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true) return;
        var seats = tableConf?.pokerTableInfo?.maxPlayerCount ?? 0;
        var message = WaitingMessage.Of(gameMode, data.seats.viewerSeatId >= 0, data.IsViewerPlaying() && IsHandOnFelt, room.info.IsSitNGoActive(), data.GetTotalPlayersCount(), seats);
        if (message is not null) ShowMessage(Term(message.Text, ("playerCount", $"{message.Missing}")), message.Stays);
    }

    /// <summary>Before a contest, who has just come or gone is told first, then how many are missing.</summary>
    void _RefreshWaitingSoon() => Util.LazyExec("WaitingForPlayers", SecondsForNews, () =>
    {
        if (gameMode == PokerLobbyGameTypes.SitNGO && room?.info.IsSitNGoActive() == false) RefreshPokerDealerTableMessage();
    }, this);

    /// <summary>Who has lost all his chips is asked for new ones when he has seen the winner, not before.</summary>
    internal void OfferNewChips()
    {
        if (room?.data.seats.GetViewerSeatInfo() is { cash: 0 }) _CheckAndShowRejoin("eoh");
    }

    void _InviteFriend()
    {
        if (_IsPrivate || User.instance.stats.mobCount > 0)
        {
            OnInviteWanted.Tell();
            return;
        }
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/InviteUser";
        Util.CopyToSystemClipboard(link);
        UIController.Flier(Term("flier/invite_link_copied_parms", ("0", link)));
    }
}
