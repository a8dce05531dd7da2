/*
 * Fills the list of promotions and sets up the promo code field that goes with it. _Render runs
 * once at the start and again when the player's stats change, so a promotion that Offers no longer
 * counts as active leaves the list.
 */
namespace Quillmoor.Economy;

public sealed record MarketPromosWidgetOptions : WidgetItemOptions;

/// <summary>Rewards for other things than money.</summary>
public sealed class MarketPromosWidgetCtrl : WidgetItemCtrl<MarketPromosWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly PromoCodeWidgetCtrl _promoCode = null!;

    protected override void _SetOptions(MarketPromosWidgetOptions options)
    {
        _promoCode.SetOptions(new PromoCodeWidgetOptions());
        _Render();
        Follow(User.instance.StatsChanged, _Render);
    }

    void _Render()
    {
        // Without the shelf item the list stays as it was.
        if (Items.instance.GetGroupItem("OFFERS_LIST", "PROMO_OFFERS_NEW_V1") is not { } shelf) return;
        var promotions = Items.instance.GetItemsListSortByOrder(shelf.data["C"]?["ol"] as JsonObject, shelf.itemId)
            .Select(entry => Items.instance.GetItem(entry.ItemId)).OfType<Items.ItemConf>().Where(Offers.IsOfferActive);
        _list.RenderItems(new DataListOptions { itemsList = [.. promotions], componentTemplate = R.data.marketV1.MarketPromoItem });
    }
}
