/*
 * Sends the viewer's moves and requests to the server, answers who sits or plays at the table, and
 * shows what the end of a hand brings. A move is remembered when it is sent, goes out by socket or
 * signed request, and is watched until the table answers; _EndMove then forgets it. Questions
 * about a user go through the room's seat data, so while room is null they yield false or -1. The
 * end of a hand works on the shared cards, chips, seats and winners: ShowHandName first, then
 * HideHandName, then CleanUpHand, which empties the felt.
 */
using System.Globalization;
using Quillmoor.Economy;
using Quillmoor.Lobby;

namespace Quillmoor.Table;

// The viewer's moves, and what is asked about those at the table.
partial class PokerRoomCtrl
{
    /// <summary>
    /// Both are upper limits, and at least one particle flies too. With a big blind of 200, winning
    /// 900 gives 4 chips, 50 gives 1 and 50,000 gives 10.
    /// </summary>
    const int MostRewardChips = 10, MostRewardStars = 6;

    [Part] readonly ParticleEffect _viewerRewardChips = null!;
    [Part] readonly ParticleEffect _viewerRewardXp = null!;

    /// <summary>
    /// Seconds that a sent move may stay without effect before _WatchMove looks at the turn again.
    /// </summary>
    const double SecondsToAnswer = 3;

    /// <summary>
    /// -1 means that no sent move is waiting for its answer; _EndMove measures a round trip only
    /// from 0 upwards.
    /// </summary>
    double _lastMoveTime = -1;
    /// <summary>
    /// -1 means that no wait is being measured. _StartWaitingTime sets it, and the first report
    /// clears it.
    /// </summary>
    double _playerJoinedTime = -1;
    int _playerJoinedPosition = -1;
    /// <summary>
    /// Null while showing cards is not on offer; a click on the button then does nothing.
    /// </summary>
    string? _showCardsReason;

    /// <summary>The last move sent, until the table has answered.</summary>
    public Dictionary<string, string?>? LastMoveRequestParams { get; private set; }

    /// <summary>Hands begun while the viewer was seated.</summary>
    public int HandsPlayed { get; private set; }

    /// <summary>The clock of a replay, which may stand still or run at four times the speed.</summary>
    public Func<double>? ReplayClock { get; set; }

    /// <summary>The second that the table lives in.</summary>
    public double GetTimeNow() => ReplayClock?.Invoke() ?? User.Now;

    /// <summary>Sends a move by the socket, or as a request while that is down. Its result comes as events of the room.</summary>
    public void SendPlayerMove(Dictionary<string, string?> move)
    {
        var socket = SocketController.instance;
        // The latencies are written into the caller's own dictionary, which is also kept as
        // LastMoveRequestParams. Zero or less is left out, as nothing was measured.
        if (SocketController.LatencyMs > 0) move["_lat"] = _Text(SocketController.LatencyMs);
        if (SocketController.AverageLatency > 0) move["_lata"] = _Text(SocketController.AverageLatency);
        seats.Viewer?.HideProgresRim();
        HideMessage(); // the dealer's question is answered
        // Restarts the watch over the server with its shortest delay, because an answer is
        // expected at once.
        _OnRoomUpdateAction("spm");
        _lastMoveTime = User.Now;
        LastMoveRequestParams = move;
        // A missing socket counts as a closed one. The request has no callback, since the result
        // arrives as room events on either way.
        if (socket?.IsConnected() == true)
            socket.PythonEmit("rooms/player_move", move);
        else
            IO.Api("rooms/player_move", move, null, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });
        // Comes last and notes which turn the move belongs to, so it must run while the room still
        // holds that turn.
        _WatchMove();
    }

    public void OnClickTipDealerButton()
    {
        if (room is null) return;
        // A stack of exactly one big blind is refused too. When the big blind is unknown the
        // comparison is false, and the server decides.
        if (room.data.seats.GetViewerSeatInfo() is { } seat && seat.cash <= tableConf?.pokerTableInfo?.bigBlind)
        {
            // Only a viewer who is in the running hand is told why; for others the click ends
            // silently. Whoever has to act now reads the text for "trej" instead of the one about
            // too few chips.
            if (room.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is { } player)
                UIController.Flier(LocalizationHandler.GetLocaleByKey(player.status == PokerRoom.PlayerInfo.ToAct ? "common/trej" : "common/not_enough_chips_to_tip"));
            return;
        }
        _SendSigned("rooms/tip_dealer", reply =>
        {
            // A reply without an error needs nothing here. The two known refusals are shown to the
            // player, anything else only goes to the log.
            if (Util.GetStr(reply.json, ["error"]) is not { } error) return;
            if (error is "nesc" or "trej")
                UIController.Flier(LocalizationHandler.GetLocaleByKey($"common/{error}"));
            else
                Util.LogError($"{LocalizationHandler.GetLocaleByKey("common/tip_dealer_error")} {error}");
        });
    }

    /// <summary>
    /// Asks the seats as they are drawn, not the room's data, so it also works while room is null.
    /// </summary>
    public bool IsPlayerOnTable(string? userId) => !string.IsNullOrEmpty(userId) && seats.Players.Any(seat => seat.GetSeatInfo()?.userId == userId);

    /// <summary>False while the player sits out.</summary>
    public bool IsPlayerSitOnTable(string userId) => room is not null && GetSitOutTime(userId) is 0 or -1;

    /// <summary>
    /// -1 stands for no room; IsPlayerSitOnTable counts 0 and -1 alike as not sitting out, but
    /// checks for the room itself.
    /// </summary>
    public long GetSitOutTime(string userId) => room?.data.seats.GetSitOutTime(userId) ?? -1;

    /// <summary>
    /// The players of a hand are keyed by seat, so the user's seat is looked up first.
    /// </summary>
    public bool IsPlayerPlayingOnTable(string userId) => room is not null && room.data.game.players.list.ContainsKey(room.data.seats.GetUserSeatId(userId));

    public bool IsPlayerPlayedOnLastHand(string userId) => GetPlayerSeatIdOnLastHand(userId) != -1;

    public int GetPlayerSeatIdOnLastHand(string userId) => room?.data.handPlayers.GetUserSeatId(userId) ?? -1;

    /// <summary>
    /// Gives an empty text for a missing id and for a user whom the store doesn't know, so callers
    /// need no null check. The player himself is called "you" unless showSelfName is set.
    /// </summary>
    public string GetPlayerName(string? userId, bool showSelfName = false) =>
        string.IsNullOrEmpty(userId) ? ""
        : userId == User.instance.userId && !showSelfName ? LocalizationHandler.GetLocaleByKey("common/you")
        : UserStore.instance?.GetUser(userId)?.info.name ?? "";

    public void UpdatePokerSeatItemStatusLabel() => seats.UpdateLabels();

    /// <summary>Gifts come with the table's companions.</summary>
    public void RemoveAllGiftsOnSelfJoin() { }

    /// <summary>Chips that nobody has called go back.</summary>
    internal void ProcessPotReturns(JsonArray returns)
    {
        // Entries that are not objects are skipped.
        foreach (var entry in returns.OfType<JsonObject>())
        {
            var seatId = entry.Int("sid", -1);
            chips.Return(seatId, entry.Long("c", 0));
            // The stack is only changed when the entry brings a readable new one; otherwise the
            // seat keeps the amount it shows.
            if (seats.Get(seatId) is { } seat && JsonFields.ToLong(entry["car"]) is { } cash) seat.SetCash(cash);
        }
        // Drawn once, after all returns have been taken off.
        chips.RenderTablePot();
    }

    internal void EnableShowCardsButton(string? reason)
    {
        // Only an offer is held back in a replay or without a seat. Null always gets through, so
        // the button can be hidden in any state.
        if (reason is not null && (IsReplay || seats.Viewer is null)) return;
        _showCardsReason = reason;
        _showCardsButton.Content = LocalizationHandler.GetLocaleByKey("room/show_cards");
        _showCardsButton.IsVisible = reason is not null;
    }

    /// <summary>Chips leap from the viewer's face: one for each big blind that he has won.</summary>
    internal void RewardChips(long chips) =>
        Util.PlayParticleEffect(_viewerRewardChips, (int)Math.Clamp(chips / Math.Max(1, tableConf?.pokerTableInfo?.bigBlind ?? 1), 1, MostRewardChips));

    internal void RewardXp(long xp)
    {
        // The particles are capped, the message names the full sum: 250 points give 6 stars and
        // "+250" in the text.
        Util.PlayParticleEffect(_viewerRewardXp, (int)Math.Clamp(xp, 1, MostRewardStars));
        ShowMessage($"+{xp:N0} {LocalizationHandler.GetLocaleByKey("room/xp_gained")}");
    }

    internal void ShowHandName(PokerHandNameOptions options)
    {
        _pots.Opacity = 0;
        cards.SetStripes([], 0); // now the winner's cards count
        // Whoever is not among the winners counts as a loser, so the winners must be known before
        // this is called.
        foreach (var seat in seats.Players.Where(seat => winners.GetWinners().All(winner => winner.seatId != seat.dataIndex))) seat.ShowLost();
        _handName.SetOptions(options);
    }

    /// <summary>
    /// Undoes ShowHandName for the pots and the name; the marks of the losers stay until their
    /// seats are refreshed.
    /// </summary>
    internal void HideHandName()
    {
        _pots.Opacity = 1;
        _handName.Hide();
    }

    internal string NameOfHand(int handId) => Items.instance.GetItem(handId) is { } hand ? LocalizationHandler.GetLocaleDynaConf(hand, "n", null) : "";

    /// <summary>"Two pair, Jacks and Nines"; null when no hand was shown.</summary>
    internal string? DescribeHand(PokerRoom.WinnerData winner, JsonObject handEnd)
    {
        if (winner.handId <= 0 || winner.cards is not { Count: > 0 } cards) return null;
        // The values are cloned because a JSON node can have only one parent; putting them into a
        // second array as they are would throw.
        JsonArray shownHands = [.. (handEnd["ophstri"] as JsonObject ?? []).Select(hand => hand.Value?.DeepClone())];
        return _Describe(winner.handId, Util.GetPokerHandSummary(winner.handId, 0, shownHands, cards, handEnd["data"]?["game"]?["tblcrds"] as JsonArray ?? []));
    }

    internal void CleanUpHand()
    {
        // Set first, so that a delayed _ShowHandStrength that runs after this finds no hand and
        // keeps the line hidden.
        IsHandOnFelt = false;
        cards.CollectAllCardsToDealer();
        chips.Clear();
        // Seats whose cards were offered for all to see are passed over, so what they show
        // outlasts the clean-up.
        foreach (var seat in seats.Players.Where(seat => !cards.IsOffered(seat.dataIndex))) seat.Refresh();
        Run(() => Fade(_handStrength, 0, 0.2));
        room?.data.game.ClearEvalBets();
    }

    /// <summary>The moment to offer help to a player who has lost his chips.</summary>
    internal void AfterHand(bool hasViewerWon)
    {
        if (IsReplay || seats.Viewer?.GetSeatInfo() is not { } seat) return;
        var stats = User.instance.stats;
        // Exactly one hand not won so far, such as 5 played and 4 won. This is asked first, so
        // such a player doesn't get the offer for empty pockets as well.
        if (stats.handsPlayed - stats.handsWon == 1) Offers.CheckForLoseFirstHand();
        else if (!hasViewerWon && seat.cash == 0 && stats.cash < 100) Offers.CheckForOutOfCoins();
    }

    /// <summary>
    /// A table whose settings are not loaded counts as not private here.
    /// </summary>
    internal bool CanTakeSeats => room is not null && !IsReplay && gameMode != PokerLobbyGameTypes.Showdown
        && tableConf?.pokerTableInfo?.isPrivateTable != true && !room.info.IsSitNGoActive();

    /// <summary>Shows how strong the viewer's hand is, a moment after the cards have told him.</summary>
    void _UpdateHandStrength(double delay) => Util.LazyExec("UpdateHandStrength", delay, _ShowHandStrength, this);

    /// <summary>How strong the viewer's hand is and which cards make it.</summary>
    void _ShowHandStrength()
    {
        // The room is only touched while a hand lies on the felt. Without a hand the calls below
        // get no cards, -1 and 0, which clears the earlier stripes.
        var hand = IsHandOnFelt && room!.data.IsViewerPlaying() ? room.data.game.handStrengthInfo : null;
        int[] handCards = hand?.handId > 0 && hand.cards is { } known ? [.. known.ToInts()] : [];
        cards.SetStripes(WinningCards.Of(handCards, hand?.handId ?? -1), hand?.handStrength ?? 0);

        // In a replay the cards are still marked, but the line of text stays hidden.
        var isShown = hand?.handId > 0 && !IsReplay;
        if (isShown)
        {
            var summary = handCards.Length > 0 ? Util.GetPokerHandSummary(hand!.handId, 0, null, hand.cards!, []) : "";
            _handStrength.SetOptions(new PokerHandStrengthOptions(_Describe(hand!.handId, summary), hand.handStrength));
        }
        Run(() => Fade(_handStrength, isShown ? 1 : 0, 0.2));
    }

    /// <summary>
    /// A move that nobody answers was lost on its way. The room as the server has it tells whether it still is the player's
    /// turn; then he is asked again.
    /// </summary>
    void _WatchMove()
    {
        // The start time serves as the mark of the turn. If his turn began at 100 and a new one
        // begins at 130, the two differ and the check does nothing.
        var turn = _OwnTurn();
        Util.LazyExec("MoveAnswer", SecondsToAnswer, () =>
        {
            // Active buttons mean that the player is being asked already, so loading the table
            // anew is not needed.
            if (turn is not null && turn == _OwnTurn() && PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() != true) ReSyncRoomData("move_unanswered");
        }, this);
    }

    /// <summary>When the viewer's turn began, null when it isn't his.</summary>
    double? _OwnTurn() =>
        room?.data.game.players.list.GetValueOrDefault(room.data.seats.viewerSeatId) is { status: PokerRoom.PlayerInfo.ToAct } player ? player.options.timeStart : null;

    /// <summary>The table has heard the last move.</summary>
    void _EndMove()
    {
        if (__Config.IS_DEV_BUILD && _lastMoveTime >= 0) Util.Log(FormattableString.Invariant($"roundTripTime: {User.Now - _lastMoveTime}"));
        _lastMoveTime = -1;
        LastMoveRequestParams = null;
    }

    /// <summary>
    /// Without a summary the name stands alone, with no comma after it.
    /// </summary>
    string _Describe(int handId, string summary) => summary.Length > 0 ? $"{NameOfHand(handId)}, {summary}" : NameOfHand(handId);

    void _OnReceiveUserShowCards(JsonObject data)
    {
        var seatId = room!.data.seats.GetUserSeatId(JsonFields.ToText(data["uid"]));
        // News about somebody without a seat here, or without cards, is ignored.
        if (seats.Get(seatId) is not { } seat || data["crds"] is not JsonArray shown) return;
        cards.Offer(seatId, [.. shown.ToInts()]);
        // The label is only overwritten when a hand is named; a missing or zero "h" leaves it as
        // it is.
        if (data.Int("h", -1) is > 0 and var handId) seat.SetStatusLabelDirect(NameOfHand(handId), null);
    }

    void _OnClickShowCardsButton()
    {
        if (_showCardsReason is null) return;
        // Clears the reason before the request leaves, so a second click sends nothing.
        EnableShowCardsButton(null);
        _SendSigned("rooms/show_cards");
    }

    /// <summary>Offers a seat when the viewer has none, or is about to lose his.</summary>
    void _CheckAndShowRejoin(string action)
    {
        if (room is null || IsReplay) return;
        // Shown before the checks below, whatever they decide.
        if (action == "stats") PokerRejoinWindowCtrl.instance?.ShowRejoinPanel();
        // A running sit-and-go has its own form of the window, and none of the cases below is
        // looked at.
        if (gameMode == PokerLobbyGameTypes.SitNGO && room.info.IsSitNGoActive())
        {
            ShowPokerRejoinWindow(false, "");
            return;
        }
        var hasNoSeat = room.data.seats.viewerSeatId == -1;
        // Leaving always brings the window. The end of a hand does so only for a player about to
        // be removed, a new hand only for a viewer without a seat.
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

    /// <summary>The watch over a server that stops answering begins anew with each sign of life.</summary>
    void _OnRoomUpdateAction(string action)
    {
        if (IsReplay || NetworkLatencyWindowCtrl.instance is not { } banner) return;
        var moveTimeout = tableConf?.pokerTableInfo?.moveTimeout ?? 15;
        var pause = Items.instance.GetGameConfig("NHWD", 1);
        // For "p" the delay lasts until the time of the player to act is up, plus 2 seconds: begun
        // at 100 with 15 seconds to move, at 104 that is 13, and the banner gets 14. If nobody has
        // to act, the full time for a move counts.
        var delay = action switch
        {
            "nep" => pause,
            "p" => room!.data.game.players.list.Values.FirstOrDefault(player => player.status == PokerRoom.PlayerInfo.ToAct) is { } player
                ? player.options.timeStart + moveTimeout - GetTimeNow() + 2 : moveTimeout,
            "eoh" => pause * Math.Min(1, winners.GetWinners().Count) + 6,
            "spm" => 0,
            _ => moveTimeout,
        };
        banner.InitNetworkLatencyWindowWithDelay(delay + 1);
    }

    void _StartWaitingTime(int seatId)
    {
        _playerJoinedPosition = seatId;
        _playerJoinedTime = Math.Floor(User.Now);
    }

    void _TriggerWaitingTimeEvent(string action)
    {
        // Returns unless a wait was started, so of several possible ends only the first is
        // reported.
        if (IsReplay || tableConf is null || _playerJoinedTime < 0) return;
        // Both times are cut to whole seconds: joined at 1000.7 and ended at 1042.2 gives 42.
        var idleTime = Math.Floor(User.Now) - _playerJoinedTime;
        _playerJoinedTime = -1;
        Analytics.TrackCustom("table_waiting_time", new() { ["action"] = action }, new() { ["idle_time"] = idleTime, ["joined_position"] = _playerJoinedPosition },
            includeABTests: true, includeUserdata: true, includeActiveTournamentData: true, tableItemConf: tableConf);
    }

    void _TrackLeave(JsonArray? moneyLog)
    {
        Analytics.TriggerLeaveRoomEvent(tableConf);
        _TriggerWaitingTimeEvent("leave");
        Analytics.TrackSourceSinkUserLogData(moneyLog, tableConf?.name);
    }

    void _TrackResync(string reason) => Analytics.TrackCustom("resync_room_data", new() { ["src"] = reason }, new()
    {
        ["time_since_app_focus"] = Main.instance?.GetTimeSinceLastApplicatinFocus() ?? 0,
        ["time_since_app_start"] = GameClock.Main.Real.Now.TotalSeconds,
    }, includeVersion: true, includePlatform: true, includeLocalisaion: true, includeABTests: true, includeUserdata: true, includeGamePlayTime: true);

    void _ShowWaitingMessage()
    {
        // Meant for a player alone at the table: two or more players, or a running hand, keep it
        // silent.
        if (room is { } joined && !joined.data.game.IsPlaying() && joined.data.GetTotalPlayersCount() < 2)
            ShowMessage(LocalizationHandler.GetLocaleByKey("room/wait_other_players"));
    }

    /// <summary>Nobody is left at a showdown table that the viewer watches: back to the choice of tables.</summary>
    public void CheckVisitorIdle()
    {
        // The mode is checked before the room is used, but at a showdown table the room must be
        // there already.
        if (IsReplay || gameMode != PokerLobbyGameTypes.Showdown || room!.data.GetTotalPlayersCount() > 0) return;
        Util.LazyExec("BackToShowdownWindow", 2, () => UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false), this);
    }

    void _OnTimerTick() => _UpdateSitOutPanel();

    /// <summary>
    /// Names the joined room in each request; a caller that leaves out the callback learns nothing
    /// of the reply.
    /// </summary>
    void _SendSigned(string path, Action<IOResponse>? callback = null) =>
        IO.Api(path, new() { ["rmid"] = room?.roomId }, callback, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });

    /// <summary>
    /// Always writes a decimal point, as in 12.5, even where the player's language uses a comma.
    /// </summary>
    static string _Text(double number) => number.ToString(CultureInfo.InvariantCulture);
}
