namespace Quillmoor.Server.Poker;

/// <summary>
/// How one of the house's players thinks. He guesses his chances by playing the hand to its end many times in his
/// head, weighs them against the price and the size of the pot, and differs from the others in caution and nerve.
/// </summary>
sealed class HouseMind
{
    const int Trials = 240;
    const int MostOpponents = 4;

    /// <summary>
    /// Who raises in more than this part of his hands is believed less, and after as much again as <see cref="BoldToWild"/>
    /// nothing at all.
    /// </summary>
    const double Bold = 0.3, BoldToWild = 0.35;

    /// <summary>
    /// Also one who always raises bets on with cards that go with the board now and then: so much of the doubt is left after the
    /// flop. A pair calls him, an ace alone doesn't.
    /// </summary>
    const double DoubtAfterFlop = 0.7;

    readonly Random _random;
    readonly double _caution, _nerve, _pace;

    public HouseMind(string user, Random random)
    {
        // The same person plays the same way wherever he sits.
        var character = new Random(user.Aggregate(17, (hash, letter) => unchecked((hash * 31) + letter)));
        _caution = character.NextDouble();
        _nerve = character.NextDouble();
        _pace = 0.8 + (0.5 * character.NextDouble());
        _random = random;
    }

    /// <summary>For so small a part of the pot nobody gives up his cards before he has seen a flop.</summary>
    const double Trifle = 0.08;

    /// <summary>
    /// A raise before the flop of more big blinds is huge: nobody makes it often with good cards only, or calls it with others.
    /// </summary>
    public const int Huge = 12;

    /// <summary>
    /// To call a bet of the pot costs a third of what it makes of it, and no bet costs more than half: a larger one needs better
    /// cards.
    /// </summary>
    const double LargeBet = 0.3, Largest = 0.5;

    public readonly record struct Decision(MoveKind Move, long Chips, TimeSpan Thinking);

    /// <summary>Decides for the player to act. He knows his own cards only.</summary>
    /// <param name="hand">The hand so far.</param>
    /// <param name="unit">Bets are multiples of it.</param>
    /// <param name="boldnessOf">In how many of his hands the player on a seat raises, from 0 to 1.</param>
    public Decision Decide(Hand hand, long unit, Func<int, double> boldnessOf)
    {
        HandPlayer me = hand.Player(hand.ToAct)!;
        TurnOptions options = hand.Options;
        HandPlayer[] others = [.. hand.Players.Where(p => p != me && !p.IsFolded)];
        double fair = 1.0 / (others.Length + 1);

        // More than he puts in himself he can't win from anybody.
        double pot = hand.Players.Sum(p => Math.Min(p.Total, me.Total + options.ToCall));
        double price = options.ToCall / (pot + options.ToCall);
        bool isLast = !others.Any(p => p.Chips > 0 && p.Seat > me.Seat);
        double chance = Chance(hand, me, others, boldnessOf, BetterCards(hand, price));
        MoveKind move = hand.Board.Count == 0 ? BeforeFlop(hand, me, options, unit * 2, isLast, DoubtInRaise(hand, boldnessOf))
            : options.ToCall == 0 ? Open(hand, me, chance, fair, isLast)
            : Answer(hand, options, chance, fair, price, isLast);
        bool isCommitted = me.Total > me.Chips && chance > price; // with most of his chips in the pot he sees it through
        if (move == MoveKind.Fold && hand.Board.Count == 0
            && (price < Trifle || isCommitted
                || (options.ToCall <= Huge * unit * 2 && SeesThrough(hand, me, others, price, boldnessOf))))
        {
            move = MoveKind.Call;
        }

        long chips = 0;
        if (move == MoveKind.Raise)
        {
            (move, chips) = Size(hand, options, chance, pot, unit);
        }

        double doubt = Math.Max(0, 1 - (Math.Abs(chance - Math.Max(price, fair)) * 6));
        double seconds = (move == MoveKind.Fold ? 0.5 : 0.7) + ((move == MoveKind.Fold ? 0.6 : 1) * _random.NextDouble())
            + (move == MoveKind.Fold ? 0 : doubt * 2.2 * _random.NextDouble())
            + (move is MoveKind.Raise or MoveKind.AllIn ? 0.6 + _random.NextDouble() : 0)
            + (options.ToCall > me.Chips / 2 ? 1 + (1.5 * _random.NextDouble()) : 0);
        return new Decision(move, chips, TimeSpan.FromSeconds(seconds * _pace));
    }

    /// <summary>
    /// Before the flop he plays the better part of all first cards: more of them against few players and late in the
    /// round, fewer when others have raised whom he believes.
    /// </summary>
    MoveKind BeforeFlop(Hand hand, HandPlayer me, TurnOptions options, long blind, bool isLast, double doubt)
    {
        double rank = FirstCards.Rank(me.Cards);
        double breadth = Math.Clamp(4.8 / hand.Players.Count, 0.6, 2.2) * (isLast ? 1.2 : 1);
        double loose = 1.25 - (0.7 * _caution);
        (double raising, double calling) = RaisesNow(hand) switch
        {
            0 => ((0.09 + (0.13 * _nerve)) * breadth, (options.ToCall < blind ? 0.55 : 0.34) * loose * breadth),
            1 => ((0.02 + (0.04 * _nerve)) * breadth, 0.32 * loose * breadth),
            _ => (0.012 + (0.015 * _nerve), 0.07 * loose * breadth),
        };
        if (options.ToCall > Huge * blind)
        {
            return FirstCards.Beaten(me.Cards) < LeastForHuge(hand, me, options.ToCall / (double)blind, breadth, doubt) ? MoveKind.Fold
                : rank < raising && options.MayRaise ? MoveKind.Raise
                : MoveKind.Call;
        }

        calling *= Math.Clamp(1.25 - (0.045 * options.ToCall / blind), 0.25, 1) * (1 + doubt) * Math.Pow(0.8, Callers(hand));
        raising *= 1 + (2 * doubt);
        return rank < raising && options.MayRaise && _random.Next(10) > 0 ? MoveKind.Raise
            : options.ToCall == 0 ? MoveKind.Check
            : rank < Math.Max(calling, raising) ? MoveKind.Call
            : MoveKind.Fold;
    }

    /// <summary>
    /// The part of all other first cards that his own have to beat before he calls a huge raise: more the larger it is, less
    /// against few players, against one who raises so with anything, and when he has much in the pot himself.
    /// </summary>
    double LeastForHuge(Hand hand, HandPlayer me, double blinds, double breadth, double doubt) =>
        0.6 + (0.05 * Math.Min(1, (blinds - Huge) / 28)) + (0.04 * _caution) - (0.027 * breadth) - (0.06 * doubt)
            + (0.02 * (RaisesNow(hand) - 1)) + (0.03 * Callers(hand)) - (0.15 * me.Total / (me.Total + hand.Options.ToCall));

    /// <summary>He calls one who raises with anything when his own cards are good enough for that.</summary>
    bool SeesThrough(Hand hand, HandPlayer me, HandPlayer[] others, double price, Func<int, double> boldnessOf)
    {
        if (DoubtInRaise(hand, boldnessOf) == 0)
        {
            return false;
        }

        HandPlayer[] against = [.. others.Where(p => hand.Round.Any(m => m.Seat == p.Seat && m.Blind == BlindKind.None))];
        double risk = hand.Options.ToCall < me.Chips / 2 ? 0.08 : 0; // more bets will follow
        return Chance(hand, me, against, boldnessOf) > price + 0.04 + (0.14 * _caution) + risk;
    }

    /// <summary>Against few players one has to raise more often.</summary>
    static double Doubt(Hand hand, double boldness) => Math.Clamp((boldness - Bold - (0.5 / hand.Players.Count)) / BoldToWild, 0, 1);

    /// <summary>How little he believes the last raise, from 0 to 1.</summary>
    static double DoubtInRaise(Hand hand, Func<int, double> boldnessOf) =>
        hand.Round.LastOrDefault(m => m.IsRaise) is { } raise ? Doubt(hand, boldnessOf(raise.Seat)) : 0;

    MoveKind Open(Hand hand, HandPlayer me, double chance, double fair, bool isLast)
    {
        bool isStrong = chance > fair + ((1 - fair) * (0.2 + (0.1 * _caution)));
        bool hasLed = hand.Rounds[^1].LastOrDefault(m => m.IsRaise)?.Seat == me.Seat;
        double bluff = fair < 0.3 ? 0 : (0.12 * (isLast ? 2 : 1)) + (hasLed ? 0.4 : 0);
        return _random.NextDouble() < (isStrong ? 0.45 + (0.5 * _nerve) : bluff * _nerve) ? MoveKind.Raise : MoveKind.Check;
    }

    MoveKind Answer(Hand hand, TurnOptions options, double chance, double fair, double price, bool isLast)
    {
        int raises = RaisesNow(hand);
        double strong = fair + ((1 - fair) * (0.3 + (0.1 * _caution) + (0.17 * raises)));
        if (options.MayRaise && chance > strong && _random.NextDouble() < 0.3 + (0.55 * _nerve))
        {
            return MoveKind.Raise;
        }

        return chance > price + 0.01 + (0.09 * _caution) - (isLast ? 0.02 : 0) ? MoveKind.Call : MoveKind.Fold;
    }

    /// <summary>How many have called the last raise.</summary>
    static int Callers(Hand hand) => RaisesNow(hand) == 0 ? 0
        : hand.Round.Reverse().TakeWhile(m => !m.IsRaise).Count(m => m.Kind == MoveKind.Call);

    /// <summary>
    /// By how many looks the cards of one who bets so much are better than his raises tell; most of all when few cards or none
    /// can help him any more.
    /// </summary>
    static int BetterCards(Hand hand, double price) => hand.Board.Count == 0 ? 0
        : (int)Math.Round((hand.Board.Count == 3 ? 3 : 5) * Math.Max(0, price - LargeBet) / (Largest - LargeBet));

    static int RaisesNow(Hand hand) => hand.Round.Count(m => m.IsRaise);

    (MoveKind Move, long Chips) Size(Hand hand, TurnOptions options, double chance, double pot, long unit)
    {
        double size = hand.Board.Count == 0 ? 1.0 : 0.4;
        double step = Math.Max(options.RaiseStep, (pot + options.ToCall) * (size + (0.5 * _random.NextDouble())));
        long chips = options.ToCall + ((long)Math.Ceiling(step / unit) * unit);
        if (chips < options.Most * 0.6)
        {
            return (MoveKind.Raise, Math.Max(chips, options.LeastRaise));
        }

        return chance > 0.68 ? (MoveKind.AllIn, 0)
            : options.ToCall == 0 ? (MoveKind.Check, 0)
            : (MoveKind.Call, 0);
    }

    /// <summary>
    /// His share of the pot on average, against hands that are better the more their players have raised: first cards that
    /// are worth it, or after the flop cards that go with the board. Who bets the pot or more has better ones still, and
    /// who always raises says nothing by it.
    /// </summary>
    double Chance(Hand hand, HandPlayer me, HandPlayer[] others, Func<int, double> boldnessOf, int betterCards = 0)
    {
        int? bettor = hand.Round.LastOrDefault(m => m.IsRaise)?.Seat;
        double disbelief = hand.Board.Count == 0 ? 1 : DoubtAfterFlop;
        var ranges = others.Take(MostOpponents).Select(p => (
            Looks: 1 + Math.Min(2, Raises(hand, p.Seat, fromRound: 0)) + (p.Seat == bettor ? betterCards : 0),
            HasBet: Raises(hand, p.Seat, fromRound: 1) > 0,
            Doubt: disbelief * Doubt(hand, boldnessOf(p.Seat)))).ToArray();
        int[] unseen = [.. Enumerable.Range(1, Cards.Count).Except(me.Cards).Except(hand.Board)];
        ulong known = Cards.Bits([.. hand.Board]);
        ulong mine = Cards.Bits(me.Cards);
        double won = 0;
        for (int trial = 0; trial < Trials; trial++)
        {
            int drawn = 0;
            ulong board = known;
            for (int i = hand.Board.Count; i < 5; i++)
            {
                board |= Cards.Bit(Draw(unseen, ref drawn));
            }

            HandValue own = HandValue.Of(mine | board);
            int winners = 1;
            foreach (var (looks, hasBet, doubt) in ranges)
            {
                bool isAnything = doubt > 0 && _random.NextDouble() < doubt;
                ulong pair = BestPair(unseen, ref drawn, isAnything ? 1 : looks, hasBet && !isAnything ? known : 0);
                int comparison = HandValue.Of(pair | board).CompareTo(own);
                winners = comparison > 0 ? 0 : comparison == 0 && winners > 0 ? winners + 1 : winners;
                if (winners == 0)
                {
                    break;
                }
            }

            won += winners > 0 ? 1.0 / winners : 0;
        }

        // Each opponent beyond those played out takes his part, too.
        return won / Trials * Math.Pow(0.88, others.Length - ranges.Length);
    }

    static int Raises(Hand hand, int seat, int fromRound) =>
        hand.AllRounds.Skip(fromRound).SelectMany(r => r).Count(m => m.Seat == seat && m.IsRaise);

    ulong BestPair(int[] unseen, ref int drawn, int looks, ulong board)
    {
        ulong best = 0;
        int bestWorth = -1;
        for (; looks > 0; looks--)
        {
            int a = Draw(unseen, ref drawn), b = Draw(unseen, ref drawn);
            ulong pair = Cards.Bit(a) | Cards.Bit(b);
            int worth = board == 0 ? FirstCards.Worth(a, b) : HandValue.Of(pair | board).Score;
            if (worth > bestWorth)
            {
                (best, bestWorth) = (pair, worth);
            }
        }

        return best;
    }

    int Draw(int[] cards, ref int drawn)
    {
        int index = _random.Next(drawn, cards.Length);
        (cards[drawn], cards[index]) = (cards[index], cards[drawn]);
        return cards[drawn++];
    }
}
