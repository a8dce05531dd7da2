using Quillmoor.Economy;
using Quillmoor.Table.Felt;

namespace Quillmoor.Guidance.Ratings;

/// <summary>Asks for the player's opinion: after a table at which he has won a hand, and rarely.</summary>
public static class RatingOffer
{
    const string LastShown = "lastShownTime", LastShownAfterPurchase = "IAPRateUsShown";
    const long Week = 604800, TwoDays = 172800;

    /// <summary>The player may say what he thinks, and gets something for it.</summary>
    public static bool IsOpen => Offers.IsOfferActive("RATE_MILESTONE") && (Util.HasStoreReviews || _HasFeedbackReward);

    /// <summary>He wants to say it now.</summary>
    public static void Open() => _Ask("milestone_window", "lobby_button_click");

    /// <summary>He has won at the table from which he comes.</summary>
    public static void OfferAfterWin()
    {
        if (WinnersLoop.sessionWinCount == 0 || !IsOpen) return;
        if (_IsTime(LastShown, Items.instance.GetGameConfig("FWI", (int)Week))) _Ask("milestone_window", "auto_trigger");
    }

    /// <summary>Whoever has bought something likes the game, perhaps.</summary>
    public static void OfferAfterPurchase()
    {
        if (_HasFeedbackReward && _IsTime(LastShownAfterPurchase, TwoDays)) _Ask("milestone_reward", "purchase_success");
    }

    static bool _HasFeedbackReward => Offers.IsOfferActive(RatingFeedbackWindowCtrl.GetRateGameOfferConf());

    /// <summary>Where no store takes reviews, the game asks for itself.</summary>
    static void _Ask(string window, string action)
    {
        Analytics.TrackRatingMilestoneAnalytics(window, action);
        if (Util.HasStoreReviews) UIController.ShowRatingMilestoneWindow();
        else UIController.ShowRatingFeedbackWindow();
    }

    static bool _IsTime(string key, long pause)
    {
        if ((long)User.Now <= LocalStore.instance.GetUserData(key, 0) + pause) return false;
        LocalStore.instance.SetUserData(key, (long)User.Now, true);
        return true;
    }
}
