using Quillmoor.Table.Model;
using static Quillmoor.Table.Model.PokerRoom.PlayerOptions;

namespace Quillmoor.Table.Moves;

/// <summary>Between which sums the player may raise, and the steps of the slider.</summary>
/// <param name="Minimum">The least that a raise puts in, the call included.</param>
/// <param name="Maximum">All that he can put in.</param>
/// <param name="Step">By how much the slider moves.</param>
public sealed record RaiseLimits(long Minimum, long Maximum, long Step)
{
    // the last tenth of the slider is all-in: one need not hit its very end
    const double AllInFrom = 0.9;

    /// <summary>True when the player can only go all-in.</summary>
    public bool IsAllInOnly => Minimum >= Maximum;

    /// <param name="options">What the player to act may do.</param>
    /// <param name="seatCash">His chips at the table.</param>
    /// <param name="blinds">What they cost now.</param>
    public static RaiseLimits Of(PokerRoom.PlayerOptions options, long seatCash, Blinds blinds)
    {
        var maximum = options.maxRaiseAmount < 0 ? seatCash : options.maxRaiseAmount;
        var least = Math.Max(options.biggestRaiseDelta, blinds.Big) + options.callAmount;
        return new RaiseLimits(Math.Min(least, maximum), maximum, Math.Max(1, blinds.Small));
    }

    /// <summary>
    /// False when the others are all-in for no more than a call, or when a short all-in has not opened the betting again.
    /// </summary>
    public static bool MayRaise(PokerRoom.PlayerOptions options) =>
        options.action is CallOrRaise or CheckOrRaise && (options.maxRaiseAmount < 0 || options.maxRaiseAmount > options.callAmount);

    public long AmountAt(double slider, bool snapsToEnd = true)
    {
        if (IsAllInOnly || snapsToEnd && slider > AllInFrom) return Maximum;
        var steps = (long)Math.Round(slider * (Maximum - Minimum) / Step, MidpointRounding.ToEven);
        var amount = steps * Step + Minimum;
        return Maximum - amount < Step ? Maximum : amount;
    }

    public double SliderOf(long amount) => IsAllInOnly ? 1 : (double)(Math.Clamp(amount, Minimum, Maximum) - Minimum) / (Maximum - Minimum);
}
