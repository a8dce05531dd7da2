/*
 * Brings the client from launch to the lobby. Start leads to _Start, which creates the managers,
 * puts up the splash screen and runs _Load; _Load connects, sets up the modules, loads the items
 * and ends in RequestUserLogin. The login calls back into _OnLoginComplete, which fills the user
 * and shows the lobby. A reload destroys the current Main and sends a new one down the same path,
 * so _isReloading and SkippedLogin are static and outlive it, while _loginComplete starts afresh.
 */
using Avalonia.Threading;
using Quillmoor.Competitions;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy;
using Quillmoor.Economy.Inventory;
using Quillmoor.Economy.Payments;
using Quillmoor.Economy.Videos;
using Quillmoor.Guidance;
using Quillmoor.Guidance.Tutorial;
using Quillmoor.Lobby.PrivateTables;
using Quillmoor.Qa;
using Quillmoor.Rewards.Badges;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Session.SigningIn;
using Quillmoor.Social;
using Quillmoor.Social.Buddies;
using Quillmoor.Social.Invites;
using Quillmoor.Table.Live;

namespace Quillmoor.Scene;

// From an empty window to the first screen. Each step waits for the one before; what fails is repeated by those who do it.
partial class Main
{
    /// <summary>
    /// Up from the request until _Restart has waited its frame; requests in between are dropped, or
    /// one button could start two restarts.
    /// </summary>
    static bool _isReloading;

    /// <summary>In a development build, what the last start signed in with; a tester may have it start without asking the server.</summary>
    internal static string? SkippedLogin { get; private set; }

    bool _loginComplete;

    /// <summary>Starts the game on these layers, and again whenever it is reloaded.</summary>
    public static void Start(WindowLayers layers)
    {
        Util.Reload = () =>
        {
            if (_isReloading) return;
            _isReloading = true;
            GameClock.Main.Run(() => _Restart(layers));
        };
        // Set before _CreateManagers makes the store. The term is looked up only when a write is
        // refused, not here, where LocalizationHandler.Init has yet to run.
        LocalStore.WriteRefused = () => UIController.Flier(Term("flier/not_saved"));
        new Main()._Start();
    }

    /// <summary>Signs the player in, as the last time or by the login window.</summary>
    public void RequestUserLogin()
    {
        SplashScreenCtrl.instance?.SetTitle(Term("splash/entering_casino"));
        Login.instance.Init(_OnLoginComplete);
    }

    // The button that asked for the reload is still being pressed: its window must not vanish under it.
    static async Task _Restart(WindowLayers layers)
    {
        await GameClock.Main.Real.NextFrame();
        // Lowered before the teardown, so a reload is accepted again while the new Main loads, and
        // an exception further down can't block reloading for good.
        _isReloading = false;
        instance?.Destroy();
        layers.Renew();
        SoundController.instance.Reset();
        // The clock outlives the Main, so a changed speed would carry over into the new start.
        GameClock.Main.TimeScale = 1;
        new Main()._Start();
    }

    /// <summary>
    /// The new objects are dropped here and reached later through their static instance, so each
    /// must be constructed before its first use there. A reload constructs them all again.
    /// </summary>
    static void _CreateManagers()
    {
        _ = new LocalStore();
        _ = new SessionStore();
        _ = new Login();
        _ = new User();
        _ = new ABTests();
        _ = new Analytics();
        _ = new Assets();
        _ = new IO();
        _ = new ErrorTrace();
        _ = new TutorialManager();
        _ = new LocalPushNotificationHandler();
        _ = new PushNotificationHandler();
        _ = new UserStore();
        _ = new ClanStore();
        _ = new PokerRoomManager();
        _ = new ShowdownManager();
        _ = new TournamentManager();
        _ = new UpdateManager();
        _ = new Items();
        _ = new SocketController();
        _ = new SocialEventsHandler();
        _ = new VoiceChatManager();
        _ = new PurchaseHandler();
        _ = new InventoryController();
        BuddyList.Init();
        BuddyGifts.Init();
        Invitations.Init();
        BadgeCheck.Start();
        TaskProgress.Start();
        // A time above 0 is told as how long ago the restored progress was copied; 0 or less
        // brings the message that it is lost.
        SharedState.OnOwn("_restored", time => _TellDamage(JsonFields.ToLong(time) is > 0 and var copied
            ? Term("confirm/progress_restored", ("time", Util.TimeAgo(copied)))
            : Term("confirm/progress_lost")));
    }

    /// <summary>
    /// Turns a method that reports by callback into a Task that can be awaited. A second callback
    /// is ignored, where SetResult would throw. If none comes, the Task stays open, and only the
    /// callers' WaitAsync(Life) ends the waiting.
    /// </summary>
    static Task _Called(Action<Action> start)
    {
        var isOver = new TaskCompletionSource();
        start(() => isOver.TrySetResult());
        return isOver.Task;
    }

    /// <summary>
    /// The duration counts from the loading of the app, not from the step before: events at 3 and 5
    /// mean that the step between took 2.
    /// </summary>
    static void _TrackLoading(string name) => Analytics.TrackCustom(name, null, new() { ["duration"] = Analytics.GetTimeSinceAppLoad() });

    void _Start()
    {
        __Config.Init();
        // A store that is already set stays, also over a reload; the trial store only fills a gap.
        PlatformServices.Store ??= TrialStore.FromSettings();
        if (TrialVideos.FromSettings() is { } videos) (PlatformServices.Videos, PlatformServices.Consent) = (videos, videos);
        TrialFriends.ComeIfWanted();
        TrialAccounts.ComeIfWanted();
        if (__Config.platform == "steam") AutoScale.instance.SetFullScreen(true);
        _CreateManagers();
        User.instance.settings.LoadLocalSettings();
        // Has to precede the first Term, which the splash title needs below.
        LocalizationHandler.Init();
        UIController.Init();
        FPSCounter.Update();
        UIController.FillProfileTab("wall", UIController.WallOf);
        UIController.FillProfileTab("events", UIController.CareerOf);
        UIController.FillProfileTab("reps", UIController.BadgesOf);
        UIController.FillProfileTab("inventory", UIController.InventoryOf);
        UIController.ShowSplashScreen();
        SplashScreenCtrl.instance?.SetTitle(Term("splash/connecting"));
        UIController.ShowInternetReachabilityWindow();
        UIController.ShowIORequestRetryWindow();
        BrowserBridge.instance.CallBrowser("OnShowSplash");
        Run(_Load);
    }

    async Task _Load()
    {
        // the splash comes on screen before the rest keeps the UI thread busy
        await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Loaded);
        UpdateManager.instance.Init();
        Items.instance.ReadAhead();
        // Comes back only with a connection, since the retries happen inside; nothing below runs
        // without a server.
        await _Connect();
        Analytics.instance!.Init();
        PlaySessions.Init();
        ReplyEvents.Init();
        FPSOptimizationManager.instance.Init();
        SocketController.instance!.Init();
        PokerRoomManager.instance.Init();
        ShowdownManager.instance.Init();
        ShowdownTables.instance.Init();
        TournamentManager.instance.Init();
        TournamentPlaces.instance.Init();
        ContestTalk.Init();
        TableLook.Init();

        SplashScreenCtrl.instance?.SetTitle(Term("splash/loading_casino"));
        _TrackLoading("app_load_module_init");
        // When Life is cancelled this throws and the later steps are left out; the check itself
        // isn't stopped, only the waiting for it.
        await _Called(UpdateManager.instance.CheckUpdates).WaitAsync(Life);
        InAppUpdateManager.Init();

        SplashScreenCtrl.instance?.SetProgress(0.2);
        _TrackLoading("app_load_finish");
        await _Called(Items.instance.Init).WaitAsync(Life);
        InventoryController.instance.Init();

        _TrackLoading("app_load_items_init");
        // Needs the items loaded above. With versionCode 118, a value of 119 ends the start at the
        // maintenance window, without a login; 118 passes, and so does the default 0. Development
        // builds pass with any value.
        if (Items.instance.GetGameConfig("UMNTC_B", 0) > __Config.versionCode && !__Config.IS_DEV_BUILD)
        {
            UIController.ShowMaintenanceWindow();
            return;
        }
        SplashScreenCtrl.instance?.SetProgress(0.3);
        if (Offers.GetActiveSale() is { } sale) SplashScreenCtrl.instance?.ShowSale(sale);
        RequestUserLogin();
    }

    /// <summary>Without a server there is no game: the player may try again as often as he likes.</summary>
    async Task _Connect()
    {
        while (true)
        {
            try
            {
                await ServerFinder.ConnectAsync().WaitAsync(Life);
                return;
            }
            catch (InvalidOperationException e)
            {
                Util.LogError(e);
                var (title, message) = _DescribeFailure(e.Message);
                // The window has one button and can't be closed, so the answer needs no look: when
                // the wait is over, the loop tries again.
                await UIController.Choose(Term(title), message, [Term("confirm/retry_text")], canClose: false).WaitAsync(Life);
            }
        }
    }

    /// <summary>What the player can do about a server that did not start.</summary>
    /// <returns>The term of the title, and the message.</returns>
    static (string Title, string Message) _DescribeFailure(string reason)
    {
        // A refusal by the data folder goes before the reason that the connection gave, and
        // replaces it in the text.
        var refusal = UserFolder.FindRefusal(UserFolder.DataPath);
        var (title, message) = refusal != null
            ? ("confirm/disk_error", "confirm/error_disk_space")
            : ("confirm/unable_to_reach_server", "confirm/local_server_failed");
        // The title goes back as a term, which _Connect translates; the message is translated
        // already. The detail is escaped so that its characters aren't read as markup, and TrimEnd
        // takes away the line break when it is empty.
        return (title, $"{Term(message)}\n{RichText.Escape(refusal ?? reason)}".TrimEnd());
    }

    void _OnLoginComplete(string UIDKey)
    {
        // Only the first login of this Main counts; another would load the user and show the lobby
        // a second time.
        if (_loginComplete) return;
        _loginComplete = true;
        Util.Log("_OnLoginComplete");
        SplashScreenCtrl.instance?.SetProgress(0.6);
        SplashScreenCtrl.instance?.SetTitle(Term("splash/loading_chips"));
        // Nothing here waits for this callback: the code below goes on whether or not the lobby is
        // up. Inside it, the lobby comes before the splash closes, so no empty window shows
        // between them.
        User.instance.InitWithCache(UIDKey, () =>
        {
            _ShowLobby();
            SplashScreenCtrl.instance?.SetProgress(0.9);
            SplashScreenCtrl.instance?.Close();
        });
        if (__Config.IS_DEV_BUILD && __Config.MODE == ConfigModes.Local)
        {
            // Noted in each local development build, even when InitUserData still follows; only
            // the setting below leaves the player with the cached data alone.
            SkippedLogin = UIDKey;
            if (User.instance.settings.devLoadOnlyFromUserCache)
            {
                Util.Log("skipping user init");
                return;
            }
        }
        InitUserData(UIDKey);
    }
}
