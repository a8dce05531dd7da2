using Quillmoor.Economy.Market;

namespace Quillmoor.Economy;

public enum OfferKind { Limited, LevelUp }

/// <summary>An offer for real money that ends soon: which pack it sells, and until when.</summary>
/// <param name="Kind">What made it come.</param>
/// <param name="Offer">The offer in the catalogue.</param>
/// <param name="Pack">What it sells.</param>
/// <param name="End">Its last second.</param>
/// <param name="FormerPrice">How many times as much the pack is worth; 0 for no comparison.</param>
public sealed record RunningOffer(OfferKind Kind, Items.ItemConf Offer, TokenPack Pack, long End, long FormerPrice)
{
    internal const string Limited = "LIMITED_OFFER";

    /// <summary>The one that runs now for this player, or null.</summary>
    public static RunningOffer? Find(OfferKind kind)
    {
        var offer = kind == OfferKind.Limited ? Offers.IfSold(Items.instance.GetGroupItem("SALES", Limited)) : _FindForLevel();
        if (offer is null) return null;
        var settings = offer.Settings;
        if (Items.instance.GetItem(settings.Text("liap"))?.As(TokenPack.Read) is not { } pack) return null;
        var end = kind == OfferKind.Limited ? _EndOfLimited(offer, pack) : offer.As(OfferTerms.Read).EndFor(Offers.Stored(offer));
        return end - (long)User.Now >= 1 ? new(kind, offer, pack, end!.Value, settings.Long("op", 0)) : null;
    }

    /// <summary>The foremost offer that a new level has brought.</summary>
    static Items.ItemConf? _FindForLevel() => Items.instance.GetGroupItem("OFFERS_LIST", "LEVEL_UP_OFFERS") is not { } list ? null
        : Items.instance.GetItemsListSortByOrder(list.Settings["ol"] as JsonObject, list.itemId)
            .Select(entry => Offers.IfSold(Items.instance.GetItem(entry.ItemId)))
            .FirstOrDefault(offer => offer is not null);

    /// <summary>The pack may name another offer to end with. Once that one is taken it is over, too.</summary>
    static long? _EndOfLimited(Items.ItemConf offer, TokenPack pack)
    {
        var linked = CatalogueFields.ReferredItem(pack.Item.Settings.Text("lnoff")) is { } id ? Items.instance.GetItem(id) : offer;
        return linked is not null && (Offers.Stored(linked) ?? 0) == 0 ? linked.As(OfferTerms.Read).End : null;
    }

    public long SecondsLeft => End - (long)User.Now;

    public string TimeLeft => Util.TimeLeft(End);

    /// <summary>The level that has brought it: the player may have gone on since.</summary>
    public long Level => Offer.Settings.Long("lrq", User.instance.stats.level);

    public string Title => Kind == OfferKind.LevelUp
        ? Term("market/level_offer", ("level", $"{Level:N0}"))
        : LocalizationHandler.GetLocaleDynaConf(Offer, "n");
}
