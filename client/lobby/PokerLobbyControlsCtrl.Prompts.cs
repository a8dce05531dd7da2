using Quillmoor.Competitions.Showdowns;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy;
using Quillmoor.Guidance.Ratings;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Session.SigningIn;
using Quillmoor.Social.Buddies;
using Quillmoor.Social.Invites;
using Quillmoor.Table;

namespace Quillmoor.Lobby;

// What opens by itself each time the lobby opens: all that is due, one window after the other.
partial class PokerLobbyControlsCtrl
{
    const double SecondsBeforeNews = 1, SecondsBeforeProgress = 2, SecondsBeforeTasks = 3, SecondsAfterTask = 9;

    /// <summary>The gift for the way in which the player has signed in: what stood on its button.</summary>
    static string? _LoginOffer => Login.instance.loginHandler?.GetAuthType() switch
    {
        "fb" => "FB_LOGIN",
        "gpg" or "gg" => "GOOGLE_LOGIN",
        "ap" => "APPLE_LOGIN",
        "gc" => "GC_LOGIN",
        _ => null,
    };

    /// <summary>He still has before him how a showdown or a sit-n-go has ended.</summary>
    static bool _IsReadingResult => ShowdownGameResultWindowCtrl.instance is not null || PokerGameResultWindowCtrl.instance is not null;

    async Task _CheckUserState()
    {
        await Wait(SecondsBeforeNews);
        while (_IsReadingResult) await Wait(0.1);
        var (user, stats) = (User.instance, User.instance.stats);
        if (user.info.HasRoomId() || Tour.IsOn) return;
        RatingOffer.OfferAfterWin();
        UIController.ShowPendingStatsCollectWindows();
        UIController.ShowPendingSlideInPanel();
        if (Offers.IsOfferActive("WELCOME_BACK_BONUS")) UIController.ShowWelcomeBackWindow();
        UIController.ShowMonthlyStreakWindow();
        UIController.ShowSpecialOffer(Items.instance.GetGameConfig("CSO", "") ?? "");
        TournamentPlaces.OfferRewards();
        if (stats.xp > 0 && _LoginOffer is { } offer) Offers.ShowIfActive(offer);
        Offers.CheckForOutOfCoins();
        if (stats.handsPlayed - stats.handsWon == 1) Offers.CheckForLoseFirstHand();
        await BuddySuggestions.OfferAfterGame(Life);
        BuddyGifts.CheckDailyGiftsTimer();
        SocialEventsHandler.instance?.UpdateAchievementProgress();
        SteamAppInviteWindowCtrl.OfferNowAndThen();
        FirstPurchaseOfferWindowCtrl.OfferNowAndThen();
        UIController.ShowGooglePlayGamesOfferWindow();
        UIController.ShowDailyStreakWindow();
        UIController.ShowDailyTaskProgression(SecondsBeforeProgress);

        await Wait(SecondsBeforeTasks);
        DailyTaskListWidgetCtrl.CollectAll();
        _OfferMilestone("auto_trigger");
    }

    /// <summary>A task was finished: once its notice has been seen, its reward comes by itself.</summary>
    void _OnDailyTaskAutoCollect() => Run(async () =>
    {
        await Wait(SecondsAfterTask);
        DailyTaskListWidgetCtrl.CollectAll();
    });
}
