/*
 * Declares view templates for video and promotion windows under R.data.popups, each tied by its
 * type argument to its controller. A property is filled once, when the class is initialised, so
 * whoever reads it gets the same template object. UIController hands such templates to
 * WindowOverlayManager.ShowWindow together with the window's options.
 */
using Quillmoor.Economy;
using Quillmoor.Economy.Promotions;
using Quillmoor.Economy.Videos;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<VideoRewardWindowCtrl> VideoRewardWindow { get; } = new();
            /// <summary>
            /// One step within a round of videos: its controller is a plain BaseComponent, not a
            /// window.
            /// </summary>
            public static ViewTemplate<AdProgressionItemCtrl> AdProgressionItem { get; } = new();
            public static ViewTemplate<TrialVideoWindowCtrl> TrialVideoWindow { get; } = new();
            public static ViewTemplate<FirstPurchaseOfferWindowCtrl> FirstPurchaseOfferWindow { get; } = new();
            public static ViewTemplate<AppPromoPopupWindowCtrl> AppPromoPopupWindow { get; } = new();
            public static ViewTemplate<MilestoneOfferWindowCtrl> MilestoneOfferWindow { get; } = new();
            public static ViewTemplate<SpecialOfferPopupWindowCtrl> SpecialOfferPopupWindow { get; } = new();
            public static ViewTemplate<UrlPromoWindowCtrl> UrlPromoWindow { get; } = new();
            public static ViewTemplate<GooglePlayGamesOfferWindowCtrl> GooglePlayGamesOfferWindow { get; } = new();
        }
    }
}
