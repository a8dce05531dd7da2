namespace Quillmoor.Table;

/// <summary>Between which sums the player may raise, and the steps of the slider.</summary>
public sealed record RaiseLimits(long Minimum, long Maximum, long Step)
{
    // the last tenth of the slider is all-in: one need not hit its very end
    const double AllInFrom = 0.9;

    /// <summary>True when the player can only go all-in.</summary>
    public bool IsAllInOnly => Minimum >= Maximum;

    /// <param name="options">What the player to act may do.</param>
    /// <param name="seatCash">His chips at the table.</param>
    /// <param name="table">The table type.</param>
    /// <param name="callAmount">The sum to call when it is chosen ahead of the turn.</param>
    public static RaiseLimits Of(PokerRoom.PlayerOptions options, long seatCash, Items.PokerTableInfo table, long? callAmount = null)
    {
        var maximum = options.maxRaiseAmount < 0 ? seatCash : options.maxRaiseAmount;
        return new RaiseLimits(Math.Min(LeastRaise(options, table, callAmount), maximum), maximum, Math.Max(1, table.smallBlind));
    }

    public static long LeastRaise(PokerRoom.PlayerOptions options, Items.PokerTableInfo table, long? callAmount = null) =>
        Math.Max(options.biggestRaiseDelta, table.bigBlind) + Math.Min(callAmount ?? options.callAmount, options.callAmount);

    public long AmountAt(double slider, bool snapsToEnd = true)
    {
        if (IsAllInOnly || snapsToEnd && slider > AllInFrom) return Maximum;
        var steps = (long)Math.Round(slider * (Maximum - Minimum) / Step, MidpointRounding.ToEven);
        var amount = steps * Step + Minimum;
        return Maximum - amount < Step ? Maximum : amount;
    }

    public double SliderOf(long amount) => IsAllInOnly ? 1 : (double)(Math.Clamp(amount, Minimum, Maximum) - Minimum) / (Maximum - Minimum);
}
