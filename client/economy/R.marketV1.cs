/*
 * Holds the view templates of the market, its lists and their items, beside those of the piggy
 * bank and the running offers. Each is created once and names its control class in the type
 * argument, which binds the two together. UIController.ShowMarketWindow sorts the widgets into
 * tabs and opens the market window with them.
 */
using Quillmoor.Economy;
using Quillmoor.Economy.Promotions;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class marketV1
        {
            public static ViewTemplate<MarketWindowCtrl> MarketWindow { get; } = new();
            /// <summary>
            /// Goes only into the purchase tab, which exists where
            /// Util.IsPlatformStorePurchasable() is true.
            /// </summary>
            public static ViewTemplate<MarketListWidgetCtrl> MarketListWidget { get; } = new();
            public static ViewTemplate<MarketListItemCtrl> MarketListItem { get; } = new();
            /// <summary>
            /// Stands above each tab's own content when SalesWidgetCtrl.Reasons has an entry.
            /// </summary>
            public static ViewTemplate<SalesWidgetCtrl> SalesWidget { get; } = new();
            public static ViewTemplate<MarketDealsWidgetCtrl> MarketDealsWidget { get; } = new();
            public static ViewTemplate<MarketDealItemCtrl> MarketDealItem { get; } = new();
            public static ViewTemplate<MarketPromosWidgetCtrl> MarketPromosWidget { get; } = new();
            public static ViewTemplate<MarketPromoItemCtrl> MarketPromoItem { get; } = new();
            public static ViewTemplate<MarketPromoItemWidgetCtrl> MarketPromoItemWidget { get; } = new();
            public static ViewTemplate<MarketPromoItemWidgetButtonCtrl> MarketPromoItemWidgetButton { get; } = new();
            public static ViewTemplate<PromoCodeWidgetCtrl> PromoCodeWidget { get; } = new();
        }

        public static partial class piggyBank
        {
            public static ViewTemplate<PiggyBankStatsWindowCtrl> PiggyBankStatsWindow { get; } = new();
            public static ViewTemplate<PiggyBankRewardWindowCtrl> PiggyBankRewardWindow { get; } = new();
        }

        public static partial class commonMarket
        {
            public static ViewTemplate<LimitedOfferWidgetCtrl> LimitedOfferWidget { get; } = new();
            public static ViewTemplate<LimitedOfferWindowCtrl> LimitedOfferWindow { get; } = new();
            /// <summary>
            /// Marked as first only when no limited offer runs, as that one is placed above it.
            /// </summary>
            public static ViewTemplate<LevelUpOfferWidgetCtrl> LevelUpOfferWidget { get; } = new();
            public static ViewTemplate<LevelUpOfferWindowCtrl> LevelUpOfferWindow { get; } = new();
        }
    }
}
