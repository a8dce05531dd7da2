using Quillmoor.Table.Model;

namespace Quillmoor.Table.Moves;

/// <summary>A raise with one press.</summary>
/// <param name="Amount">The chips put in.</param>
/// <param name="Label">What it is: "5× Blind", "All in".</param>
public sealed record QuickRaise(long Amount, string Label)
{
    const int MostTimes = 10;

    /// <summary>One or two sums that make sense for the chips that are left.</summary>
    /// <param name="options">What the player to act may do.</param>
    /// <param name="bigBlind">The big blind of the table.</param>
    /// <param name="mostOfOthers">The most chips that any other player in the hand has, with what he has bet in this round.</param>
    public static IReadOnlyList<QuickRaise> For(PokerRoom.PlayerOptions options, long bigBlind, long mostOfOthers)
    {
        bigBlind = Math.Max(1, bigBlind);
        var (most, call) = (options.maxRaiseAmount, options.callAmount);
        var isFacingRaise = call > bigBlind;
        var unit = isFacingRaise ? Math.Max(options.biggestRaiseDelta, bigBlind) : bigBlind;
        var (from, term) = isFacingRaise ? (call, "room/did_raise") : (0L, "room/blind");
        var isShort = most < mostOfOthers;
        var times = Math.Min(MostTimes, (Math.Min(most, mostOfOthers) - from) / unit);

        QuickRaise allIn = new(most, Term("room/all_in"));
        QuickRaise Times(long count) => from + count * unit is var amount && amount < most
            ? new QuickRaise(amount, $"{count}× {Term(term)}")
            : allIn;

        QuickRaise[] raises = times switch
        {
            <= 1 => [isShort ? allIn : Times(2)],
            <= 3 => isFacingRaise && !isShort ? [Times(times)] : [Times(times), allIn],
            _ => [Times(times / 2), most >= (times + 1) * unit ? Times(times) : allIn],
        };
        return [.. raises.DistinctBy(raise => raise.Amount)];
    }

    /// <summary>The most chips that another player of the hand can put in, -1 when there is none.</summary>
    public static long MostOfOthers(PokerRoom.Data data, string userId)
    {
        var most = -1L;
        foreach (var seatId in data.game.players.list.Keys)
        {
            if (!data.seats.list.TryGetValue(seatId, out var seat) || seat.userId == userId) continue;
            most = Math.Max(most, seat.cash + data.game.moves.BetOf(seatId));
        }
        return most;
    }
}
