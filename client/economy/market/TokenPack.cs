using System.Globalization;

namespace Quillmoor.Economy.Market;

/// <summary>What is sold for real money: VIP tokens, and in offers chips besides them.</summary>
/// <param name="Item">Its entry in the catalogue.</param>
/// <param name="StoreId">Its name in the store.</param>
/// <param name="Dollars">What it costs where the store names no price.</param>
/// <param name="Tokens">The tokens in it.</param>
/// <param name="Chips">The chips in it.</param>
/// <param name="MostForRepeat">The most that a repeated purchase adds.</param>
/// <param name="SaleTokens">What a sale adds.</param>
/// <param name="IsSpecial">Shown before the others.</param>
/// <param name="IsFreeOfVideos">Brings rewards without videos for some time.</param>
public sealed record TokenPack(
    Items.ItemConf Item, string StoreId, decimal Dollars, long Tokens, long Chips,
    long MostForRepeat, long SaleTokens, bool IsSpecial, bool IsFreeOfVideos)
{
    public static TokenPack Read(Items.ItemConf item)
    {
        var (settings, price, gain) = (item.Settings, item.Price, item.Goods);
        var dollars = decimal.TryParse(price.Text("rm"), NumberStyles.Number, CultureInfo.InvariantCulture, out var cost) ? -cost : 0;
        return new(item, settings.Text("prid", ""), dollars,
            Tokens: gain.Long("sc", 0), Chips: gain.Long("c", 0), MostForRepeat: gain.Long("npo", 0),
            SaleTokens: item.data["OB"]?["dbupe"].Long("sc") ?? 0,
            IsSpecial: settings.Long("isvp", 0) == 1, IsFreeOfVideos: item.name.StartsWith("NOAD_PACK_", StringComparison.Ordinal));
    }

    /// <summary>The extra tokens that a player gets with the pack now, the largest reason first.</summary>
    public IReadOnlyList<PackBonus> BonusesFor(PackBuyer buyer)
    {
        List<PackBonus> bonuses = [];
        if (buyer.Purchases == 0) bonuses.Add(new(PackBonusKind.First, buyer.FirstBonus));
        if (buyer.Now < buyer.RepeatUntil)
            bonuses.Add(new(PackBonusKind.Repeat, Math.Min(MostForRepeat, buyer.RepeatBonus), buyer.RepeatUntil));
        if (buyer.SaleUntil > 0) bonuses.Add(new(PackBonusKind.Sale, SaleTokens, buyer.SaleUntil));
        bonuses.Add(new(PackBonusKind.League, (long)Math.Ceiling(buyer.LeaguePercent * Tokens / 100)));
        return [.. bonuses.Where(bonus => bonus.Tokens > 0).OrderByDescending(bonus => bonus.Tokens)];
    }
}

public enum PackBonusKind { First, Repeat, Sale, League }

/// <param name="Kind">What it is given for.</param>
/// <param name="Tokens">How much.</param>
/// <param name="Until">Its last second, or 0.</param>
public readonly record struct PackBonus(PackBonusKind Kind, long Tokens, long Until = 0);

/// <summary>What of a player counts for the extra tokens of a pack.</summary>
public readonly record struct PackBuyer(
    long Now, long Purchases, long FirstBonus, long RepeatUntil, long RepeatBonus, long SaleUntil, decimal LeaguePercent);
