/*
 * Holds the view templates of the market's window, widgets and rows; static initialisers make each
 * one once, so whoever names a template, as both lists do for their rows, gets the same instance
 * every time.
 */
using Quillmoor.Economy.Market;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class marketV1
        {
            public static ViewTemplate<MarketWindowCtrl> MarketWindow { get; } = new();
            public static ViewTemplate<MarketListWidgetCtrl> MarketListWidget { get; } = new();
            public static ViewTemplate<MarketListItemCtrl> MarketListItem { get; } = new();
            public static ViewTemplate<SalesWidgetCtrl> SalesWidget { get; } = new();
            public static ViewTemplate<MarketDealsWidgetCtrl> MarketDealsWidget { get; } = new();
            public static ViewTemplate<MarketDealItemCtrl> MarketDealItem { get; } = new();
        }
    }
}
