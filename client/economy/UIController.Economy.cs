using Quillmoor.Economy;
using Quillmoor.Economy.Market;
using Quillmoor.Economy.Promotions;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Opens the market. Where no store is it has deals only.</summary>
    /// <param name="selectedTab">"purchase" for VIP tokens, "deals", or "offers" for what is free.</param>
    /// <param name="noQueue">Opens it over what is open, to which the player comes back.</param>
    /// <param name="callback">Called when the market has closed.</param>
    public static void ShowMarketWindow(string selectedTab, bool noQueue = false, Action? callback = null)
    {
        if (!noQueue) MetroOverlayManager.instance.CloseActiveWindow();
        var (hasLimited, hasLevelUp) = (RunningOffer.Find(OfferKind.Limited) is not null, RunningOffer.Find(OfferKind.LevelUp) is not null);
        List<ClosableWindowOptionsWidget> onTop = [];
        if (hasLimited) onTop.Add(new(R.data.commonMarket.LimitedOfferWidget, new LimitedOfferWidgetOptions(IsFirst: true)));
        if (hasLevelUp) onTop.Add(new(R.data.commonMarket.LevelUpOfferWidget, new LevelUpOfferWidgetOptions(IsFirst: !hasLimited)));
        if (SalesWidgetCtrl.Reasons.Count > 0) onTop.Add(new(R.data.marketV1.SalesWidget, new SalesWidgetOptions()));

        List<TabsWidgetTabOptions> tabs = [];
        if (Util.IsPlatformStorePurchasable())
        {
            tabs.Add(_Tab("purchase", "common/vip_tokens_text",
                [.. onTop, new(R.data.marketV1.MarketListWidget, new MarketListWidgetOptions())]));
        }
        tabs.Add(_Tab("deals", "market/deals", [.. onTop, new(R.data.marketV1.MarketDealsWidget, new MarketDealsWidgetOptions())]));
        tabs.Add(_Tab("offers", "common/free_text", [.. onTop, new(R.data.marketV1.MarketPromosWidget, new MarketPromosWidgetOptions())]));
        WindowOverlayManager.instance.ShowWindow(R.data.marketV1.MarketWindow, new MarketWindowOptions
        {
            windowId = "Market",
            title = Term("lobby/market"),
            noQueue = noQueue,
            onGone = callback,
            closableOnExitButton = true,
            tabsWidgetOptions = new TabsWidgetOptions { buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft, buttons = tabs },
        });

        TabsWidgetTabOptions _Tab(string id, string term, IReadOnlyList<ClosableWindowOptionsWidget> widgets) => new()
        {
            buttonId = id, text = Util.ToTitleCase(Term(term)), selected = id == selectedTab, widgets = widgets,
            analyticsEvent = "tap_market_window", analyticsId = "tap_" + id,
        };
    }

    /// <summary>Tells the player that his VIP tokens don't suffice, and leads him to more: where none are sold, to what is free.</summary>
    /// <param name="message">What he needs them for.</param>
    /// <param name="life">When it ends, nobody wants to know any more.</param>
    /// <returns>Whether he looks for more.</returns>
    public static async Task<bool> OfferTokens(string message, CancellationToken life = default)
    {
        var (tab, wayOn) = Util.IsPlatformStorePurchasable() ? ("purchase", "confirm/get_vip_tokens") : ("offers", "market/show_free");
        if (tab == "offers") message += "\n" + Term("market/no_store");
        if (!await Confirm(Term("common/too_bad"), message, Term(wayOn), life: life)) return false;
        if (MarketWindowCtrl.instance is { IsVisible: true } market) market.ShowTab(tab);
        else ShowMarketWindow(tab, noQueue: true); // over the window in which something was too dear
        return true;
    }

    /// <summary>The chips that were saved while playing.</summary>
    public static void ShowPiggyBankStatsPupupWindow(bool noQueue = false)
    {
        MetroOverlayManager.instance.CloseActiveWindow();
        WindowOverlayManager.instance.ShowWindow(R.data.piggyBank.PiggyBankStatsWindow, new PiggyBankStatsWindowOptions
        {
            windowId = "PiggyBankStatsWindow", noQueue = noQueue, closableOnExitButton = true,
        });
    }

    /// <summary>The piggy bank breaks, and shows what was in it. The callback runs when that has been seen.</summary>
    public static void ShowPiggyBankRewardPopUpWindow(bool noQueue, long rewardCoin, long bonusCoin, Action? callback = null) =>
        WindowOverlayManager.instance.ShowWindow(R.data.piggyBank.PiggyBankRewardWindow, new PiggyBankRewardWindowOptions
        {
            rewardCoin = rewardCoin, bonusCoin = bonusCoin,
            windowId = "PiggyBankBreakWindow", noQueue = noQueue, closableOnExitButton = true, onGone = callback,
        });

    /// <summary>Tells who has never bought anything what comes on top the first time.</summary>
    public static void ShowFirstPurchaseOfferWindow() =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.FirstPurchaseOfferWindow, new FirstPurchaseOfferWindowOptions
        {
            windowId = "FirstPurchaseOffer", title = Term("market/first_purchase_offer"), closableOnExitButton = true,
        });

    /// <summary>Shows the offer of these days, if it still runs.</summary>
    public static void ShowLimitedOfferPupupWindow()
    {
        if (RunningOffer.Find(OfferKind.Limited) is null) return;
        WindowOverlayManager.instance.ShowWindow(R.data.commonMarket.LimitedOfferWindow, new LimitedOfferWindowOptions
        {
            windowId = "LimitedOfferWindow", noQueue = true, closableOnExitButton = true,
        });
    }

    /// <summary>Shows what a new level has brought, if it still runs.</summary>
    public static void ShowLevelOfferPupupWindow()
    {
        if (RunningOffer.Find(OfferKind.LevelUp) is null) return;
        WindowOverlayManager.instance.ShowWindow(R.data.commonMarket.LevelUpOfferWindow, new LevelUpOfferWindowOptions
        {
            windowId = "LevelUpOfferWindow", noQueue = true, closableOnExitButton = true,
        });
    }
}
