using Quillmoor.Economy.Market;

namespace Quillmoor.Table.Seats;

// Chips for a player who has too few for what he wants to do.
partial class PokerRejoinWindowCtrl
{
    /// <summary>Offers to turn VIP tokens into the chips that are missing.</summary>
    /// <param name="chipsNeeded">What the player must have.</param>
    /// <param name="callback">Called after a purchase was tried, with its result; at once when he has enough.</param>
    public static void ShowBuyChipOption(long chipsNeeded, Action<bool> callback)
    {
        var missing = chipsNeeded - User.instance.stats.cash;
        if (missing <= 0)
        {
            callback(true);
            return;
        }
        if (Items.instance.GetGroupItem("DEALS", "CHIP_REFILL") is not { } deal) return;
        var price = -deal.Price.Long("sc", 0);
        var perPack = Math.Max(1, JsonFields.ToLong(deal.Goods.FirstOrDefault().Value) ?? 1);
        var packs = (missing + perPack - 1) / perPack;
        Dictionary<string, string?> words = new()
        {
            ["VIPTokens"] = Items.instance.GetPropertyName("sc"),
            ["VIPTokensCount"] = $"{packs * price:N0}",
            ["chipCount"] = $"{perPack * packs:N0}",
            ["chips"] = Items.instance.GetPropertyName("c"),
        };
        MainSteps.Run(async life =>
        {
            if (User.instance.stats.specialCash < packs * price)
            {
                await UIController.OfferTokens(LocalizationHandler.GetLocaleWithParams("common/not_enough_token_for_chip", words), life);
                return;
            }
            var question = LocalizationHandler.GetLocaleWithParams("common/buy_chips_for_tokens", words);
            if (!await UIController.Confirm(Term("common/needs_refill"), question, Term("market/buy"))) return;
            var hasEnough = User.instance.stats.cash >= chipsNeeded; // what he has bought before may have come while he read
            MarketDealItemCtrl.BuyInventoryItem(deal, hasEnough ? 0 : packs, callback);
        });
    }
}
