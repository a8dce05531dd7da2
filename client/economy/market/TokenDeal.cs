namespace Quillmoor.Economy.Market;

/// <summary>What is sold for VIP tokens: chips, or chips for a machine. Several packs of it can be bought at once.</summary>
/// <param name="Item">Its entry in the catalogue.</param>
/// <param name="Price">The tokens for one pack.</param>
/// <param name="Currency">What is in it, "c" for chips.</param>
/// <param name="Amount">How much of that.</param>
/// <param name="Order">The highest comes first.</param>
public sealed record TokenDeal(Items.ItemConf Item, long Price, string Currency, long Amount, long Order)
{
    const int MostPacks = 500, PacksToDreamOf = 10;

    public static TokenDeal Read(Items.ItemConf item)
    {
        var price = -item.Price.Long("sc", 0);
        var gain = item.Goods.FirstOrDefault();
        return new(item, price, gain.Key ?? "", JsonFields.ToLong(gain.Value) ?? 0, item.Settings.Long("o", 0));
    }

    /// <summary>False for an entry that lacks its price or what it sells.</summary>
    public bool IsSold => Price > 0 && Amount > 0;

    /// <summary>How many packs a place of the slider stands for. Who can pay for few may look at ten.</summary>
    /// <param name="share">From 0 to 1.</param>
    /// <param name="tokens">What the player has.</param>
    public long PacksAt(double share, long tokens)
    {
        var most = Math.Clamp(tokens / Price, 1, MostPacks);
        return Math.Max(1, (long)Math.Round(share * Math.Max(most, PacksToDreamOf), MidpointRounding.ToEven));
    }
}
