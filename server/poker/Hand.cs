namespace Quillmoor.Server.Poker;

public enum MoveKind
{
    Fold,
    Check,
    Call,
    Raise,
    AllIn,
}

public enum BlindKind
{
    None,
    Small,
    Big,
    Join,

    /// <summary>Everybody's, before the others.</summary>
    Ante,
}

/// <summary>A move as it was made: the chips that it put in, and those that the player was then seen to have left.</summary>
public sealed record HandMove(int Seat, MoveKind Kind, long Chips, long Left, BlindKind Blind = BlindKind.None)
{
    /// <summary>More than a call, or all that he has.</summary>
    public bool IsRaise => Kind is MoveKind.Raise or MoveKind.AllIn && Blind == BlindKind.None;
}

public enum Choice
{
    CheckOrRaise,
    CheckOrAllIn,
    CallOrRaise,
    FoldOrAllIn,
}

/// <summary>
/// What the player to act may do. He may always fold. A call costs <paramref name="ToCall"/> chips (0 = check), and
/// <paramref name="Most"/> is all that he may put in: no more than a call when he may not raise. A raise adds at
/// least <paramref name="RaiseStep"/> to the call, unless he goes all-in.
/// </summary>
public readonly record struct TurnOptions(Choice Choice, long ToCall, long Most, long RaiseStep)
{
    public bool MayRaise => Most > ToCall;

    public long LeastRaise => Math.Min(ToCall + RaiseStep, Most);
}

public sealed record HandRules(long SmallBlind, long BigBlind, int RakePercent = 0, long RakeCap = long.MaxValue, long Ante = 0);

public sealed class HandPlayer(int seat, long chips, int[] cards)
{
    long _unseen;

    public int Seat => seat;
    public int[] Cards => cards;
    public long StartChips { get; } = chips;

    /// <summary>Chips behind.</summary>
    public long Chips { get; private set; } = chips;

    /// <summary>Chips behind as the table shows them: a bet that nobody called is back with the next cards, a win after the hand.</summary>
    public long ChipsSeen => Chips - _unseen;

    /// <summary>Put in during this betting round.</summary>
    public long Bet { get; internal set; }

    /// <summary>Put in during the whole hand, without what came back.</summary>
    public long Total { get; internal set; }

    public bool IsFolded { get; internal set; }
    public bool IsAllIn => !IsFolded && Chips == 0;

    /// <summary>Given away during the hand, to the dealer or for presents.</summary>
    public long Given { get; private set; }

    /// <summary>Takes chips from those behind, for the pot or out of the hand.</summary>
    public void Spend(long chips) => Chips -= chips;

    public void Give(long chips)
    {
        Spend(chips);
        Given += chips;
    }

    /// <summary>Gets back what nobody called, or wins.</summary>
    internal void Receive(long chips)
    {
        Chips += chips;
        _unseen += chips;
    }

    /// <summary>The next cards are opened.</summary>
    internal void BeginRound() => (Bet, ActedAt, _unseen) = (0, -1, 0);

    /// <summary>The bet that stood after his last move in this round, -1 before his first.</summary>
    internal long ActedAt { get; set; } = -1;

    internal HandPlayer Copy() => (HandPlayer)MemberwiseClone();
}

/// <summary>
/// One hand of no-limit hold'em: who is to act, what he may do, and who gets what in the end. It has no clock:
/// after a betting round it waits for <see cref="OpenRound"/>. Players come in the ascending order of their seats.
/// </summary>
public sealed class Hand
{
    readonly HandRules _rules;
    readonly List<HandPlayer> _players;
    readonly List<HandMove> _round = [];
    readonly int[] _deck;
    long _raiseStep;

    public Hand(HandRules rules, IReadOnlyList<(int Seat, long Chips)> stacks, Blinds blinds, int[] deck)
    {
        _rules = rules;
        _deck = deck;
        Blinds = blinds;
        _players = [.. stacks.Select((s, i) => new HandPlayer(s.Seat, s.Chips, [deck[2 * i], deck[2 * i + 1]]))];
        _PostBlinds();
        _raiseStep = rules.BigBlind;
        _MoveOn(blinds.Big);
    }

    Hand(Hand other)
    {
        (_rules, _deck, _raiseStep) = (other._rules, other._deck, other._raiseStep);
        (Blinds, Board, Rounds) = (other.Blinds, [.. other.Board], [.. other.Rounds]);
        (ToAct, Returned, Result) = (other.ToAct, other.Returned, other.Result);
        _players = [.. other._players.Select(player => player.Copy())];
        _round.AddRange(other._round);
    }

    public Blinds Blinds { get; }
    public IReadOnlyList<HandPlayer> Players => _players;
    public List<int> Board { get; } = [];

    /// <summary>The moves since the last cards were opened, blinds first.</summary>
    public IReadOnlyList<HandMove> Round => _round;

    /// <summary>The moves of the betting rounds before.</summary>
    public List<HandMove[]> Rounds { get; } = [];

    /// <summary>The moves of each betting round, the running one included.</summary>
    public IEnumerable<IReadOnlyList<HandMove>> AllRounds => Rounds.Append(Round);

    /// <summary>True when the player on a seat has raised in any round.</summary>
    public bool HasRaised(int seat) => AllRounds.Any(round => round.Any(move => move.Seat == seat && move.IsRaise));

    /// <summary>True when he has put in more than so many chips at once before the flop, as a raise.</summary>
    public bool HasRaisedBefore(int seat, long chips) =>
        AllRounds.First().Any(move => move.Seat == seat && move.IsRaise && move.Chips > chips);

    /// <summary>The seat to act, -1 between the rounds and after the end.</summary>
    public int ToAct { get; private set; } = -1;

    /// <summary>The bet that nobody called and that went back, if any.</summary>
    public (int Seat, long Chips)? Returned { get; private set; }

    public HandResult? Result { get; private set; }

    /// <summary>Two or more are left and none of them can bet any more: the rest of the board is only opened.</summary>
    public bool IsRunOut => ToAct < 0 && Live.Count() > 1 && Live.Count(p => p.Chips > 0) < 2;

    IEnumerable<HandPlayer> Live => _players.Where(p => !p.IsFolded);

    /// <summary>Left of the button: acts first after the flop, and gets an odd chip first.</summary>
    int FirstSeat => _players.Count == 2 ? Blinds.Big : Blinds.Small;

    public HandPlayer? Player(int seat) => _players.Find(p => p.Seat == seat);

    /// <summary>The bet that stands: the highest of this round, and before the flop at least the blind.</summary>
    long Bet => Math.Max(Board.Count == 0 ? _rules.BigBlind + _rules.Ante : 0, _players.Max(p => p.Bet));

    public TurnOptions Options
    {
        get
        {
            var player = Player(ToAct) ?? throw new InvalidOperationException("Nobody is to act.");
            var toCall = Math.Min(_Target(player) - player.Bet, player.Chips);
            var most = _MayRaise(player) ? player.Chips : toCall;
            var choice = toCall == 0
                ? player.Chips <= _raiseStep ? Choice.CheckOrAllIn : Choice.CheckOrRaise
                : player.Chips <= toCall ? Choice.FoldOrAllIn : Choice.CallOrRaise;
            return new TurnOptions(choice, toCall, most, _raiseStep);
        }
    }

    /// <summary>Makes the move of the player to act. The chips are what a raise puts in, the call included.</summary>
    /// <returns>The move as it counts, or null when it isn't his turn or the rules forbid it.</returns>
    public HandMove? Act(int seat, MoveKind kind, long chips = 0)
    {
        if (seat != ToAct || seat < 0) return null;
        var options = Options;
        long? paid = kind switch
        {
            MoveKind.Fold => 0,
            MoveKind.Check => options.ToCall == 0 ? 0 : null,
            MoveKind.Call => options.ToCall,
            MoveKind.AllIn => options.Most,
            _ => chips == options.ToCall || chips >= options.LeastRaise && chips <= options.Most ? chips : null,
        };
        if (paid is not { } put) return null;
        var player = Player(seat)!;
        player.IsFolded = kind == MoveKind.Fold;
        var counted = player.IsFolded ? MoveKind.Fold
            : put == 0 ? MoveKind.Check
            : put == player.Chips ? MoveKind.AllIn
            : put > options.ToCall ? MoveKind.Raise
            : MoveKind.Call;
        var before = Bet;
        var move = _Pay(player, counted, put);
        _raiseStep = Math.Max(_raiseStep, Bet - before);
        player.ActedAt = Bet;
        _MoveOn(seat);
        return move;
    }

    /// <summary>Folds a player who leaves the table, whoever is to act.</summary>
    /// <returns>The fold, or null when he was out of the hand already.</returns>
    public HandMove? Leave(int seat)
    {
        if (Result is not null || Player(seat) is not { IsFolded: false } player) return null;
        player.IsFolded = true;
        var move = _Pay(player, MoveKind.Fold, 0);
        if (Live.Count() == 1)
        {
            _EndRound();
        }
        else if (ToAct == seat || ToAct >= 0 && !_NeedsToAct(Player(ToAct)!))
        {
            // The others may have nothing left to answer, or it was his turn.
            _MoveOn(ToAct);
        }
        return move;
    }

    /// <summary>
    /// How the hand ends when some players go now: they fold, but who has nothing to decide any more stays in, and the others play
    /// on. Where nobody would stay, nobody folds, and the cards decide. This hand isn't changed.
    /// </summary>
    /// <param name="isGone">Says of a seat whether its player goes.</param>
    /// <param name="decide">The move of the player to act, for those who stay.</param>
    public Hand PlayedOut(Func<int, bool> isGone, Func<Hand, (MoveKind Kind, long Chips)> decide)
    {
        var hand = new Hand(this);
        HandPlayer[] going = [.. hand.Live.Where(p => p.Chips > 0 && !IsRunOut && isGone(p.Seat))];
        if (hand.Result is null && going.Length == hand.Live.Count())
        {
            hand._OpenCards(5 - hand.Board.Count);
            hand._EndRound();
        }
        foreach (var player in going) hand.Leave(player.Seat);
        while (hand.Result is null)
        {
            if (hand.ToAct < 0)
            {
                hand.OpenRound();
                continue;
            }
            var (kind, chips) = decide(hand);
            if (hand.Act(hand.ToAct, kind, chips) is null) hand.Act(hand.ToAct, hand.Options.ToCall == 0 ? MoveKind.Check : MoveKind.Fold);
        }
        return hand;
    }

    /// <summary>Opens the next board cards and starts their betting round, after the last one has ended.</summary>
    public void OpenRound()
    {
        if (ToAct >= 0 || Result is not null) throw new InvalidOperationException("The betting round isn't over.");
        Rounds.Add([.. _round]);
        _round.Clear();
        _OpenCards(Board.Count == 0 ? 3 : 1);
        _raiseStep = _rules.BigBlind;
        _players.ForEach(player => player.BeginRound());
        _MoveOn(FirstSeat - 1);
    }

    /// <summary>The cards of the board follow those of the players in the deck.</summary>
    void _OpenCards(int count) => Board.AddRange(_deck.AsSpan(2 * _players.Count + Board.Count, count));

    /// <summary>The pots as they stand, without the bets of a running round; at the end, as they were before they were paid out.</summary>
    public List<Pot> Pots() => Result is null ? Pot.Share(_players) : [.. Result.Pots.Select(p => p.Pot)];

    void _PostBlinds()
    {
        foreach (var player in _players.Where(_ => _rules.Ante > 0)) _Post(player, BlindKind.Ante, _rules.Ante);
        if (Player(Blinds.Small) is { } small) _Post(small, BlindKind.Small, _rules.SmallBlind);
        _Post(Player(Blinds.Big)!, BlindKind.Big, _rules.BigBlind);
        foreach (var seat in Blinds.Join) _Post(Player(seat)!, BlindKind.Join, _rules.BigBlind);
    }

    void _Post(HandPlayer player, BlindKind blind, long chips)
    {
        if (player.Chips > 0) // the ante may have been his last chips
            _Pay(player, MoveKind.Raise, Math.Min(chips, player.Chips), blind);
    }

    HandMove _Pay(HandPlayer player, MoveKind kind, long chips, BlindKind blind = BlindKind.None)
    {
        player.Spend(chips);
        player.Bet += chips;
        player.Total += chips;
        var move = new HandMove(player.Seat, kind, chips, player.ChipsSeen, blind);
        _round.Add(move);
        return move;
    }

    /// <summary>The bet that a player has to match: no more than the others can still hold against him.</summary>
    long _Target(HandPlayer player)
    {
        var others = Live.Where(p => p != player).Max(p => p.Bet + p.Chips);
        return Math.Max(Math.Min(Bet, others), player.Bet);
    }

    /// <summary>All-ins that add up to less than a full raise don't let him raise again.</summary>
    bool _MayRaise(HandPlayer player) =>
        (player.ActedAt < 0 || Bet - player.ActedAt >= _raiseStep)
        && Live.Any(p => p != player && p.Chips > 0 && p.Bet + p.Chips > Bet);

    bool _NeedsToAct(HandPlayer player) =>
        !player.IsFolded && player.Chips > 0
        && (player.Bet < _Target(player) || player.ActedAt < 0 && Live.Any(p => p != player && p.Chips > 0));

    /// <summary>Gives the turn to the next player after a seat who has something to decide.</summary>
    void _MoveOn(int seat)
    {
        var next = Live.Count() < 2
            ? null
            : _players.Where(p => p.Seat > seat).Concat(_players.Where(p => p.Seat <= seat)).FirstOrDefault(_NeedsToAct);
        ToAct = next?.Seat ?? -1;
        if (next is null) _EndRound();
    }

    void _EndRound()
    {
        ToAct = -1;
        _ReturnUncalledBet();
        if (Live.Count() == 1 || Board.Count == 5)
        {
            Result = HandResult.Of(_players, Board, FirstSeat, _rules);
            foreach (var win in Result.Pots.SelectMany(p => p.Wins)) Player(win.Seat)!.Receive(win.Chips);
        }
    }

    void _ReturnUncalledBet()
    {
        var top = _players.MaxBy(p => p.Total)!;
        var called = _players.Where(p => p != top).Max(p => p.Total);
        if (top.Total > called && called > 0 && !top.IsFolded) // a lone blind is what its player wins
        {
            Returned = (top.Seat, top.Total - called);
            top.Receive(top.Total - called);
            top.Total = called;
        }
    }
}
