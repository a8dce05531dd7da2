/*
 * Keeps the current sign-in in loginHandler and carries it from one start to the next in a record
 * under StoredLoginKey. Init restores that record or, when nothing usable is there, opens the
 * login window, whose result _OnLoginComplete stores for the next start. LogOut empties the
 * record, signs handlers out and reloads the game after a pause. LoggedOutSetting is stored as
 * well, so that the window shown after the reload doesn't begin a login by itself.
 */
using Avalonia;
using Avalonia.Controls.ApplicationLifetimes;

namespace Quillmoor.Session;

/// <summary>Knows how the player is signed in, and brings the last sign-in back at the next start.</summary>
public sealed partial class Login
{
    public const string StoredLoginKey = "_lss";
    /// <summary>
    /// Holds "1" from a sign-out until the next completed sign-in; ShowLogin then passes
    /// autoInitLogin as false.
    /// </summary>
    const string LoggedOutSetting = "_logged_out";
    const double LogOutPause = 0.5;

    static Login? _instance;

    /// <summary>
    /// _exitConfirmActive is reset when the player declines to leave. _isLoggingOut stays set once
    /// LogOut has begun, so later calls return at once.
    /// </summary>
    bool _exitConfirmActive, _isLoggingOut;
    float _totalLoginTime;

    public Login() => _instance = this;

    public static Login instance => _instance ?? new Login();

    /// <summary>How the player is signed in now; null until he is.</summary>
    public ILoginHandler? loginHandler { get; private set; }

    // outside services come in here; this build has none of them
    public ProviderLoginHandler fbLoginHandler { get; } = new("fb", "Facebook", new NoSignInService());

    /// <summary>
    /// Shares the type "fb" with its two neighbours, so a stored record can't tell them apart;
    /// _FindHandler chooses by platform and build.
    /// </summary>
    public ProviderLoginHandler fbInstantLoginHandler { get; } = new("fb", "Facebook Instant", new NoSignInService());

    public ProviderLoginHandler fbBrowserLoginHandler { get; } = new("fb", "Facebook", new NoSignInService());

    public ProviderLoginHandler gpgLoginHandler { get; } = new("gpg", "Google Play Games", new NoSignInService());

    public ProviderLoginHandler googleLoginHandlerGPGLegacy { get; } = new("gg-gpgl", "Google Play Games (Legacy)", new NoSignInService());

    public TestLoginHandler testLoginHandler { get; } = new();

    public DeviceLoginHandler deviceLoginHandler { get; } = new();

    public SimLoginHandler simLoginHandler { get; } = new();

    public ProviderLoginHandler gcLoginHandler { get; } = new("gc", "Game Center", new NoSignInService());

    public SteamLoginHandler steamLoginHandler { get; } = new(new NoSignInService());

    public ProviderLoginHandler googleLoginHandler { get; } = new("gg", "Google", new NoSignInService());

    public ProviderLoginHandler googleBrowserLoginHandler { get; } = new("gg", "Google", new NoSignInService());

    public ProviderLoginHandler appleLoginHandler { get; } = new("ap", "Apple Login", new NoSignInService());

    /// <summary>Signs the player in, as the last time if possible. The callback gets the session string.</summary>
    public void Init(Action<string> callback)
    {
        _RestoreDataFromStorage();
        if (loginHandler is { } handler) callback(handler.GetSessionData());
        else ShowLogin(callback);
    }

    public float GetTotalLoginTime() => _totalLoginTime;

    /// <summary>
    /// An empty record has no "at", so _FindHandler returns null for it and the next Init opens the
    /// login window.
    /// </summary>
    public void ExpireLoginSession() => LocalStore.instance.SetValue(StoredLoginKey, []);

    /// <summary>Signs the player out and starts the game anew.</summary>
    public void LogOut()
    {
        if (_isLoggingOut) return;
        _isLoggingOut = true;
        LocalStore.instance.SetLocalSetting(LoggedOutSetting, "1", false);
        ExpireLoginSession();
        // The current handler may be one of the three signed out below, whose LogOut then runs
        // twice; it has to bear repetition.
        loginHandler?.LogOut();
        User.instance.RemoveCurrentCachedData();
        fbLoginHandler.LogOut();
        gpgLoginHandler.LogOut();
        googleLoginHandler.LogOut();
        Main.instance?.Run(_ReloadAfterLogOut);
    }

    /// <summary>Opens the login window. The callback gets the session string once the player has signed in there.</summary>
    public void ShowLogin(Action<string> callback)
    {
        // Taken before the window opens, so _totalLoginTime also counts the time the player spends
        // choosing.
        var start = GameClock.Main.Real.Now;
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.LoginWindow, new LoginWindowOptions
        {
            hasMask = false,
            noQueue = true,
            title = "LOGIN",
            autoInitLogin = LocalStore.instance.GetLocalSetting(LoggedOutSetting, "0") != "1",
            initCallback = window => ((LoginWindowCtrl)window).OnLoginComplete = handler => _OnLoginComplete(handler, start, callback),
        });
    }

    /// <summary>Asks whether to leave the game.</summary>
    public void ExitApp()
    {
        if (_exitConfirmActive) return;
        _exitConfirmActive = true;
        MainSteps.Run(_ => _ConfirmExit());
    }

    async Task _ConfirmExit()
    {
        // A yes leaves the flag set, as the program is closing; a refusal clears it so that
        // ExitApp can ask again.
        if (await UIController.Confirm(Term("confirm/exit_game"), Term("confirm/exit_game_confirm"), Term("confirm/yes_exit_game_text"), isLoss: OpenTable.instance is { IsSeated: true }))
            (Application.Current?.ApplicationLifetime as IControlledApplicationLifetime)?.Shutdown();
        else
            _exitConfirmActive = false;
    }

    async Task _ReloadAfterLogOut()
    {
        Analytics.TrackCustom("sign_out", includePlatform: true, includeABTests: true, includeLoginType: true);
        await Main.instance!.Wait(LogOutPause);
        // With an open table the pause is 0.5 seconds in all; without one a second wait makes it 1
        // second.
        if (OpenTable.instance is { } table) table.Close();
        else await Main.instance!.Wait(LogOutPause);
        Util.ReloadApplication();
    }

    void _RestoreDataFromStorage()
    {
        // Cleared first, so that each early return below leaves null and sends Init to the login
        // window.
        loginHandler = null;
        if (OperatingSystem.IsMacOS() && __Config.IS_DEV_BUILD && __Config.platform != "steam") return;
        if (LocalStore.instance.GetValue(StoredLoginKey, acceptsRest: true) is not { } record || _FindHandler(record) is not { } handler) return;
        Util.Log("_RestoreDataFromStorage");
        // The handler takes in the record before its session string is judged. For a "uu" record,
        // a string that begins with "uu:::" means that it isn't used.
        handler.RestoreDataFromStorage(record);
        if (handler.GetSessionData().StartsWith($"{handler.GetAuthType()}:::", StringComparison.Ordinal)) return; // a record without a player
        loginHandler = handler;
        handler.OnRestoreAuth();
    }

    /// <summary>
    /// Maps the record's "at" to a handler. "gg" gives the browser handler on "steam" or "web" and
    /// the plain one elsewhere. "st" on "steam", a missing type or an unlisted one gives null,
    /// which leads to the login window.
    /// </summary>
    ILoginHandler? _FindHandler(JsonObject record)
    {
        var platform = __Config.platform;
        return record.Text("at", "") switch
        {
            "gg-gpgl" => googleLoginHandlerGPGLegacy,
            "gpg" => gpgLoginHandler,
            "gg" => platform is "steam" or "web" ? googleBrowserLoginHandler : googleLoginHandler,
            "gc" => gcLoginHandler,
            "uu" => deviceLoginHandler,
            "st" when platform != "steam" => steamLoginHandler,
            "ap" => appleLoginHandler,
            "fb" => platform == "steam" ? fbBrowserLoginHandler : __Config.IS_FB_INSTANT ? fbInstantLoginHandler : fbLoginHandler,
            "test" => testLoginHandler,
            _ => null,
        };
    }

    /// <summary>
    /// Stores the record and clears the sign-out mark before the callback, so both are in place
    /// whatever the caller does next.
    /// </summary>
    void _OnLoginComplete(ILoginHandler handler, TimeSpan start, Action<string> callback)
    {
        loginHandler = handler;
        LocalStore.instance.SetValue(StoredLoginKey, handler.GetDataForStorage());
        LocalStore.instance.SetLocalSetting(LoggedOutSetting, "0", true);
        _totalLoginTime = (float)(GameClock.Main.Real.Now - start).TotalSeconds;
        callback(handler.GetSessionData());
    }
}
