/*
 * Decides which offers the lobby shows and what their buttons say. _UpdateOffers goes through the
 * ending offers, the piggy bank, the videos, the gifts and the app promotion; it runs each second
 * and on each change of the stats, so its steps must bear being repeated. _AttachOffers wires the
 * clicks and moves on to the next promotion. The clicks use what the refresh has left behind, such
 * as _promotion, or look at the state again.
 */
using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Economy.Promotions;
using Quillmoor.Economy.Videos;
using Quillmoor.Guidance.Ratings;
using Quillmoor.Profile.Logins;

namespace Quillmoor.Lobby;

// What is offered to the player now: what ends soon stands beside his purse, all else in the row of quiet buttons.
partial class PokerLobbyControlsCtrl
{
    const int ChipsIntoPig = 4;
    const string SavedKey = "_piggy_bank_previous_cash", FullMark = "!";

    /// <summary>Goes on through the promotions each time the lobby opens.</summary>
    static int _appPromoIndex = -1;

    [Part] readonly Panel _endingOffers = null!;
    [Part] readonly Button _limitedOffer = null!;
    [Part] readonly TextBlock _limitedOfferTimer = null!;
    [Part] readonly Button _levelUpOffer = null!;
    [Part] readonly TextBlock _levelUpOfferTimer = null!;
    [Part] readonly Button _saleBanner = null!;
    [Part] readonly TextBlock _saleImageTimer = null!;

    [Part] readonly ParticleEffect _flyChipsToPiggyBag = null!;
    [Part] readonly Control _piggyBank = null!;
    [Part] readonly TextBlock _piggyBankLabel = null!;
    [Part] readonly Control _piggyReward = null!;
    [Part] readonly TextBlock _piggyRewardText = null!;
    [Part] readonly Button _videoRewardButton = null!;
    [Part] readonly PathIcon _videoRewardIcon = null!;
    [Part] readonly TextBlock _videoRewardText = null!;
    [Part] readonly Button _askReviewButton = null!;
    [Part] readonly PathIcon _askReviewIcon = null!;
    [Part] readonly TextBlock _askReviewText = null!;
    [Part] readonly Button _addLoginButton = null!;
    [Part] readonly Button _appPromo = null!;
    [Part] readonly PathIcon _appPromoIcon = null!;
    [Part] readonly TextBlock _appPromoText = null!;

    /// <summary>
    /// Set by _UpdateAppPromo and read by the click, so the window shows the same promotion as the
    /// button. Null while there is none.
    /// </summary>
    Promotion? _promotion;
    /// <summary>
    /// True from a claim to its answer; clicks in between do nothing.
    /// </summary>
    bool _isCollectingVideo;

    /// <summary>
    /// Null unless the configured item exists, its offer is active and its end is still ahead. It
    /// is worked out at each reading, so it can turn null between two of them.
    /// </summary>
    static Items.ItemConf? _Milestone => Items.instance.GetItemByName(Items.instance.GetGameConfig("CMN", "") ?? "") is { } offer
        && Offers.IsOfferActive(offer) && offer.As(OfferTerms.Read).End > (long)User.Now ? offer : null;

    public void OnClickVideoRewardButton()
    {
        if (_isCollectingVideo) return;
        // Only a subscriber whose round is open claims at once. Everyone else gets the window,
        // also a subscriber who still has to wait.
        if (!User.instance.info.IsNoAdSubscribed() || !VideoRound.Now.IsOpen)
        {
            UIController.ShowVideoRewardWindow(
                noQueue: false, closeAfterOne: false, showFirstVideoAutomatically: Util.IsVideoRewardAvailable());
            return;
        }
        // Set before the call: if the answer came at once and the flag were raised afterwards, it
        // would stay up and block the button.
        _isCollectingVideo = true;
        VideoRewardWindowCtrl.OnClaimWatchAd(0, VideoRound.MakeProof(), "no_ad_claim_all", () =>
        {
            _isCollectingVideo = false;
            if (!IsDestroyed) _UpdateVideos();
        });
    }

    public void OnClickButtonAppPromo()
    {
        if (_promotion is null) return;
        Analytics.TrackAppPromoAnalytics("open_window", _promotion.Offer.name);
        UIController.ShowAppPromoPupupWindow(_promotion.Offer, noQueue: true);
    }

    /// <summary>The gift for all players that ends soon opens by itself.</summary>
    static bool _OfferMilestone(string action)
    {
        if (_Milestone is not { } offer) return false;
        Analytics.TrackRatingMilestoneAnalytics("milestone_reward", action);
        UIController.ShowMilestoneOfferWindow(offer);
        return true;
    }

    void _AttachOffers()
    {
        _limitedOffer.Click += (_, _) => UIController.ShowLimitedOfferPupupWindow();
        _levelUpOffer.Click += (_, _) => UIController.ShowLevelOfferPupupWindow();
        _saleBanner.Click += (_, _) => UIController.ShowMarketWindow("purchase");
        _piggyBankButton.Click += (_, _) => UIController.ShowPiggyBankStatsPupupWindow();
        _videoRewardButton.Click += (_, _) => OnClickVideoRewardButton();
        _askReviewButton.Click += (_, _) =>
        {
            // The button has two uses, in step with the label from _UpdateGifts: the milestone
            // gift goes first, and only without one is the player asked for his rating.
            if (!_OfferMilestone("lobby_button_click")) RatingOffer.Open();
        };
        _appPromo.Click += (_, _) => OnClickButtonAppPromo();
        _addLoginButton.Click += (_, _) => UIController.ShowAddLoginPupupWindow();
        // Moves on once for each control created. The first step goes from -1 to 0, so the
        // remainder in _UpdateAppPromo is never taken of the starting -1.
        _appPromoIndex++;
    }

    void _UpdateOffers()
    {
        _UpdateEndingOffers();
        _UpdatePiggyBank();
        _UpdateVideos();
        _UpdateGifts();
        _UpdateAppPromo();
    }

    void _UpdateEndingOffers()
    {
        var (limited, level, sale) = (RunningOffer.Find(OfferKind.Limited), RunningOffer.Find(OfferKind.LevelUp), Offers.GetActiveSale());
        var saleName = sale is null ? null : LocalizationHandler.GetLocaleDynaConf(sale, "n");
        Show(_limitedOffer, _limitedOfferTimer, limited?.Title, limited?.End);
        Show(_levelUpOffer, _levelUpOfferTimer, level?.Title, level?.End);
        Show(_saleBanner, _saleImageTimer, saleName, sale?.As(OfferTerms.Read).End);

        static void Show(Button button, TextBlock timer, string? name, long? end)
        {
            // No end means no running offer. The button is then hidden and its timer keeps the old
            // text, which is out of sight.
            button.IsVisible = end is not null && !Tour.IsOn;
            ToolTip.SetTip(button, name);
            if (end is not null) timer.Text = Util.TimeLeft(end.Value);
        }
    }

    /// <summary>Chips fly into the pig when there are more in it than the player last saw here.</summary>
    void _UpdatePiggyBank()
    {
        _piggyBankButton.IsVisible = Util.IsPlatformStorePurchasable(); // nobody could open it
        if (!_piggyBankButton.IsVisible) return;
        var saved = User.instance.stats.piggyBankCash;
        var seen = LocalStore.instance.GetUserData(SavedKey, 0);
        // The seen amount is brought up to date only when the lobby is fully shown and visible, so
        // a gain made before that still gets its flight. With 500 seen and 800 saved, chips fly
        // and 800 is stored; with 800 seen and 0 saved, 0 is stored without a flight.
        if (saved != seen && readyState == ReadyState.SHOW_COMPLETE && IsEffectivelyVisible)
        {
            if (saved > seen) Util.PlayParticleEffect(_flyChipsToPiggyBag, ChipsIntoPig, _piggyBank);
            // Stored right away, or the chips would fly again at the next second.
            LocalStore.instance.SetUserData(SavedKey, saved, deferredCommit: true);
        }
        Badge.SetText(_piggyBankButton, saved >= PiggyBankStatsWindowCtrl.CurrentPiggyBankCapacity() ? FullMark : null);

        var factor = PiggyBankStatsWindowCtrl.GetRewardMultiplierAsNumber();
        // Only a factor above 1 counts as a running bonus: 2 shows "2×" and the time left in the
        // label, while 1 hides the tag and brings back the plain name.
        _piggyReward.IsVisible = factor > 1;
        _piggyRewardText.Text = $"{factor:0.##}×";
        _piggyBankLabel.Text = factor > 1
            ? Term("lobby/piggy_2x_ends_in_label", ("0", Util.TimeLeft(PiggyBankStatsWindowCtrl.GetRewardMultiplierEnd())))
            : Term("lobby/piggy_bank");
    }

    void _UpdateVideos()
    {
        var (round, isFree) = (VideoRound.Now, User.instance.info.IsNoAdSubscribed());
        // A subscriber collects without watching, so he gets the button even where the platform
        // has no video service. Either way the offer must be active.
        _videoRewardButton.IsVisible = VideoRound.Offer is { } offer && Offers.IsOfferActive(offer)
            && (isFree || PlatformServices.Videos is not null);
        _videoRewardIcon.Data = Icon.Draw(isFree ? Material.Icons.MaterialIconKind.Gift : Material.Icons.MaterialIconKind.PlayCircle);
        _videoRewardText.Text = !isFree ? Term("lobby/videos")
            : round.IsOpen ? Term("lobby/noad_collect_now") : Util.NextIn(round.SecondsLeft);
    }

    void _UpdateGifts()
    {
        var hasMilestone = _Milestone is not null; // it takes the place of the question for his opinion
        // Visibility, words and icon all go by the one reading above, so they agree even if the
        // milestone ends during this refresh.
        _askReviewButton.IsVisible = !Tour.IsOn && (hasMilestone || RatingOffer.IsOpen);
        _askReviewText.Text = Term(hasMilestone ? "common/collect" : "lobby/rate_us");
        _askReviewIcon.Data = Icon.Draw(hasMilestone ? Material.Icons.MaterialIconKind.Gift : Material.Icons.MaterialIconKind.Star);
        _gameInviteButton.IsVisible = Offers.IsOfferActive(Items.instance.GetGroupItem("PROMOTIONS", "REFER_FRIEND"));
        _addLoginButton.IsVisible = !User.instance.accounts.IsLoginsAdded(["fb", "gg", "gc", "gpg"]) && AddLoginPopupWindowCtrl.IsOffered;
    }

    void _UpdateAppPromo()
    {
        var promotions = Promotion.FindIn("LOBBY_PROMO_OFFERS");
        // The remainder keeps the index inside the list: with 3 promotions, index 4 gives 4 % 3 =
        // 1, the second. It is taken anew at each refresh, so a list that grows or shrinks can
        // change the promotion while the lobby is open.
        _promotion = promotions.Count == 0 ? null : promotions[_appPromoIndex % promotions.Count];
        _appPromo.IsVisible = _promotion is not null;
        if (_promotion is null) return;
        _appPromoIcon.Data = _promotion.Icon;
        _appPromoText.Text = _promotion.Tokens == ""
            ? LocalizationHandler.GetLocaleDynaConf(_promotion.Offer, "n")
            : $"{_promotion.Tokens} {Items.instance.GetPropertyName("sc")}";
    }
}
