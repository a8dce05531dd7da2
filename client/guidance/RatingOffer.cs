using Quillmoor.Economy;
using Quillmoor.Table;

namespace Quillmoor.Guidance;

/// <summary>Asks for the player's opinion at a good moment: after a table at which he has won, and rarely.</summary>
public static class RatingOffer
{
    const string LastShown = "lastShownTime", LastShownAfterPurchase = "IAPRateUsShown";
    const long Week = 604800, TwoDays = 172800;

    /// <summary>Who has hardly played has no opinion yet.</summary>
    const int FewestHands = 25;

    /// <summary>His chips when he last had no seat, and those with which he has gone to the tables; nothing for who comes back to a seat.</summary>
    static long? _purse, _chipsBefore;
    static bool _hasWonHand, _hasWon;

    static bool _HasOpinion => User.instance.stats.handsPlayed >= FewestHands;

    /// <summary>Remembers with how many chips he leaves the lobby, and how his last hand ends.</summary>
    public static void Init()
    {
        (_purse, _chipsBefore, _hasWonHand, _hasWon) = (null, null, false, false);
        _NotePurse();
        SharedState.Applied += _NotePurse;
        PokerRoomCtrl.OnComponentActive.Listen(_OnTable);
        PokerRoomCtrl.OnRoomUpdate.Listen(_OnEvent);
    }

    /// <summary>He is back in the lobby. It was a good game if he has won the last hand and has more chips than before: who was knocked out of a tournament has lost, whatever he won there.</summary>
    public static void EndVisit()
    {
        _hasWon = _hasWonHand && User.instance.stats.cash > _chipsBefore;
        (_chipsBefore, _hasWonHand) = (null, false);
    }

    /// <summary>The player may say what he thinks, and gets something for it.</summary>
    public static bool IsOpen => _HasOpinion && Offers.IsOfferActive("RATE_MILESTONE") && (Util.HasStoreReviews || Offers.IsOfferActive(RatingFeedbackWindowCtrl.GetRateGameOfferConf()));

    /// <summary>He wants to say it now.</summary>
    public static void Open()
    {
        Analytics.TrackRatingMilestoneAnalytics("milestone_window", "lobby_button_click");
        _Ask();
    }

    /// <returns>True when a window has been opened.</returns>
    public static bool OfferAfterWin()
    {
        if (!_hasWon || !_HasOpinion || !Offers.IsOfferActive("RATE_MILESTONE") || !_IsTime(LastShown, Items.instance.GetGameConfig("FWI", (int)Week))) return false;
        Analytics.TrackRatingMilestoneAnalytics("milestone_window", "auto_trigger");
        return _Ask();
    }

    /// <summary>Whoever has bought something likes the game, perhaps.</summary>
    public static void OfferAfterPurchase()
    {
        if (_HasOpinion && Offers.IsOfferActive(RatingFeedbackWindowCtrl.GetRateGameOfferConf())) UIController.OpenWhenFree(() =>
        {
            if (!_IsTime(LastShownAfterPurchase, TwoDays)) return false;
            Analytics.TrackRatingMilestoneAnalytics("milestone_reward", "purchase_success");
            return _Ask();
        });
    }

    /// <summary>Where no store takes reviews, the game asks for itself.</summary>
    static bool _Ask()
    {
        if (Util.HasStoreReviews) UIController.ShowRatingMilestoneWindow(noQueue: true);
        else if (Offers.IsOfferActive(RatingFeedbackWindowCtrl.GetRateGameOfferConf())) UIController.ShowRatingFeedbackWindow(noQueue: true);
        else return false;
        return true;
    }

    static bool _IsTime(string key, long pause)
    {
        if (User.Now <= LocalStore.instance.GetUserData(key, 0) + pause) return false;
        LocalStore.instance.SetUserData(key, (long)User.Now, true);
        return true;
    }

    static void _NotePurse(News? news = null)
    {
        if (!User.instance.info.HasRoomId()) _purse = User.instance.stats.cash;
    }

    /// <summary>His chips for the table may be paid by now.</summary>
    static void _OnTable(bool isOpen)
    {
        if (isOpen) _chipsBefore ??= _purse;
    }

    static void _OnEvent(TableEvent happened)
    {
        if (happened is HandEnded ended) _hasWonHand = ended.HasWon(User.instance.userId);
    }
}
