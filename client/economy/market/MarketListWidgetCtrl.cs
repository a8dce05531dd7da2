/*
 * Fills a list with the packs sold for money, in the order that GetItemsListSortByOrder returns
 * them.
 */
namespace Quillmoor.Economy.Market;

public sealed record MarketListWidgetOptions : WidgetItemOptions;

/// <summary>The packs of VIP tokens.</summary>
public sealed class MarketListWidgetCtrl : WidgetItemCtrl<MarketListWidgetOptions>
{
    /// <summary>The store's own pack to try it with.</summary>
    const string TestPack = "android.test.purchased";

    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(MarketListWidgetOptions options)
    {
        _Render();
        // The rows' bonuses depend on the number and time of the player's purchases, so a change
        // of either kind renders them again.
        Follow(User.instance.StatsChanged, _Render);
        Follow(User.instance.InfoChanged, _Render);
    }

    void _Render()
    {
        if (Items.instance.GetGroupItem("OFFERS_LIST", "PURCHASES") is not { } shelf) return;
        // TokenPack.Read negates the catalogue's "rm": -4.99 there gives 4.99 dollars and passes,
        // while a missing or positive entry is left out.
        var packs = Items.instance.GetItemsListSortByOrder(shelf.Settings["ol"] as JsonObject, shelf.itemId)
            .Select(entry => Items.instance.GetItem(entry.ItemId)?.As(TokenPack.Read)).OfType<TokenPack>()
            .Where(pack => pack.Tokens > 0 && pack.Dollars > 0 && (pack.StoreId != TestPack || __Config.IS_DEV_BUILD));
        _list.RenderItems(new DataListOptions { itemsList = [.. packs], componentTemplate = R.data.marketV1.MarketListItem });
    }
}
