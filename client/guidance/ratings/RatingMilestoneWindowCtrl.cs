/*
 * Sends the player to the store's review page and claims an offer for it. OnCreated wires the
 * button and _SetOptions takes the texts from the catalogue's offer. A press opens the store and
 * sends the claim straight after, without waiting for the player to come back; only a reply that
 * reports success makes it close the window.
 */
using Avalonia.Controls;
using Quillmoor.Economy;

namespace Quillmoor.Guidance.Ratings;

public sealed record RatingMilestoneWindowOptions : ClosableWindowOptions;

/// <summary>Asks for a review in the store that the game came from.</summary>
public sealed class RatingMilestoneWindowCtrl : ClosableWindowCtrl<RatingMilestoneWindowOptions>
{
    [Part] readonly Image _face = null!;
    [Part] readonly TextBlock _milestoneTitle = null!;
    [Part] readonly TextBlock _milestoneDescription = null!;
    [Part] readonly Button _rateButton = null!;

    public static Items.ItemConf? GetRateGameOfferConf() => Items.instance.GetItemByName("RATE_MILESTONE");

    public void OnClickRateButton()
    {
        _rateButton.IsEnabled = false;
        Analytics.TrackRatingMilestoneAnalytics("milestone_window", "goto_store_yes");
        Util.GotoAppStoreReview();
        if (GetRateGameOfferConf() is { } offer) Offers.Claim(offer.itemId, reply =>
        {
            // The reply may arrive after the window has gone, and then its parts must be left
            // alone.
            if (IsDestroyed) return;
            // Comes before the status is read, so a refused claim leaves the window open and the
            // button ready for another try.
            _rateButton.IsEnabled = true;
            if (reply.Text("status") == IOResponse.ApiStatus.Success) Close();
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _face.Source = TextPictures.FindEmoji("😍");
        _rateButton.Click += (_, _) => OnClickRateButton();
    }

    protected override void _SetOptions(RatingMilestoneWindowOptions options)
    {
        if (GetRateGameOfferConf() is not { } offer) return;
        _milestoneTitle.Text = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        _milestoneDescription.Text = LocalizationHandler.GetLocaleDynaConf(offer, "d");
    }
}
