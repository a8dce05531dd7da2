using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy;
using Quillmoor.Guidance;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Social.Buddies;
using Quillmoor.Social.Invites;

namespace Quillmoor.Lobby;

// What opens by itself in the lobby: one thing at the start of the game, one after each table, the most important first.
partial class PokerLobbyControlsCtrl
{
    const double SecondsBeforeNews = 0.5, SecondsBeforeProgress = 2, SecondsBeforeTasks = 3, SecondsAfterTask = 9, SecondsBetweenQuestions = 900;

    const string LastAskedKey = "LobbyLastAsked";

    /// <summary>Each opens its window and tells whether there was a reason.</summary>
    static readonly Func<bool>[] _prompts =
    [
        () => UIController.OfferShowdownRewards(),
        () =>
        {
            if (!Offers.IsOfferActive("WELCOME_BACK_BONUS")) return false;
            UIController.ShowWelcomeBackWindow();
            return true;
        },
        TournamentPlaces.OfferRewards,
        () => UIController.ShowMonthlyStreakWindow(),
        () => UIController.ShowSpecialOffer(Items.instance.GetGameConfig("CSO", "") ?? ""),
        () => User.instance.stats.xp > 0 && _LoginOffer is { } offer && Offers.ShowIfActive(offer),
        () => _OfferMilestone("auto_trigger"),
        () => Offers.IsHelpWaiting && Offers.ShowIfActive("OUT_OF_COINS"),
        () => User.instance.stats.handsPlayed - User.instance.stats.handsWon == 1 && Offers.ShowIfActive("LOSE_FIRST_HAND"),
        _NowAndThen(BuddyGifts.CheckDailyGiftsTimer),
        _NowAndThen(SteamAppInviteWindowCtrl.OfferNowAndThen),
        _NowAndThen(FirstPurchaseOfferWindowCtrl.OfferNowAndThen),
        _NowAndThen(UIController.ShowGooglePlayGamesOfferWindow),
        _NowAndThen(RatingOffer.OfferAfterWin),
        () => UIController.ShowDailyStreakWindow(), // last: it would keep the others away on every day
    ];

    /// <summary>The gift for the way in which the player has signed in: what stood on its button.</summary>
    static string? _LoginOffer => Login.instance.loginHandler?.GetAuthType() switch
    {
        "fb" => "FB_LOGIN",
        "gpg" or "gg" => "GOOGLE_LOGIN",
        "ap" => "APPLE_LOGIN",
        "gc" => "GC_LOGIN",
        _ => null,
    };

    static readonly string[] _links = ["action", "buddyCode", "privateTableInvite", "promoCode"];

    static string _greeted = "";

    readonly HashSet<Items.ItemConf> _askedTasks = [];

    /// <summary>He has been shown around here: now he wants to play.</summary>
    bool _hasTour;

    /// <summary>What only asks the player for something doesn't come after each table, either.</summary>
    static Func<bool> _NowAndThen(Func<bool> prompt) => () =>
    {
        if (User.Now < LocalStore.instance.GetUserData(LastAskedKey, 0) + SecondsBetweenQuestions || !prompt()) return false;
        LocalStore.instance.SetUserData(LastAskedKey, (long)User.Now, true);
        return true;
    };

    async Task _CheckUserState()
    {
        var opened = UIController.UnaskedWindows;
        Session.Providers.SocialEventsHandler.instance?.UpdateAchievementProgress();
        await Wait(SecondsBeforeNews);
        if (_links.Any(link => Util.GetUrlParam(link, null) is not null)) await Wait(SecondsBeforeNews); // a link has led him here: what it names comes first
        var isNewVisit = !_hasTour && (Main.instance is not { IsReturning: true } || _greeted != User.instance.userId);
        _greeted = User.instance.userId;
        Main.instance?.IsReturning = false;
        if (User.instance.info.HasRoomId() || Tour.IsOn) return;
        UIController.ShowPendingSlideInPanel();
        if (isNewVisit)
        {
            RatingOffer.EndVisit();
            bool MayOpen() => !IsDestroyed && !IsWindowCloseCalled() && UIController.UnaskedWindows == opened;
            foreach (var prompt in _prompts) UIController.OpenWhenFree(() => MayOpen() && prompt(), isFirst: true);
            BuddySuggestions.OfferAfterGame(_NowAndThen(MayOpen));
        }
        UIController.ShowDailyTaskProgression(SecondsBeforeProgress);
        await Wait(SecondsBeforeTasks);
        DailyTaskListWidgetCtrl.CollectAll(_askedTasks);
    }

    /// <summary>A task was finished: once its notice has been seen, its reward comes by itself.</summary>
    void _OnDailyTaskAutoCollect() => Run(async () =>
    {
        await Wait(SecondsAfterTask);
        DailyTaskListWidgetCtrl.CollectAll(_askedTasks);
    });
}
