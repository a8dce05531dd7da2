namespace Quillmoor.Server.Poker;

/// <summary>The course of the hands: who is asked when, and the pauses in which the table shows what happened.</summary>
sealed partial class Room
{
    /// <summary>How long a player may sit out before somebody else gets the seat, in seconds.</summary>
    const double LongestSitOut = 300;

    /// <summary>A move that left the game in time may still be on its way.</summary>
    const double Grace = 1;

    /// <summary>
    /// How long the table takes for the end of a hand: each winner is called out and gets his chips. Then the next hand begins,
    /// unless there are cards to be seen by a guest who has played against them.
    /// </summary>
    const double SecondsPerWinner = 7.5, SecondsFromCallToChips = 4.5, SecondsForCards = 3.5;

    /// <summary>When nobody can bet any more, the cards are turned over and looked at before the next one comes to the board.</summary>
    const double SecondsForOpenCards = 2.6;

    /// <summary>A house player decides a moment after he was asked, apart from the move before his.</summary>
    const double FirstThought = 0.2;

    /// <summary>Once every guest has folded, the house's players take this part of their time: they wait for the next hand.</summary>
    const double PaceAmongThemselves = 0.4;

    readonly BlindOrder _blinds = new();
    readonly Dictionary<int, Seat> _dealt = [];

    /// <summary>Who has shown the cards of the last hand to all although nobody could ask for it.</summary>
    readonly HashSet<int> _shownFreely = [];

    Hand? _hand;
    Hand? _lastHand;
    IDisposable? _wait;

    /// <summary>The step that the table waits for.</summary>
    Action? _next;
    int _asked = -1;
    double _askedAt;

    bool _isShort;

    /// <summary>
    /// False for a move that was made for an earlier turn: the line may have kept it back. Older games don't tell the turn.
    /// </summary>
    public bool IsOfThisTurn(long? turn) => turn is null || turn == (long)_askedAt;

    /// <summary>Makes a player's move. One that comes late, twice or against the rules changes nothing.</summary>
    public bool Act(Seat seat, MoveKind move, long? chips, string source)
    {
        if (_hand is null || _asked != seat.Id || seat.InHand is null
            || _hand.Act(seat.Id, move, chips ?? _hand.Options.LeastRaise) is not { } made)
        {
            return false;
        }
        seat.Greet();
        _asked = -1;
        _TellMove(made, source);
        _Proceed();
        return true;
    }

    /// <summary>Shows a player's cards to all, once he is out of the hand or the hand is over.</summary>
    public bool ShowCards(Seat seat)
    {
        var hand = _hand ?? _lastHand;
        if (hand is null || !_WasDealt(seat) || hand.Player(seat.Id) is not { } player || !(player.IsFolded || _hand is null)) return false;
        _TellCards(seat, hand, player);
        var hasWonUnseen = hand.Result is { } result && result.WonBy(seat.Id) > 0 && !result.Shown.ContainsKey(seat.Id);
        if (_hand is null && hasWonUnseen && _shownFreely.Add(seat.Id)) new HandStats(_server, this, hand, _dealt).CountShown(seat);
        return true;
    }

    /// <summary>True while he has a part in the running hand.</summary>
    public bool IsPlaying(Seat seat) => seat.InHand is { IsFolded: false };

    /// <summary>True when he has had cards in the last hand, or has them now.</summary>
    bool _WasDealt(Seat seat) => _dealt.GetValueOrDefault(seat.Id) == seat;

    /// <summary>Starts a hand soon, if none runs and none is about to start.</summary>
    public void PlaySoon(double seconds = 1.5)
    {
        if (_hand is null && _wait is null) _After(seconds, _StartHand);
    }

    void _StartHand()
    {
        if (IsClosing)
        {
            Close();
            return;
        }
        if (Contest is null) _PrepareCashGame();
        else if (!Contest.Prepare(this)) return;
        Seat[] ready = [.. _seats.Values.Where(s => s.IsReady)];
        if (IsAwake && ready.Length > 1)
        {
            // Somebody new of the house waits for a hand where he would take the button from whose turn it is.
            Seat[] inTurn = [.. ready.Where(s => s.House is null || !s.OwesBlind || !_blinds.WouldTakeButton(s.Id))];
            _Deal(Contest is null && inTurn.Length > 2 ? inTurn : ready);
            return;
        }
        _WaitForPlayers();
    }

    void _WaitForPlayers()
    {
        _blinds.Reset();
        _told.ForgetPlayers(); // who waits has no part in a hand any more
        _StopWaiting(); // those who left have asked for another hand
        if (!_isShort)
        {
            _isShort = true;
            Tell(new JsonObject { ["a"] = "nep" });
        }
        if (IsAwake && !Table.IsPrivate) _After(4, _StartHand); // somebody of the house may have time then
    }

    void _PrepareCashGame()
    {
        foreach (var seat in _seats.Values.ToArray())
        {
            _BuyByItself(seat);
            if (seat.IsToGo || seat.SatOutAt > 0 && _server.Now - seat.SatOutAt > LongestSitOut) StandUp(seat);
        }
        if (IsAwake) _guests.ComeAndGo();
    }

    void _Deal(Seat[] ready)
    {
        _dealt.Clear();
        foreach (var seat in ready)
        {
            _dealt.Add(seat.Id, seat);
            seat.HasMissed = false;
        }
        var blinds = _blinds.Next([.. _dealt.Keys], ready.Where(s => s.OwesBlind).Select(s => s.Id).ToHashSet());
        foreach (var seat in _seats.Values.Where(s => !_dealt.ContainsKey(s.Id) && _blinds.HasPassed(s.Id))) seat.OwesBlind = true;
        _TellBlinds();
        var rules = new HandRules(SmallBlind, BigBlind, Ante: Contest?.Ante ?? 0);
        _hand = new Hand(rules, [.. ready.Select(s => (s.Id, s.Chips))], blinds, Cards.ShuffledDeck());
        _isShort = false;
        _TellHand(); // with what all have before the blinds
        foreach (var seat in ready) seat.InHand = _hand.Player(seat.Id);
        foreach (var blind in _hand.Round) _TellMove(blind, null);
        _NoteChips();

        // The table deals the cards one by one: longer with more players.
        _After(1.2 + 2.5 * (ready.Length - 2) / 7, _Proceed);
    }

    /// <summary>
    /// Writes down what each guest has if the server ends now and the hand is played to its end without him. So nobody
    /// gets a lost bet back by closing the game, and nobody loses what he has won.
    /// </summary>
    void _NoteChips()
    {
        if (_hand is null) return;
        bool IsGuest(int seat) => _dealt[seat].House is null;
        HandPlayer[] guests = [.. _hand.Players.Where(p => IsGuest(p.Seat))];
        if (guests.Length == 0) return;
        var isOpen = Contest is not null || _hand.IsRunOut || guests.Any(p => p.IsAllIn)
            || _hand.Players.All(p => p.IsFolded || IsGuest(p.Seat));
        var end = isOpen ? _hand.PlayedOut(IsGuest, Decide) : _hand;
        if (Contest is not null)
        {
            Contest.Foresee(this, end);
            return;
        }
        foreach (var chips in guests.GroupBy(p => _dealt[p.Seat].User, p => end.Player(p.Seat)!.Chips))
        {
            // He may have come back while the hand that he left is still played.
            _chips.Note(chips.Key, chips.Sum() + (SeatOf(chips.Key) is { InHand: null } seat ? seat.Chips : 0));
        }

        (MoveKind, long) Decide(Hand hand)
        {
            var decision = _Think(hand);
            return (decision.Move, decision.Chips);
        }
    }

    HouseMind.Decision _Think(Hand hand)
    {
        double BoldnessOf(int seat) => _server.Rooms.Reputations.BoldnessOf(_dealt[seat].User, _IsHuge(hand, seat));
        return _dealt[hand.ToAct].House!.Decide(hand, SmallBlind, BoldnessOf);
    }

    /// <summary>A raise before the flop that nobody makes often with good cards only.</summary>
    bool _IsHuge(Hand hand, int seat) => hand.HasRaisedBefore(seat, HouseMind.Huge * 2 * SmallBlind);

    void _Proceed()
    {
        _NoteChips();
        if (_hand!.Result is not null) _After(0.7, _EndHand);
        else if (_hand.ToAct >= 0) _Ask();
        else _After(!_hand.IsRunOut ? 0.7 : _ShowCards() ? SecondsForOpenCards : 1.2, _OpenRound);
    }

    /// <summary>Goes on when somebody's leaving has decided the turn that was running.</summary>
    void _Continue()
    {
        if (_hand is null)
        {
            PlaySoon();
        }
        else if (_asked >= 0 && _hand.ToAct != _asked)
        {
            _asked = -1;
            _Proceed();
        }
        else
        {
            _NoteChips();
        }
    }

    /// <summary>True until every guest has folded.</summary>
    bool _HasGuest(Hand hand) => hand.Players.Any(p => !p.IsFolded && _dealt[p.Seat].House is null);

    void _Ask()
    {
        _asked = _hand!.ToAct;
        var seat = _dealt[_asked];
        _askedAt = _server.Now;
        _TellTurn(seat);
        if (seat.House is null)
        {
            _After(Table.MoveTime.TotalSeconds + Grace, () => _MissTurn(seat));
            return;
        }
        _After(FirstThought, () =>
        {
            var decision = _Think(_hand);
            var pace = _HasGuest(_hand) ? 1 : PaceAmongThemselves;
            var thinking = Math.Min(decision.Thinking.TotalSeconds * pace, Table.MoveTime.TotalSeconds * 0.7);
            _After(Math.Max(0, thinking - FirstThought), () =>
            {
                if (!Act(seat, decision.Move, decision.Chips, "b_" + HandJson.Code(decision.Move))) _MissTurn(seat);
            });
        });
    }

    /// <summary>Tells a player his choice once more, after his chips have changed.</summary>
    public void AskAgain(Seat seat)
    {
        if (_asked == seat.Id && seat.InHand is not null) _TellTurn(seat);
    }

    void _MissTurn(Seat seat)
    {
        var move = _hand!.Options.ToCall == 0 ? MoveKind.Check : MoveKind.Fold;
        var missed = seat.MissedHands;
        Act(seat, move, 0, "s_" + HandJson.Code(move));
        seat.MissedHands = missed;
        seat.HasMissed = true;
    }

    void _OpenRound()
    {
        if (_hand!.Result is not null)
        {
            _EndHand();
            return;
        }
        _hand.OpenRound();
        _TellRound();
        _After(_hand.Board.Count == 3 ? 1.6 : 1.1, _Proceed);
    }

    void _EndHand()
    {
        var hand = _hand!;
        _hand = null;
        _lastHand = hand;
        _shownFreely.Clear();
        _handCount++;
        _told.End = _server.Now;
        foreach (var (id, seat) in _dealt)
        {
            _server.Rooms.Reputations.Note(seat.User, hand.HasRaised(id), _IsHuge(hand, id));
            _Settle(seat);
        }
        _server.Rooms.Dealt.Count(hand, isAmongPeople: _dealt.Values.Count(seat => seat.House is null) > 1);
        if (!IsShowdown) _server.Buddies.Meet([.. _dealt.Values.Select(s => s.User).Where(_server.Players.IsThere)]);
        var result = hand.Result!;
        var winners = result.Pots.SelectMany(p => p.Wins).Select(w => w.Seat).Distinct().Count();
        var called = SecondsPerWinner * winners - 3;
        var show = called + SecondsFromCallToChips + (result.Shown.Count > 0 && _HasGuest(hand) ? SecondsForCards : 0);
        Contest?.EndHand(this, called);
        var isSeen = HasGuests || Watchers > 0;
        LastReplay = new HandRecord(_server, this, hand, _dealt).Save(_told, isSeen);
        _TellEnd(hand, new HandStats(_server, this, hand, _dealt).Count(called));

        // Nobody knows before who has won.
        _server.After(TimeSpan.FromSeconds(called), () => _Aside(() => Manners.TalkAbout(result)));
        _After(show, _StartHand);
    }

    /// <summary>The server ends: a hand in which no guest has anything to decide any more is over at once, and counts.</summary>
    public void PlayOut()
    {
        while (_hand is { } hand && (hand.Result is not null || hand.IsRunOut || hand.Players.All(IsWithoutChoice))) _next!();
        SitNGo?.TakePlaces(this);

        bool IsWithoutChoice(HandPlayer player) => player.IsFolded || player.IsAllIn || _dealt[player.Seat].House is not null;
    }

    /// <summary>A player has his chips at his seat again after a hand, or in his account when he has left.</summary>
    void _Settle(Seat seat)
    {
        (seat.Chips, seat.InHand) = (seat.Worth, null);
        if (_seats.GetValueOrDefault(seat.Id) != seat)
        {
            _SettleLeft(seat, seat.Chips);
            return;
        }
        seat.Hands++;
        seat.OwesBlind = false;
        seat.MissedHands += seat.HasMissed ? 1 : 0;
        seat.IsToGo |= seat.Chips == 0 || seat.MissedHands > 1 && !IsForPoints;
        _NoteChips(seat);
    }

    /// <summary>Writes down what a guest has between two hands.</summary>
    void _NoteChips(Seat seat)
    {
        if (seat.House is null && !IsForPoints) _chips.Note(seat.User, seat.Chips);
    }

    /// <summary>Ends a hand that can't go on: everybody gets back what he had before it.</summary>
    public void CancelHand()
    {
        if (_hand is { } hand)
        {
            _hand = null;
            _told.End = _server.Now;
            foreach (var (id, seat) in _dealt)
            {
                seat.InHand = null;
                if (_seats.GetValueOrDefault(id) == seat)
                {
                    seat.Chips = hand.Player(id)!.StartChips;
                    _NoteChips(seat);
                }
                else
                {
                    _SettleLeft(seat, IsForPoints ? hand.Player(id)!.Total : seat.LeftInPot);
                }
            }
            _asked = -1;
            _dealt.Clear();
            _lastHand = null;
            _told.Clear();
            Contest?.Foresee(this, end: null);
            Tell(new JsonObject { ["a"] = "hclbl" });
        }
        _After(3, _StartHand);
    }

    /// <summary>Does what only goes along with a hand: when it fails, the table plays on.</summary>
    void _Aside(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (!_server.Database.HasFailed)
        {
            _server.Log($"Something beside the hand in room {Id} failed: {e}");
        }
    }

    void _SettleLeft(Seat seat, long won)
    {
        if (Contest is { IsOn: true }) Contest.Forfeit(won);
        else if (seat.House is null) _chips.Settle(seat.User, won, SeatOf(seat.User)?.Chips ?? 0);
    }

    /// <summary>Folds for a player who leaves or sits out. Who has nothing to decide any more stays in, and his cards do.</summary>
    void _Fold(Seat seat)
    {
        if (seat.InHand is { IsFolded: false, IsAllIn: false } && !_hand!.IsRunOut && _hand.Leave(seat.Id) is { } fold)
            _TellMove(fold, "b_fld"); // he has chosen to go
    }

    /// <summary>
    /// Buys chips for a player who wants it done by itself, up to what he last bought. Who has run out gets what he can still
    /// pay.
    /// </summary>
    void _BuyByItself(Seat seat)
    {
        if (seat.House is not null || Table.IsPrivate || seat.SatOutAt > 0 || seat.IsToGo && seat.Chips > 0) return;
        var isBroke = seat.Chips == 0;
        var setting = isBroke ? "starbc" : "statoc";
        var (last, own) = (_server.Players.Stat(seat.User, "bic"), _server.Players.Stat(seat.User, "c"));
        var wanted = Math.Clamp(isBroke ? Math.Min(last, own - own % Table.SmallBlind) : last, Table.LeastBuyIn, Table.MostBuyIn);
        var bought = wanted - seat.Chips;
        if (bought > 0
            && _server.Players.Get(seat.User, Part.Settings, setting)?.ToString() == "1"
            && _chips.TryBuy(seat.User, bought))
        {
            _server.Players.Set(seat.User, Part.Stats, "bic", wanted);
            seat.Chips = wanted;
            seat.IsToGo &= !isBroke;
            _server.Events.ToPlayer(seat.User, "user_update", new JsonObject
            {
                ["a"] = isBroke ? "auto_re_buy_c" : "auto_top_off_c", ["c"] = bought,
            });
        }
    }

    void _After(double seconds, Action step)
    {
        _StopWaiting();
        _next = () =>
        {
            _StopWaiting();
            try
            {
                step();
            }
            catch (Exception e)
            {
                _server.Log($"The hand in room {Id} is cancelled: {e}");
                CancelHand();
            }
        };
        _wait = _server.After(TimeSpan.FromSeconds(seconds), _next);
    }

    void _StopWaiting()
    {
        _wait?.Dispose();
        _wait = null;
    }
}
