using Quillmoor.Economy;
using Quillmoor.Economy.Promotions;
using Quillmoor.Economy.Videos;

namespace Quillmoor.Scene;

// What the player gets for other things than money.
partial class UIController
{
    /// <summary>Chips for videos.</summary>
    public static void ShowVideoRewardWindow(bool noQueue, bool closeAfterOne, bool showFirstVideoAutomatically) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.VideoRewardWindow, new VideoRewardWindowOptions
        {
            windowId = "VideoReward", title = Term("market/videos_title"), noQueue = noQueue, closableOnExitButton = true,
            closeAfterOne = closeAfterOne, showFirstVideoAutomatically = showFirstVideoAutomatically,
        });

    /// <summary>Sends the player to another app, page or channel, for a reward.</summary>
    public static void ShowAppPromoPupupWindow(Items.ItemConf item, bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.AppPromoPopupWindow, new AppPromoPopupWindowOptions
        {
            itemConf = item, windowId = "AppPromoPopup", noQueue = noQueue, closableOnExitButton = true,
        });

    /// <summary>A gift for all players that ends soon.</summary>
    public static void ShowMilestoneOfferWindow(Items.ItemConf item) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.MilestoneOfferWindow, new MilestoneOfferWindowOptions
        {
            milestoneOfferConf = item, windowId = "MilestoneOffer", closableOnExitButton = true,
        });

    /// <summary>A gift that is there once, if it is open to the player.</summary>
    public static void ShowSpecialOffer(string offerName)
    {
        if (!Offers.IsOfferActive(offerName)) return;
        WindowOverlayManager.instance.ShowWindow(R.data.popups.SpecialOfferPopupWindow, new SpecialOfferPopupWindowOptions
        {
            SpecialOfferName = offerName, closableOnExitButton = true,
        });
    }

    /// <summary>Tells what a promo code brings.</summary>
    public static void ShowUrlPromoWindow(string promoCode, JsonObject rewards) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.UrlPromoWindow, new UrlPromoWindowOptions
        {
            promoCode = promoCode, rewards = rewards, windowId = "UrlPromo", closableOnExitButton = true,
        });

    /// <summary>Tells of the desktop build in the phones' store, if there is a reason to.</summary>
    public static void ShowGooglePlayGamesOfferWindow()
    {
        if (Items.instance.GetItemByName("GPG_OFFER") is not { } offer) return;
        if (!Offers.IsOfferActive(offer) || !Offers.IsOfferLocalActive(offer)) return;
        WindowOverlayManager.instance.ShowWindow(R.data.popups.GooglePlayGamesOfferWindow, new ClosableWindowOptions
        {
            windowId = "GooglePlayGamesOffer", closableOnExitButton = true,
        });
    }
}
