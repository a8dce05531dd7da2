using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy;
using Quillmoor.Guidance;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Social.Buddies;
using Quillmoor.Social.Invites;

namespace Quillmoor.Lobby;

// What opens by itself in the lobby: the most important first, one after the other, and never more than a few.
partial class PokerLobbyControlsCtrl
{
    const int MostPrompts = 2;
    const double SecondsBeforeNews = 1, SecondsBeforeProgress = 2, SecondsBeforeTasks = 3;

    /// <summary>Each opens its window and tells whether there was a reason.</summary>
    static readonly Func<bool>[] _prompts =
    [
        () =>
        {
            if (!Offers.IsOfferActive("WELCOME_BACK_BONUS")) return false;
            UIController.ShowWelcomeBackWindow();
            return true;
        },
        TournamentPlaces.OfferRewards,
        () => UIController.ShowMonthlyStreakWindow(),
        () => User.instance.stats.cash < FewChips && Offers.ShowIfActive("OUT_OF_COINS"),
        () => User.instance.stats.handsPlayed > User.instance.stats.handsWon && Offers.ShowIfActive("LOSE_FIRST_HAND"),
        BuddyGifts.CheckDailyGiftsTimer,
        SteamAppInviteWindowCtrl.OfferNowAndThen,
        RatingOffer.OfferAfterWin,
    ];

    async Task _CheckUserState()
    {
        await Wait(SecondsBeforeNews);
        if (User.instance.info.HasRoomId() || Tour.IsOn) return;
        UIController.ShowPendingStatsCollectWindows(); // what was held back while the player sat at a table
        UIController.ShowPendingSlideInPanel();
        var opened = 0;
        foreach (var prompt in _prompts) UIController.OpenWhenFree(() => !IsDestroyed && !IsWindowCloseCalled() && opened < MostPrompts && prompt() && ++opened > 0);
        BuddySuggestions.OfferAfterGame();
        UIController.ShowDailyTaskProgression(SecondsBeforeProgress);
        await Wait(SecondsBeforeTasks);
        DailyTaskListWidgetCtrl.CollectFirst();
    }
}
