namespace Quillmoor.Economy;

/// <summary>A deal of the market: chips, tokens or machine chips for VIP tokens.</summary>
public static class MarketDealItemCtrl
{
    /// <summary>Buys a deal some times at once; the callback tells whether it worked.</summary>
    public static void BuyInventoryItem(Items.ItemConf deal, long buyCount, Action<bool> callback)
    {
        if (buyCount < 1)
        {
            callback(true); // nothing is missing
            return;
        }
        var parameters = new Dictionary<string, string?> { ["iid"] = $"{deal.itemId}", ["c"] = $"{buyCount}" };
        IO.Api("inventory/buy_deal", parameters, reply =>
        {
            var isBought = Util.GetStr(reply.json, ["status"]) == IOResponse.ApiStatus.Success;
            if (!isBought) UIController.Flier(LocalizationHandler.GetLocaleByKey("flier/unable_to_buy"));
            callback(isBought);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });
    }
}
