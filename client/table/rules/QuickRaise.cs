namespace Quillmoor.Table;

/// <summary>A raise with one press.</summary>
/// <param name="Amount">The chips put in.</param>
/// <param name="Times">How many times the blind or the last raise it is; 0 for all in.</param>
/// <param name="Unit">How much that is.</param>
/// <param name="IsFacingRaise">It counts raises on top of what is bet, and not blinds.</param>
public sealed record QuickRaise(long Amount, long Times = 0, long Unit = 0, bool IsFacingRaise = false)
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
        var from = isFacingRaise ? call : 0;
        var isShort = most < mostOfOthers;
        var times = Math.Min(MostTimes, (Math.Min(most, mostOfOthers) - from) / unit);

        QuickRaise allIn = new(most);
        QuickRaise Raise(long count) => from + count * unit is var amount && amount < most
            ? new QuickRaise(amount, count, unit, isFacingRaise)
            : allIn;

        QuickRaise[] raises = times switch
        {
            <= 1 => [isShort ? allIn : Raise(2)],
            <= 3 => isFacingRaise && !isShort ? [Raise(times)] : [Raise(times), allIn],
            _ => [Raise(times / 2), most >= (times + 1) * unit ? Raise(times) : allIn],
        };
        return [.. raises.DistinctBy(raise => raise.Amount)];
    }

    /// <summary>How a sum comes about, as in "Bet of 1,000 + 5× the last raise (800)"; null for all in.</summary>
    /// <param name="sum">What he raises to, with all that he has put in.</param>
    public string? Explain(long sum)
    {
        if (Times == 0) return null;
        var (rest, unit) = (Util.FormatTableChips(sum - Times * Unit), Util.FormatTableChips(Unit));
        if (IsFacingRaise) return Term("room/raise_reckoning", ("bet", rest), ("times", $"{Times:N0}"), ("raise", unit));
        return $"{(sum > Times * Unit ? $"{rest} + " : "")}{Times:N0}× {Term("room/blind")} {unit}";
    }

    /// <summary>The most chips that another player who hasn't folded can put in, -1 when there is none.</summary>
    public static long MostOfOthers(PokerRoom.Data data, string userId)
    {
        var most = -1L;
        foreach (var (seatId, player) in data.game.players.list)
        {
            if (player.status == PokerRoom.PlayerInfo.Folded || !data.seats.list.TryGetValue(seatId, out var seat) || seat.userId == userId) continue;
            most = Math.Max(most, seat.cash + data.game.moves.BetOf(seatId));
        }
        return most;
    }
}
