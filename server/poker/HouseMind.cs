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
        var character = new Random(user.Aggregate(17, (hash, letter) => unchecked(hash * 31 + letter)));
        _caution = character.NextDouble();
        _nerve = character.NextDouble();
        _pace = 0.8 + 0.5 * character.NextDouble();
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

    /// <summary>With a better chance than this he always raises at the end, when nobody else would do so after him.</summary>
    const double SureWin = 0.97;

    public readonly record struct Decision(MoveKind Move, long Chips, TimeSpan Thinking);

    /// <summary>Decides for the player to act. He knows his own cards only.</summary>
    /// <param name="hand">The hand so far.</param>
    /// <param name="unit">Bets are multiples of it.</param>
    /// <param name="boldnessOf">In how many of his hands the player on a seat raises, from 0 to 1.</param>
    public Decision Decide(Hand hand, long unit, Func<int, double> boldnessOf)
    {
        var me = hand.Player(hand.ToAct)!;
        var options = hand.Options;
        HandPlayer[] others = [.. hand.Players.Where(p => p != me && !p.IsFolded)];
        var fair = 1.0 / (others.Length + 1);

        // More than he puts in himself he can't win from anybody.
        double pot = hand.Players.Sum(p => Math.Min(p.Total, me.Total + options.ToCall));
        var price = options.ToCall / (pot + options.ToCall);
        var bet = others.Max(p => p.Bet);
        var isLast = !others.Any(p => p.Chips > 0 && p.ActedAt < bet); // nobody else is asked unless he raises
        var chance = _Chance(hand, me, others, boldnessOf, _BetterCards(hand, price));
        var move = hand.Board.Count == 0 ? _BeforeFlop(hand, me, options, unit * 2, isLast, _DoubtInRaise(hand, boldnessOf))
            : hand.Board.Count == 5 && isLast && options.MayRaise && chance > SureWin ? MoveKind.Raise
            : options.ToCall == 0 ? _Open(hand, me, chance, fair, isLast)
            : _Answer(hand, options, chance, fair, price, isLast);
        var isCommitted = me.Total > me.Chips && chance > price; // with most of his chips in the pot he sees it through
        if (move == MoveKind.Fold && hand.Board.Count == 0
            && (price < Trifle || isCommitted
                || options.ToCall <= Huge * unit * 2 && _SeesThrough(hand, me, others, price, boldnessOf)))
        {
            move = MoveKind.Call;
        }
        var chips = 0L;
        if (move == MoveKind.Raise) (move, chips) = _Size(hand, options, chance, pot, unit);
        var doubt = Math.Max(0, 1 - Math.Abs(chance - Math.Max(price, fair)) * 6);
        var seconds = move == MoveKind.Fold ? 0.5 + 0.6 * _random.NextDouble()
            : 0.7 + _random.NextDouble() + doubt * 2.2 * _random.NextDouble();
        if (move is MoveKind.Raise or MoveKind.AllIn) seconds += 0.6 + _random.NextDouble();
        if (options.ToCall > me.Chips / 2) seconds += 1 + 1.5 * _random.NextDouble();
        return new Decision(move, chips, TimeSpan.FromSeconds(seconds * _pace));
    }

    /// <summary>
    /// Before the flop he plays the better part of all first cards: more of them against few players and late in the
    /// round, fewer when others have raised whom he believes.
    /// </summary>
    MoveKind _BeforeFlop(Hand hand, HandPlayer me, TurnOptions options, long blind, bool isLast, double doubt)
    {
        var rank = FirstCards.Rank(me.Cards);
        var breadth = Math.Clamp(4.8 / hand.Players.Count, 0.6, 2.2) * (isLast ? 1.2 : 1);
        var loose = 1.25 - 0.7 * _caution;
        var (raising, calling) = _RaisesNow(hand) switch
        {
            0 => ((0.09 + 0.13 * _nerve) * breadth, (options.ToCall < blind ? 0.55 : 0.34) * loose * breadth),
            1 => ((0.02 + 0.04 * _nerve) * breadth, 0.32 * loose * breadth),
            _ => (0.012 + 0.015 * _nerve, 0.07 * loose * breadth),
        };
        if (options.ToCall > Huge * blind)
        {
            return FirstCards.Beaten(me.Cards) < _LeastForHuge(hand, me, options.ToCall / (double)blind, breadth, doubt) ? MoveKind.Fold
                : rank < raising && options.MayRaise ? MoveKind.Raise
                : MoveKind.Call;
        }
        calling *= Math.Clamp(1.25 - 0.045 * options.ToCall / blind, 0.25, 1) * (1 + doubt) * Math.Pow(0.8, _Callers(hand));
        raising *= 1 + 2 * doubt;
        return rank < raising && options.MayRaise && _random.Next(10) > 0 ? MoveKind.Raise
            : options.ToCall == 0 ? MoveKind.Check
            : rank < Math.Max(calling, raising) ? MoveKind.Call
            : MoveKind.Fold;
    }

    /// <summary>
    /// The part of all other first cards that his own have to beat before he calls a huge raise: more the larger it is, less
    /// against few players, against one who raises so with anything, and when he has much in the pot himself.
    /// </summary>
    double _LeastForHuge(Hand hand, HandPlayer me, double blinds, double breadth, double doubt) =>
        0.6 + 0.05 * Math.Min(1, (blinds - Huge) / 28) + 0.04 * _caution - 0.027 * breadth - 0.06 * doubt
            + 0.02 * (_RaisesNow(hand) - 1) + 0.03 * _Callers(hand) - 0.15 * me.Total / (me.Total + hand.Options.ToCall);

    /// <summary>He calls one who raises with anything when his own cards are good enough for that.</summary>
    bool _SeesThrough(Hand hand, HandPlayer me, HandPlayer[] others, double price, Func<int, double> boldnessOf)
    {
        if (_DoubtInRaise(hand, boldnessOf) == 0) return false;
        HandPlayer[] against = [.. others.Where(p => hand.Round.Any(m => m.Seat == p.Seat && m.Blind == BlindKind.None))];
        var risk = hand.Options.ToCall < me.Chips / 2 ? 0.08 : 0; // more bets will follow
        return _Chance(hand, me, against, boldnessOf) > price + 0.04 + 0.14 * _caution + risk;
    }

    /// <summary>Against few players one has to raise more often.</summary>
    static double _Doubt(Hand hand, double boldness) => Math.Clamp((boldness - Bold - 0.5 / hand.Players.Count) / BoldToWild, 0, 1);

    /// <summary>How little he believes the last raise, from 0 to 1.</summary>
    static double _DoubtInRaise(Hand hand, Func<int, double> boldnessOf) =>
        hand.Round.LastOrDefault(m => m.IsRaise) is { } raise ? _Doubt(hand, boldnessOf(raise.Seat)) : 0;

    MoveKind _Open(Hand hand, HandPlayer me, double chance, double fair, bool isLast)
    {
        var isStrong = chance > fair + (1 - fair) * (0.2 + 0.1 * _caution);
        var hasLed = hand.Rounds[^1].LastOrDefault(m => m.IsRaise)?.Seat == me.Seat;
        var bluff = fair < 0.3 ? 0 : 0.12 * (isLast ? 2 : 1) + (hasLed ? 0.4 : 0);
        return _random.NextDouble() < (isStrong ? 0.45 + 0.5 * _nerve : bluff * _nerve) ? MoveKind.Raise : MoveKind.Check;
    }

    MoveKind _Answer(Hand hand, TurnOptions options, double chance, double fair, double price, bool isLast)
    {
        var raises = _RaisesNow(hand);
        var strong = fair + (1 - fair) * (0.3 + 0.1 * _caution + 0.17 * raises);
        if (options.MayRaise && chance > strong && _random.NextDouble() < 0.3 + 0.55 * _nerve) return MoveKind.Raise;
        return chance > price + 0.01 + 0.09 * _caution - (isLast ? 0.02 : 0) ? MoveKind.Call : MoveKind.Fold;
    }

    /// <summary>How many have called the last raise.</summary>
    static int _Callers(Hand hand) => _RaisesNow(hand) == 0 ? 0
        : hand.Round.Reverse().TakeWhile(m => !m.IsRaise).Count(m => m.Kind == MoveKind.Call);

    /// <summary>
    /// By how many looks the cards of one who bets so much are better than his raises tell; most of all when few cards or none
    /// can help him any more.
    /// </summary>
    static int _BetterCards(Hand hand, double price) => hand.Board.Count == 0 ? 0
        : (int)Math.Round((hand.Board.Count == 3 ? 3 : 5) * Math.Max(0, price - LargeBet) / (Largest - LargeBet));

    static int _RaisesNow(Hand hand) => hand.Round.Count(m => m.IsRaise);

    (MoveKind Move, long Chips) _Size(Hand hand, TurnOptions options, double chance, double pot, long unit)
    {
        var size = hand.Board.Count == 0 ? 1.0 : 0.4;
        var step = Math.Max(options.RaiseStep, (pot + options.ToCall) * (size + 0.5 * _random.NextDouble()));
        var chips = options.ToCall + (long)Math.Ceiling(step / unit) * unit;
        if (chips < options.Most * 0.6) return (MoveKind.Raise, Math.Max(chips, options.LeastRaise));
        return chance > 0.68 ? (MoveKind.AllIn, 0)
            : options.ToCall == 0 ? (MoveKind.Check, 0)
            : (MoveKind.Call, 0);
    }

    /// <summary>
    /// His share of the pot on average, against hands that are better the more their players have raised: first cards that
    /// are worth it, or after the flop cards that go with the board. Who bets the pot or more has better ones still, and
    /// who always raises says nothing by it.
    /// </summary>
    double _Chance(Hand hand, HandPlayer me, HandPlayer[] others, Func<int, double> boldnessOf, int betterCards = 0)
    {
        var bettor = hand.Round.LastOrDefault(m => m.IsRaise)?.Seat;
        var disbelief = hand.Board.Count == 0 ? 1 : DoubtAfterFlop;
        var ranges = others.Take(MostOpponents).Select(p => (
            Looks: 1 + Math.Min(2, _Raises(hand, p.Seat, fromRound: 0)) + (p.Seat == bettor ? betterCards : 0),
            HasBet: _Raises(hand, p.Seat, fromRound: 1) > 0,
            Doubt: disbelief * _Doubt(hand, boldnessOf(p.Seat)))).ToArray();
        int[] unseen = [.. Enumerable.Range(1, Cards.Count).Except(me.Cards).Except(hand.Board)];
        var known = Cards.Bits([.. hand.Board]);
        var mine = Cards.Bits(me.Cards);
        var won = 0.0;
        for (var trial = 0; trial < Trials; trial++)
        {
            var drawn = 0;
            var board = known;
            for (var i = hand.Board.Count; i < 5; i++) board |= Cards.Bit(_Draw(unseen, ref drawn));
            var own = HandValue.Of(mine | board);
            var winners = 1;
            foreach (var (looks, hasBet, doubt) in ranges)
            {
                var isAnything = doubt > 0 && _random.NextDouble() < doubt;
                var pair = _BestPair(unseen, ref drawn, isAnything ? 1 : looks, hasBet && !isAnything ? known : 0);
                var comparison = HandValue.Of(pair | board).CompareTo(own);
                winners = comparison > 0 ? 0 : comparison == 0 ? winners + 1 : winners;
                if (winners == 0) break;
            }
            won += winners > 0 ? 1.0 / winners : 0;
        }

        // Each opponent beyond those played out takes his part, too.
        return won / Trials * Math.Pow(0.88, others.Length - ranges.Length);
    }

    static int _Raises(Hand hand, int seat, int fromRound) =>
        hand.AllRounds.Skip(fromRound).SelectMany(r => r).Count(m => m.Seat == seat && m.IsRaise);

    ulong _BestPair(int[] unseen, ref int drawn, int looks, ulong board)
    {
        ulong best = 0;
        var bestWorth = -1;
        for (; looks > 0; looks--)
        {
            var (a, b) = (_Draw(unseen, ref drawn), _Draw(unseen, ref drawn));
            var pair = Cards.Bit(a) | Cards.Bit(b);
            var worth = board == 0 ? FirstCards.Worth(a, b) : HandValue.Of(pair | board).Score;
            if (worth > bestWorth) (best, bestWorth) = (pair, worth);
        }
        return best;
    }

    int _Draw(int[] cards, ref int drawn)
    {
        var index = _random.Next(drawn, cards.Length);
        (cards[drawn], cards[index]) = (cards[index], cards[drawn]);
        return cards[drawn++];
    }
}
