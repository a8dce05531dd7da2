using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Table;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;
using Quillmoor.Table.Panels;
using Quillmoor.Table.Replays;

namespace Quillmoor.Guidance.Tutorial;

// One hand at the ordinary table. Its moves were made before; the player makes his own once more.
partial class TutorialManager
{
    const string HandFile = "tutorial/hand.json", HandId = "poker:2903:room-id:timestamp";
    const double LongestWayToTable = 15, SecondsToShowMoves = 0.3;

    /// <summary>How far the badge of a player hangs out of his seat.</summary>
    const double Badge = 8;

    /// <summary>Who plays with the newcomer.</summary>
    static readonly string[] _companions = ["ADA_NIGHTINGALE", "BRAM"];

    static readonly TutorialStep
        _start = new("game/game_start", () => _Seat(_Room?.data.seats.viewerSeatId), Room: Badge),
        _dealer = new("game/deal_cards", () => _In(_Seat(_Room?.data.game.Dealer), "Mark"), IsForReplay: true),
        _blinds = new("game/blinds", () => _Bets.FirstOrDefault(), "BottomCenter", Companion: () => _Bets.LastOrDefault()),
        _order = new("game/play_sequence", () => _Seat(_Room?.data.game.bigBlind), IsForReplay: true, Room: Badge),
        _time = new("game/wait", () => _Seat(_Room?.data.seats.viewerSeatId), IsForReplay: true, Room: Badge),
        _call = new("game/first_play_option", () => _In(PokerPlayOptionsCtrl.instance, "ButtonCall")),
        _pot = new("game/round_complete", () => _In(PokerRoomCtrl.instance, "Pots"), "BottomCenter", IsForReplay: true),
        _openCards = new("game/open_cards", () => PokerRoomCtrl.instance?.board, "BottomCenter", IsForReplay: true),
        _strength = new("game/hand_strength", () => PokerRoomCtrl.instance?.board, "BottomCenter", IsForReplay: true),
        _ranksButton = new("game/hand_ranks_button", () => _In(PokerRoomCtrl.instance, "RanksButton"), "BottomCenter"),
        _ranksPanel = new("game/hand_strength_window", _FindRanksPanel, "LeftCenter"),
        _callAgain = new("game/second_play_option", () => _In(PokerPlayOptionsCtrl.instance, "ButtonCall")),
        _check = new("game/third_play_option", () => _In(PokerPlayOptionsCtrl.instance, "ButtonCall")),
        _raise = new("game/fourth_play_option", () => _In(PokerPlayOptionsCtrl.instance, "ButtonRaise"), "TopCenter"),
        _shownCards = new("game/reveal_cards", () => _Seat(_Room?.data.game.smallBlind), "RightCenter",
            IsForReplay: true, Companion: () => _In(_Seat(_Room?.data.game.smallBlind), "Cards"), Room: Badge),
        _winningCards = new("game/winning_cards", () => PokerRoomCtrl.instance?.board, "TopCenter",
            Companion: () => _Seat(_Room?.data.seats.viewerSeatId), Room: 10); // they lie higher than the others

    RecordedHand? _hand;

    /// <summary>Who has fewer chips takes as many as the table asks for.</summary>
    static long _FirstBuyIn => User.instance.stats.cash >= BuyIn
        ? BuyIn
        : Items.instance.GetItem(TutorialTable)?.pokerTableInfo?.minBuyIn ?? BuyIn;

    static PokerRoom? _Room => PokerRoomCtrl.instance?.room;

    static IEnumerable<PokerMoveStackCtrl> _Bets =>
        _In(PokerRoomCtrl.instance, "Bets")?.GetVisualDescendants().OfType<PokerMoveStackCtrl>().Where(bet => bet.Chips > 0) ?? [];

    /// <summary>
    /// A replayed hand has come to a point at which there may be something to explain. It goes on when this is done; until
    /// then the time at the table stands still.
    /// </summary>
    /// <param name="action">Where it is, such as "Replay.BlindsPlayed".</param>
    /// <param name="data">The move that is played.</param>
    public async Task SetReplayTrigger(string action, JsonObject? data = null)
    {
        if (!_tutorialActive || _Room is not { } room) return;
        var round = room.data.game.rounds.list.Count;
        var isOwnMove = data is not null && data.Int("sid", -1) == room.data.seats.viewerSeatId;
        switch (action)
        {
            case "Replay.EmitNewHand":
                Track("Show basic details about the game", 9);
                await _Explain(0, _start);
                break;
            case "Replay.BlindsPlayed":
                await _Explain(0.5, _dealer, _blinds, _order); // before, the dealer's button lies nowhere
                break;
            case "Replay.PlayWaitAfter" when isOwnMove:
                await _ExplainMove(round);
                break;
            case "Replay.RoundComplete" when round == 1:
                Track("Show basic details about the game", 11);
                await _Explain(2, _pot, _openCards, _strength, _ranksButton);
                Track("Select hand strength", 12);
                await _Explain(0.7, _ranksPanel);
                MetroOverlayManager.instance.CloseActiveWindow();
                break;
            case "Replay.WinnerLoopStart":
                if (_isTutorialRePlay) Track("Winner", 16);
                await _Explain(1, _shownCards);
                break;
            case "Replay.WinnerCardsShown":
                await _Explain(0.7, _winningCards);
                break;
        }
    }

    /// <summary>The hand is over: the newcomer knows enough for a real table.</summary>
    public void ShowReplayWinningComplete()
    {
        if (!_tutorialActive) return;
        _End("cmp");
        Analytics.TrackCustom("tutorial_end", includeABTests: true, includeUserdata: true);
        var table = PokerRoomCtrl.instance;
        TournamentManager.instance.TriggerTournamentAutoJoin(isIn => MainSteps.Run(async life =>
        {
            try
            {
                if (isIn && table is { IsDestroyed: false }) await _ShowTournament(table, life);
                if (table?.IsDestroyed != true) await _ShowLiveTablesIntro(); // else he has gone his own way
            }
            finally
            {
                Tour.IsOn = false;
            }
        }));
    }

    /// <summary>Seats the player at the cheapest table; if that fails, he finds himself in the lobby.</summary>
    public void TriggerJoinTable(Action? onCompletion = null)
    {
        var table = new PokerRoomOptions { tableId = TutorialTable, buyInAmount = _FirstBuyIn, src = "lobby" };
        PokerRoomManager.instance.Join(table, (room, _) =>
        {
            if (room is null) UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false);
            else UIController.ShowPokerRoom(new() { roomId = room.roomId, tableId = -1, src = "lobby" }, forceQuitRoom: false);
            onCompletion?.Invoke();
        });
    }

    /// <summary>He takes part in the tournament from now on: there he sees how he does.</summary>
    async Task _ShowTournament(PokerRoomCtrl table, CancellationToken life)
    {
        var widget = TournamentPlaces.ShowAt(table);
        Track("Show details about the tournament", 17);
        var place = new TutorialStep("game/enter_leaderboard", () => _In(widget, "ContentBox"), "BottomCenter", Presses: false);
        await _Show(place, life, hasFigure: false);
    }

    async Task _ExplainMove(int round)
    {
        var (steps, name, number) = round switch
        {
            0 => (new[] { _time, _call }, "Do a call", 10),
            1 => ([_callAgain], "Do a call", 13),
            2 => ([_check], "Do a check", 14),
            _ => ([_raise], "Do raise", 15),
        };
        await _Explain(SecondsToShowMoves, steps); // no longer, or he presses what isn't his to choose yet
        if (!_tutorialActive) return;
        Track(name, number);
        if (round < 3) return;
        PokerPlayOptionsCtrl.instance?.Choose(_NextRaise);
        await GameClock.Main.Real.Wait(1);
    }

    /// <summary>Explains one thing after the other while the table rests.</summary>
    /// <param name="settle">Seconds until everything lies still.</param>
    /// <param name="steps">What there is to explain.</param>
    async Task _Explain(double settle, params TutorialStep[] steps)
    {
        var life = MainSteps.Life;
        TutorialStep[] wanted = [.. steps.Where(step => _isTutorialRePlay || !step.IsForReplay)];
        if (wanted.Length == 0) return;
        await GameClock.Main.Game.Wait(settle, life);
        var speed = GameClock.Main.TimeScale;
        foreach (var step in wanted)
        {
            if (!_tutorialActive) return;
            GameClock.Main.TimeScale = 0;
            try
            {
                await _Show(step, life, hasFigure: false);
            }
            finally
            {
                GameClock.Main.TimeScale = speed;
            }
        }
    }

    async Task _PlayHand(CancellationToken life)
    {
        TutorialWindowCtrl.instance?.ShowAtTable();
        if (RecordedHand.Load(HandFile, _FindPlayers()) is not { } hand || await _OpenTable(life) is not { } table)
        {
            ShowReplayWinningComplete(); // a real table teaches the same
            return;
        }
        _hand = hand;
        table.ReplayHold = action => SetReplayTrigger(action);
        table.OnHandShown.Listen(ShowReplayWinningComplete);
        table.WhenDestroyed(() =>
        {
            if (_tutorialActive && !SceneOverlayManager.instance.IsDestroyed) Skip(); // somebody else has led him away
        });
        try
        {
            hand.TakeSeats(table);
            await hand.Play(table, hold: _Hold);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            ErrorTrace.Report("The tutorial's hand", e);
            ShowReplayWinningComplete();
        }
    }

    /// <summary>What the player is going to raise by, as it was played before.</summary>
    long _NextRaise
    {
        get
        {
            var raises = _hand?.Moments.Select(moment => moment.Event).Where(told => told["md"].Text("a") == AutoPlay.Raise) ?? [];
            var own = raises.LastOrDefault(told => told.Int("sid", -1) == _Room?.data.seats.viewerSeatId);
            return own?["md"].Long("c", 0) ?? 0;
        }
    }

    /// <summary>The first one who has to choose something: the blinds lie there.</summary>
    ReplayMoment? _FirstChoice => _hand?.Moments.FirstOrDefault(moment => moment.Event.Text("a") == "p");

    async Task _Hold(ReplayMoment moment, bool isShown)
    {
        switch (moment.Event.Text("a"), isShown)
        {
            case ("nh", false): await SetReplayTrigger("Replay.EmitNewHand"); break;
            case ("p", false) when moment == _FirstChoice: await SetReplayTrigger("Replay.BlindsPlayed"); break;
            case ("p", true): await SetReplayTrigger("Replay.PlayWaitAfter", moment.Event); break;
            case ("nrhstr", true): await SetReplayTrigger("Replay.RoundComplete"); break;
        }
    }

    static async Task<PokerRoomCtrl?> _OpenTable(CancellationToken life)
    {
        var lesson = new PokerRoomOptions { replayId = HandId, tableId = TutorialTable, isLesson = true };
        UIController.ShowPokerRoom(lesson, forceQuitRoom: false);
        for (var waited = 0.0; waited < LongestWayToTable; waited += 0.1)
        {
            if (PokerRoomCtrl.instance is { IsReplaySim: true, readyState: ReadyState.SHOW_COMPLETE } table) return table;
            await GameClock.Main.Real.Wait(0.1, life);
        }
        return null;
    }

    static Dictionary<string, string> _FindPlayers()
    {
        var players = new Dictionary<string, string> { ["VIEWER-ID"] = User.instance.userId };
        for (var i = 0; i < _companions.Length; i++)
        {
            if (Items.instance.GetGroupItem("NPCS", _companions[i]) is not { } companion) continue;
            UserStore.instance.AddNPCUser(companion);
            players[$"NPC-{i + 1}"] = $"npc:{companion.itemId}";
        }
        return players;
    }

    /// <summary>Ends when he is on his way: what waits for the end of the tour would go with the table that he leaves.</summary>
    async Task _ShowLiveTablesIntro()
    {
        await WindowOverlayManager.instance.Open(R.data.coreUtil.DealerMessageWindow, new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            widgets =
            [
                new(R.data.coreUtil.DealerMessagePanel, new DealerMessagePanelOptions
                {
                    message = Term("tutorial/game/live_tables"), buttonText = Term("confirm/yes_continue_text"),
                }),
            ],
        });
        if (ABTests.GetABTestOption("TUTEA", "room", trackAnalytics: true) != "room")
        {
            UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false);
            return;
        }
        var isOnHisWay = new TaskCompletionSource();
        TriggerJoinTable(() => isOnHisWay.TrySetResult());
        await isOnHisWay.Task;
    }

    static Control? _Seat(int? seat) => seat is { } id ? PokerRoomCtrl.instance?.seats.Get(id) : null;

    static Control? _FindRanksPanel() =>
        PokerHandStrengthPanelCtrl.instance is { IsEffectivelyVisible: true } panel ? panel : null;
}
