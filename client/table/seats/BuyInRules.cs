namespace Quillmoor.Table.Seats;

/// <summary>How many chips a player may bring to a table, in whole small blinds.</summary>
public sealed record BuyInRules(long Minimum, long Maximum, long SmallBlind)
{
    public static BuyInRules Of(Items.PokerTableInfo table) => new(table.minBuyIn, table.maxBuyIn, table.smallBlind);

    /// <param name="slider">From 0 for the least to 1 for the most.</param>
    public long AmountAt(double slider)
    {
        if (Maximum <= Minimum) return Maximum;
        var share = double.IsFinite(slider) ? Math.Clamp(slider, 0, 1) : 0.5;
        var amount = Minimum + (long)(share * (Maximum - Minimum));
        if (SmallBlind > 0) amount = amount / SmallBlind * SmallBlind;
        return Math.Clamp(amount, Minimum, Maximum);
    }

    /// <summary>A private table takes buddy chips first, then chips; what is missing must be got.</summary>
    public static (long Buddy, long Normal, long Missing) Pay(long amount, long buddyChips, long chips)
    {
        var buddy = Math.Min(amount, buddyChips);
        var normal = Math.Min(amount - buddy, chips);
        return (buddy, normal, amount - buddy - normal);
    }
}
