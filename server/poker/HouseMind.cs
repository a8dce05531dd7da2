namespace Quillmoor.Server.Poker;

/// <summary>
/// How one of the house's players thinks. He guesses his chances by playing the hand to its end many times in his
/// head, weighs them against the price and the size of the pot, and differs from the others in caution and nerve.
/// </summary>
sealed class HouseMind
{
    const int Trials = 240;
    const int MostOpponents = 4;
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

    public readonly record struct Decision(MoveKind Move, long Chips, TimeSpan Thinking);

    /// <summary>Decides for the player to act. He knows his own cards only.</summary>
    public Decision Decide(Hand hand, long unit)
    {
        HandPlayer me = hand.Player(hand.ToAct)!;
        TurnOptions options = hand.Options;
        HandPlayer[] others = [.. hand.Players.Where(p => p != me && !p.IsFolded)];
        double fair = 1.0 / (others.Length + 1);
        double chance = Chance(hand, me, others);
        double pot = hand.Players.Sum(p => p.Total);
        double price = options.ToCall / (pot + options.ToCall);
        bool isLast = !others.Any(p => p.Chips > 0 && p.Seat > me.Seat);

        MoveKind move = options.ToCall == 0
            ? Open(hand, chance, fair, isLast)
            : Answer(hand, options, chance, fair, price, isLast);
        long chips = 0;
        if (move == MoveKind.Raise)
        {
            (move, chips) = Size(options, chance, pot, unit);
        }

        double doubt = Math.Max(0, 1 - (Math.Abs(chance - Math.Max(price, fair)) * 6));
        double seconds = 0.8 + (1.1 * _random.NextDouble())
            + (move == MoveKind.Fold ? 0 : doubt * 2.2 * _random.NextDouble())
            + (move is MoveKind.Raise or MoveKind.AllIn ? 0.6 + _random.NextDouble() : 0)
            + (options.ToCall > me.Chips / 2 ? 1 + (1.5 * _random.NextDouble()) : 0);
        return new Decision(move, chips, TimeSpan.FromSeconds(seconds * _pace));
    }

    MoveKind Open(Hand hand, double chance, double fair, bool isLast)
    {
        bool isStrong = chance > fair + ((1 - fair) * (0.22 + (0.1 * _caution)));
        bool isBluff = hand.Board.Count > 0 && fair > 0.3 && _random.NextDouble() < 0.14 * _nerve * (isLast ? 2 : 1);
        return isBluff || (isStrong && _random.NextDouble() < 0.4 + (0.5 * _nerve)) ? MoveKind.Raise : MoveKind.Check;
    }

    MoveKind Answer(Hand hand, TurnOptions options, double chance, double fair, double price, bool isLast)
    {
        int raises = hand.Round.Count(m => m.Kind is MoveKind.Raise or MoveKind.AllIn && m.Blind == BlindKind.None);
        double strong = fair + ((1 - fair) * (0.3 + (0.1 * _caution) + (0.12 * raises)));
        if (options.MayRaise && chance > strong && _random.NextDouble() < 0.3 + (0.55 * _nerve))
        {
            return MoveKind.Raise;
        }

        // A cheap look at the flop asks for less than a call that commits him.
        double needed = hand.Board.Count == 0 && raises == 0
            ? fair * (0.82 + (0.4 * _caution) - (isLast ? 0.08 : 0))
            : price + 0.01 + (0.09 * _caution) - (isLast ? 0.02 : 0);
        return chance > needed ? MoveKind.Call : MoveKind.Fold;
    }

    (MoveKind Move, long Chips) Size(TurnOptions options, double chance, double pot, long unit)
    {
        double step = Math.Max(options.RaiseStep, (pot + options.ToCall) * (0.4 + (0.5 * _random.NextDouble())));
        long chips = options.ToCall + ((long)Math.Ceiling(step / unit) * unit);
        if (chips < options.Most * 0.6)
        {
            return (MoveKind.Raise, Math.Max(chips, options.LeastRaise));
        }

        return chance > 0.6 ? (MoveKind.AllIn, 0)
            : options.ToCall == 0 ? (MoveKind.Check, 0)
            : (MoveKind.Call, 0);
    }

    /// <summary>His share of the pot on average, against hands that are better the more their players have raised.</summary>
    double Chance(Hand hand, HandPlayer me, HandPlayer[] others)
    {
        int[] looks = [.. others.Take(MostOpponents).Select(p => 1 + Math.Min(2, Raises(hand, p.Seat)))];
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
            foreach (int look in looks)
            {
                int comparison = HandValue.Of(BestPair(unseen, ref drawn, look) | board).CompareTo(own);
                winners = comparison > 0 ? 0 : comparison == 0 && winners > 0 ? winners + 1 : winners;
                if (winners == 0)
                {
                    break;
                }
            }

            won += winners > 0 ? 1.0 / winners : 0;
        }

        // Each opponent beyond those played out takes his part, too.
        return won / Trials * Math.Pow(0.88, others.Length - looks.Length);
    }

    static int Raises(Hand hand, int seat) => hand.Rounds.SelectMany(r => r).Concat(hand.Round)
        .Count(m => m.Seat == seat && m.Blind == BlindKind.None && m.Kind is MoveKind.Raise or MoveKind.AllIn);

    ulong BestPair(int[] unseen, ref int drawn, int looks)
    {
        ulong best = 0;
        int bestWorth = -1;
        for (; looks > 0; looks--)
        {
            int a = Draw(unseen, ref drawn), b = Draw(unseen, ref drawn);
            int worth = Worth(a, b);
            if (worth > bestWorth)
            {
                (best, bestWorth) = (Cards.Bit(a) | Cards.Bit(b), worth);
            }
        }

        return best;
    }

    /// <summary>Tells better first cards from worse ones.</summary>
    static int Worth(int a, int b)
    {
        int high = Math.Max(Cards.Height(a), Cards.Height(b)), low = Math.Min(Cards.Height(a), Cards.Height(b));
        return high == low
            ? 24 + (3 * high)
            : (2 * high) + low + (Cards.Suit(a) == Cards.Suit(b) ? 4 : 0) + (high - low < 3 ? 2 : 0);
    }

    int Draw(int[] cards, ref int drawn)
    {
        int index = _random.Next(drawn, cards.Length);
        (cards[drawn], cards[index]) = (cards[index], cards[drawn]);
        return cards[drawn++];
    }
}
