/*
 * Declares templates in two groups: popups for promotion windows, which UIController shows through
 * WindowOverlayManager, and marketV1 for the pieces of the market's promotions view. The type
 * argument names the controller.
 */
using Quillmoor.Economy.Promotions;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<AppPromoPopupWindowCtrl> AppPromoPopupWindow { get; } = new();
            public static ViewTemplate<MilestoneOfferWindowCtrl> MilestoneOfferWindow { get; } = new();
            public static ViewTemplate<SpecialOfferPopupWindowCtrl> SpecialOfferPopupWindow { get; } = new();
            public static ViewTemplate<UrlPromoWindowCtrl> UrlPromoWindow { get; } = new();
            public static ViewTemplate<GooglePlayGamesOfferWindowCtrl> GooglePlayGamesOfferWindow { get; } = new();
        }

        public static partial class marketV1
        {
            public static ViewTemplate<MarketPromosWidgetCtrl> MarketPromosWidget { get; } = new();
            /// <summary>
            /// MarketPromosWidgetCtrl passes this as componentTemplate, to draw a tile for each
            /// promotion.
            /// </summary>
            public static ViewTemplate<MarketPromoItemCtrl> MarketPromoItem { get; } = new();
            /// <summary>
            /// MarketPromosWidgetCtrl._Pick puts this beside the list for any promotion but
            /// PROMO_CODE, which gets PromoCodeWidget.
            /// </summary>
            public static ViewTemplate<MarketPromoItemWidgetCtrl> MarketPromoItemWidget { get; } = new();
            public static ViewTemplate<MarketPromoItemWidgetButtonCtrl> MarketPromoItemWidgetButton { get; } = new();
            public static ViewTemplate<PromoCodeWidgetCtrl> PromoCodeWidget { get; } = new();
        }
    }
}
