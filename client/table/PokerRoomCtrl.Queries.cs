using Quillmoor.Table.Model;

namespace Quillmoor.Table;

// what the rest of the game may know of the open table
partial class PokerRoomCtrl : IOpenTable
{
    /// <summary>The clock of a replay, which may stand still or run at four times the speed.</summary>
    public Func<double>? ReplayClock { get; set; }

    /// <summary>Holds the end of a replayed hand, at "Replay.WinnerLoopStart" and "Replay.WinnerCardsShown", until it is done.</summary>
    public Func<string, Task>? ReplayHold { get; set; }

    public void UpdatePokerSeatItemStatusLabel() => seats.UpdateLabels();

    /// <summary>Shows anew whom the viewer knows here, after he has changed whether it counts.</summary>
    public void RefreshPlayerRelation()
    {
        foreach (var seat in seats.Players) seat.UpdateRelationIcon();
    }

    /// <summary>The second that the table lives in.</summary>
    public double GetTimeNow() => ReplayClock?.Invoke() ?? User.Now;

    public bool IsPlayerOnTable(string? userId) =>
        !string.IsNullOrEmpty(userId) && seats.Players.Any(seat => seat.GetSeatInfo()?.userId == userId);

    /// <summary>False while the player sits out.</summary>
    public bool IsPlayerSitOnTable(string userId) => room is not null && GetSitOutTime(userId) is 0 or -1;

    public long GetSitOutTime(string userId) => room?.data.seats.GetSitOutTime(userId) ?? -1;

    public bool IsPlayerPlayingOnTable(string userId) =>
        room is not null && room.data.game.players.list.ContainsKey(room.data.seats.GetUserSeatId(userId));

    /// <summary>True while the viewer can still win the running hand.</summary>
    internal bool IsViewerInHand => !IsHandOver && room?.data.ViewerInHand is { status: not PokerRoom.PlayerInfo.Folded };

    /// <summary>He folds if he goes now. Once he has nothing to decide any more, the cards do, and he gets what they win.</summary>
    internal bool WouldViewerFold => IsViewerInHand && room!.data is { game: var game, seats: { viewerSeatId: var seat } seats }
        && seats.GetViewerSeatInfo()?.cash > 0
        && (game.players.CanOthersBet(seat) || game.moves.BetOf(seat) < game.moves.HighestBet);

    /// <summary>It is open only to those whom its host lets in, and they play with buddy chips.</summary>
    internal bool IsPrivate => tableConf?.pokerTableInfo?.isPrivateTable == true;

    /// <summary>Hands here count for the tournament that runs, and the viewer takes part in it.</summary>
    internal bool IsPlayedForPoints => !IsPrivate && gameMode != PokerLobbyGameTypes.Showdown
        && Analytics.GetActiveTournament?.Invoke() is not null && User.instance.settings.earnTournmentPoints;

    /// <summary>What the viewer has here and may bring to another table; those of a contest are only points.</summary>
    internal long ChipsToTakeAlong =>
        gameMode == PokerLobbyGameTypes.TexasHoldem && !IsPrivate ? room?.data.seats.GetViewerSeatInfo()?.cash ?? 0 : 0;

    public bool IsPlayerPlayedOnLastHand(string userId) => GetPlayerSeatIdOnLastHand(userId) != -1;

    public int GetPlayerSeatIdOnLastHand(string userId) => room?.data.handPlayers.GetUserSeatId(userId) ?? -1;

    public string GetPlayerName(string? userId, bool showSelfName = false) =>
        showSelfName ? UserStore.instance.GetUser(userId)?.info.name ?? "" : Util.GetPlayerName(userId);

    string? IOpenTable.RoomId => room?.roomId;

    string? IOpenTable.ReplayId => room?.info.replayId;

    Items.ItemConf? IOpenTable.Table => tableConf;

    string? IOpenTable.InviteCode => room?.info.inviteCode;

    bool IOpenTable.IsLoaded => live is not null && room is not null && tableConf is not null;

    bool IOpenTable.IsSeated => live is not null && room?.data.seats.viewerSeatId >= 0;

    bool IOpenTable.IsSyncing => _reSyncingActive;

    Dictionary<string, string?>? IOpenTable.LastMove => LastMoveRequestParams;

    /// <summary>One player has all the chips of the contest: its places are taken, and nobody can give up his any more.</summary>
    bool _IsContestWon => IsHandOver && live?.HasShowdownOtherTables != true
        && room!.data.seats.list.Values.Count(seat => seat.cash > 0) < 2;

    IEnumerable<string> IOpenTable.LeaveWarnings =>
        room?.info.IsSitNGoActive() == true ? _IsContestWon ? [] : [Term("room/leave_confirm_tourn")]
        : gameMode == PokerLobbyGameTypes.Showdown
            ? live?.HasShowdownBegun != true || _IsContestWon ? [] : [Term("show_down/leave_confirm_showdown")]
        : !IsViewerInHand ? []
        : WouldViewerFold ? [Term("room/leave_folds", ("chips", $"{room!.data.seats.GetViewerSeatInfo()!.cash:N0}"))]
        : [Term("room/leave_plays_on")];

    void IOpenTable.LeaveToLobby() => UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
}
