/*
 * Takes the player from a rating to a written opinion and then to a reward. OnClickRateButton
 * prepares the post widget for the chosen rating and _Show swaps the two sections. Once the
 * message is sent, the widget calls back into OnClickClaimButton, which claims the offer, shows
 * the gain, may lead to the store, and closes the window. Title, questions and reward come from
 * one catalogue item; without it the texts stay empty and nothing is claimed.
 */
using Avalonia;
using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Social;

namespace Quillmoor.Guidance.Ratings;

public sealed record RatingFeedbackWindowOptions : ClosableWindowOptions;

/// <summary>Asks how the player likes the game. His words are worth a reward; whoever likes it much may tell others in the store.</summary>
public sealed class RatingFeedbackWindowCtrl : ClosableWindowCtrl<RatingFeedbackWindowOptions>
{
    const string FeedbackFeed = "feedback_window";
    const int LongestName = 10;

    [Part] readonly Control _rateSection = null!;
    [Part] readonly TextBlock _rateSectionTitle = null!;
    [Part] readonly TextBlock _buttonDescription = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Button _notGoodButton = null!;
    [Part] readonly Button _goodButton = null!;
    [Part] readonly Button _greatButton = null!;
    [Part] readonly Image _star1 = null!;
    [Part] readonly Image _star3 = null!;
    [Part] readonly Image _star5 = null!;
    [Part] readonly Control _feedbackSection = null!;
    [Part] readonly Image _rated = null!;
    [Part] readonly TextBlock _feedbackDescription = null!;
    [Part] readonly FeedPostWidgetCtrl _feedPostWidget = null!;
    [Part] readonly Button _backButton = null!;
    [Part] readonly Panel _corner = null!;

    /// <summary>
    /// Kept from the click on a face until the claim's reply, because the callback in between
    /// carries no rating.
    /// </summary>
    string _ratingType = "";

    /// <summary>What an opinion is worth, or null.</summary>
    public static Items.ItemConf? GetRateGameOfferConf() => Items.instance.GetItemByName("RATE_FEEDBACK_STORE");

    /// <summary>
    /// Only the sections change; the next click on a face sets the rating and the widget's options
    /// anew.
    /// </summary>
    public void OnClickBackToRatePanel() => _Show(isRated: false);

    /// <param name="rating">"great", "good" or "not_good".</param>
    public void OnClickRateButton(string rating)
    {
        _ratingType = rating;
        // The number is an index into _Texts, where 0 is the description of the buttons. A rating
        // other than "great" or "not_good" is treated as "good".
        var (face, question) = rating switch { "great" => (_star5, 1), "not_good" => (_star1, 2), _ => (_star3, 3) };
        _rated.Source = face.Source;
        // An offer with too few parts leaves the question empty instead of throwing: with "a;;b",
        // "great" shows b and "not_good" shows nothing.
        _feedbackDescription.Text = _Texts.ElementAtOrDefault(question);
        _feedPostWidget.SetOptions(new FeedPostWidgetOptions
        {
            feedId = FeedbackFeed, feedType = FeedTypes.ProfileComments, feedbackType = rating,
            socketPush = true, callbackOnMessageSent = OnClickClaimButton,
        });
        _Show(isRated: true);
        _feedPostWidget.UpdateLayout(); // before, it can't take the keyboard
        _feedPostWidget.FocusMessage();
    }

    /// <summary>His words have arrived: here is the reward.</summary>
    public void OnClickClaimButton()
    {
        // With no offer there is nothing to claim, and the window stays open.
        if (GetRateGameOfferConf() is not { } offer) return;
        Offers.Claim(offer.itemId, reply =>
        {
            // The reply comes later, and the player may have closed the window by then. He is then
            // shown neither the gain nor the way to the store.
            if (IsDestroyed || IsWindowCloseCalled()) return;
            // A reply that brings no gain is reported as unsuccessful; a null reply gets no
            // message here. Either way the steps below still run.
            if (!Offers.ShowGain(offer, reply) && reply is not null) UIController.Flier(Term("flier/bonus_claim_unsuccessful"));
            // On iOS each rating leads straight to the review. On Android only "great" does, and
            // only after a question. That question is static and uses nothing of this window,
            // which closes right after it is started.
            if (__Config.platform == "ios") _SendForReview();
            else if (__Config.platform == "android" && _ratingType == "great") MainSteps.Run(_ => _InviteToStore());
            Close();
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The faces have to be loaded before a click, since OnClickRateButton copies the picture
        // of the chosen one.
        _star1.Source = TextPictures.FindEmoji("😢");
        _star3.Source = TextPictures.FindEmoji("😀");
        _star5.Source = TextPictures.FindEmoji("😍");
        _notGoodButton.Click += (_, _) => OnClickRateButton("not_good");
        _goodButton.Click += (_, _) => OnClickRateButton("good");
        _greatButton.Click += (_, _) => OnClickRateButton("great");
        _backButton.Click += (_, _) => OnClickBackToRatePanel();
    }

    protected override void _SetOptions(RatingFeedbackWindowOptions options)
    {
        var tokens = GetRateGameOfferConf()?.Reward.Text("sc") ?? "";
        _rateSectionTitle.Text = GetRateGameOfferConf() is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "n") : "";
        // Split returns at least one element even for an empty text, so index 0 exists without an
        // offer too.
        _buttonDescription.Text = _Texts[0];
        _tokens.Text = tokens;
        _feedPostWidget.Tag = tokens;
        _Show(isRated: false);
    }

    /// <summary>What the offer says of itself, then the question for "great", "not good" and "good".</summary>
    static string[] _Texts => (GetRateGameOfferConf() is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "d") : "").Split(";;");

    /// <summary>The close button sits at the corner of what is shown.</summary>
    void _Show(bool isRated)
    {
        (_rateSection.IsVisible, _feedbackSection.IsVisible) = (!isRated, isRated);
        _corner.Margin = new Thickness(0, isRated ? 40 : 0, 0, 0);
    }

    static async Task _InviteToStore()
    {
        SoundController.instance.Play("window_message");
        var name = Util.ShortString(User.instance.info.name, LongestName)!;
        var question = Term("common/rate_in_store", ("store", "Google Play"));
        var answer = await UIController.Choose(name, question, [Term("common/not_now"), Term("common/yes")]);
        // The answer is the index of the chosen button: 0 is "not now", 1 is "yes". Anything but 1
        // is tracked as a no.
        if (answer == 1) _SendForReview();
        else Analytics.TrackFeedbackAnalytics("goto_store_no");
    }

    static void _SendForReview()
    {
        // Also reached directly on iOS, so there this event is tracked without the player having
        // been asked.
        Analytics.TrackFeedbackAnalytics("goto_store_yes");
        Util.GotoAppStoreReview();
    }
}
