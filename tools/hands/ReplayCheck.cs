using Quillmoor.Server.Poker;
using Quillmoor.Table.Replays;

namespace Quillmoor.Tools.Hands;

/// <summary>
/// Watches a hand again by the rules of the game's replays, which know only its moves, and compares pots and stacks with the
/// dealer's.
/// </summary>
sealed class ReplayCheck(Hand hand, IEnumerable<(int Seat, long Chips)> stacks)
{
    readonly RecordedBets _bets = new(stacks.Select(stack => KeyValuePair.Create(stack.Seat, stack.Chips)));

    public void Note(HandMove? move)
    {
        if (move is not null) _bets.Move(HandJson.Move(move, time: 0));
    }

    /// <summary>A betting round is over, or the hand.</summary>
    public void OnRound()
    {
        _bets.EndRound();
        var (dealt, replayed) = (_Describe(hand.Pots().Select(pot => (pot.Chips, pot.Seats.ToArray()))), _Describe(_bets.ShareOut()));
        if (dealt != replayed) throw new WrongHandException($"the pots are {dealt}, and {replayed} in the replay\n{_DescribeMoves()}");
        long ChipsAfterReplay(HandPlayer player) => _bets.StackOf(player.Seat) + (hand.Result?.WonBy(player.Seat) ?? 0);
        if (hand.Players.FirstOrDefault(player => player.Chips != ChipsAfterReplay(player)) is { } wrong)
        {
            throw new WrongHandException($"seat {wrong.Seat} has {wrong.Chips} chips, "
                + $"and {_bets.StackOf(wrong.Seat)} and what it has won in the replay\n{_DescribeMoves()}");
        }
    }

    /// <summary>A line for each betting round.</summary>
    string _DescribeMoves() => string.Join("\n", hand.Rounds.Append([.. hand.Round])
        .Select(moves => string.Join(", ", moves.Select(move => $"{move.Seat} {move.Kind} {move.Chips}"))));

    static string _Describe(IEnumerable<(long Chips, int[] Seats)> pots) =>
        string.Join(" + ", pots.Select(pot => $"{pot.Chips} for {string.Join(' ', pot.Seats.Order())}"));
}
