/*
 * Lists what VIP tokens can buy: it reads the DEALS group of the catalogue into deals and hands
 * them to the list, one MarketDealItem for each.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Market;

public sealed record MarketDealsWidgetOptions : WidgetItemOptions;

/// <summary>What there is for VIP tokens.</summary>
public sealed class MarketDealsWidgetCtrl : WidgetItemCtrl<MarketDealsWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _label = null!;

    protected override void _SetOptions(MarketDealsWidgetOptions options)
    {
        _label.IsVisible = !Util.IsPlatformStorePurchasable();
        // The filter on IsSold also keeps a price of 0 away from the rows, where PacksAt divides
        // by it.
        var deals = (Items.instance.GetGroup("DEALS")?.items ?? [])
            .Select(item => item.As(TokenDeal.Read))
            .Where(deal => deal.IsSold)
            .OrderByDescending(deal => deal.Order);
        _list.RenderItems(new DataListOptions { itemsList = [.. deals], componentTemplate = R.data.marketV1.MarketDealItem });
    }
}
