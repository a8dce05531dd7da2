namespace Quillmoor.Server.Poker;

public readonly record struct PotWin(int Seat, long Chips);

/// <summary>How a pot was paid: the rake and the wins add up to its chips.</summary>
public sealed record PaidPot(Pot Pot, long Rake, IReadOnlyList<PotWin> Wins);

/// <summary>A hand that was shown, with the five cards that count.</summary>
public sealed record ShownHand(HandValue Value, int[] Cards);

/// <summary>Who won what, and the hands of the showdown by seat: none when everybody else folded.</summary>
public sealed record HandResult(IReadOnlyList<PaidPot> Pots, IReadOnlyDictionary<int, ShownHand> Shown)
{
    /// <summary>What a seat gets of all pots.</summary>
    public long WonBy(int seat) => Pots.SelectMany(pot => pot.Wins).Where(win => win.Seat == seat).Sum(win => win.Chips);

    internal static HandResult Of(IReadOnlyList<HandPlayer> players, List<int> board, int firstSeat, HandRules rules)
    {
        HandPlayer[] live = [.. players.Where(p => !p.IsFolded)];
        Dictionary<int, ShownHand> shown = [];
        if (live.Length > 1)
        {
            foreach (var player in live)
            {
                int[] cards = [.. player.Cards, .. board];
                shown[player.Seat] = new ShownHand(HandValue.Of(cards), HandValue.BestFive(cards));
            }
        }

        // No flop, no drop.
        var rakeLeft = board.Count == 0 ? 0 : rules.RakeCap;
        List<PaidPot> paid = [];
        foreach (var pot in Pot.Share(players))
        {
            var rake = Math.Min(pot.Chips * rules.RakePercent / 100, rakeLeft);
            rakeLeft -= rake;
            paid.Add(new PaidPot(pot, rake, _Split(pot, pot.Chips - rake, shown, firstSeat)));
        }
        return new HandResult(paid, shown);
    }

    static List<PotWin> _Split(Pot pot, long chips, Dictionary<int, ShownHand> shown, int firstSeat)
    {
        int[] winners = [.. pot.Seats];
        if (shown.Count > 0)
        {
            var best = pot.Seats.Max(s => shown[s].Value);
            winners = [.. winners.Where(s => shown[s].Value == best)];
        }

        // Odd chips go one by one to the winners from the left of the button on.
        var inOrder = winners.Where(s => s >= firstSeat).Concat(winners.Where(s => s < firstSeat));
        var (each, odd) = Math.DivRem(chips, winners.Length);
        return [.. inOrder.Select((seat, i) => new PotWin(seat, each + (i < odd ? 1 : 0)))];
    }
}
