/*
 * Leads the player through two stages: an invitation to review the game, then the collecting of a
 * reward. OnClickRateUsButton opens the store, waits a moment and puts the claim button in place
 * of the rate button. It is this wait, not word from the store, that starts the second stage.
 * OnCLickClaimButton then claims the platform's offer and closes the window.
 */
using Avalonia.Controls;
using Quillmoor.Economy;

namespace Quillmoor.Guidance.Ratings;

public sealed record RatingPopupWindowOptions : ClosableWindowOptions;

/// <summary>Asks for a review in the platform's store, and hands over the reward when the player comes back.</summary>
public sealed class RatingPopupWindowCtrl : ClosableWindowCtrl<RatingPopupWindowOptions>
{
    const double SecondsBeforeReward = 1;

    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Button _rateUsButton = null!;
    [Part] readonly Button _notNowButton = null!;
    [Part] readonly Button _claimButton = null!;

    /// <summary>
    /// Any platform other than android and ios gets the web offer. Callers must expect null, when
    /// the catalogue has no such item.
    /// </summary>
    public static Items.ItemConf? GetRateGameOfferConf() => Items.instance.GetItemByName(__Config.platform switch
    {
        "android" => "RATE_GAME_ANDROID",
        "ios" => "RATE_GAME_IOS",
        _ => "RATE_GAME_WEB",
    });

    public void OnClickRateUsButton()
    {
        // Stays off, since a second press would open the store again and start a second wait.
        _rateUsButton.IsEnabled = false;
        Analytics.TrackRatingMilestoneAnalytics("review_window", "goto_store");
        Util.GotoAppStoreReview();
        Run(async () =>
        {
            await Wait(SecondsBeforeReward);
            (_name.Text, _description.Text) = (Term("common/collect_reward"), Term("common/rate_reward_claim"));
            (_rateUsButton.IsVisible, _claimButton.IsVisible) = (false, true);
        });
    }

    public void OnClickNotNowButton()
    {
        Analytics.TrackRatingMilestoneAnalytics("review_window", "close");
        Close();
    }

    public void OnCLickClaimButton()
    {
        _claimButton.IsEnabled = false;
        if (GetRateGameOfferConf() is { } offer) Offers.Claim(offer.itemId, reply =>
        {
            // Stands before the check for a destroyed window, so the gain is shown even if the
            // player has closed it meanwhile.
            Offers.ShowGain(offer, reply);
            if (!IsDestroyed) Close();
        });
        else Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _rateUsButton.Click += (_, _) => OnClickRateUsButton();
        _notNowButton.Click += (_, _) => OnClickNotNowButton();
        _claimButton.Click += (_, _) => OnCLickClaimButton();
    }

    protected override void _SetOptions(RatingPopupWindowOptions options) =>
        _description.Text = GetRateGameOfferConf() is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "d") : "";
}
