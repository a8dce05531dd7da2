using Avalonia;
using Avalonia.Controls.ApplicationLifetimes;

namespace Quillmoor.Session.SigningIn;

/// <summary>Knows how the player is signed in, and brings the last sign-in back at the next start.</summary>
public sealed partial class Login
{
    public const string StoredLoginKey = "_lss";
    const string LoggedOutSetting = "_logged_out";
    const double LogOutPause = 0.5;

    static Login? _instance;

    bool _exitConfirmActive, _isLoggingOut;
    float _totalLoginTime;

    public Login() => _instance = this;

    public static Login instance => _instance ?? new Login();

    /// <summary>How the player is signed in now; null until he is.</summary>
    public ILoginHandler? loginHandler { get; private set; }

    public FBLoginHandler fbLoginHandler { get; } = new();

    public FBInstantLoginHandler fbInstantLoginHandler { get; } = new();

    public FBBrowserLoginHandler fbBrowserLoginHandler { get; } = new();

    public GPGLoginHandler gpgLoginHandler { get; } = new();

    public GoogleLoginHandlerGPGLegacy googleLoginHandlerGPGLegacy { get; } = new();

    public TestLoginHandler testLoginHandler { get; } = new();

    public DeviceLoginHandler deviceLoginHandler { get; } = new();

    public SimLoginHandler simLoginHandler { get; } = new();

    public GCLoginHandler gcLoginHandler { get; } = new();

    public SteamLoginHandler steamLoginHandler { get; } = new(new NoSignInService());

    public GoogleLoginHandler googleLoginHandler { get; } = new();

    public GoogleBrowserLoginHandler googleBrowserLoginHandler { get; } = new();

    public AppleLoginHandler appleLoginHandler { get; } = new();

    /// <summary>Signs the player in, as the last time if possible. The callback gets the session string.</summary>
    public void Init(Action<string> callback)
    {
        _RestoreDataFromStorage();
        if (loginHandler is { } handler) callback(handler.GetSessionData());
        else ShowLogin(callback);
    }

    /// <summary>The player has logged out by himself, and nobody has signed in since.</summary>
    public static bool IsLoggedOut => LocalStore.instance.GetLocalSetting(LoggedOutSetting, "0") == "1";

    public float GetTotalLoginTime() => _totalLoginTime;

    public void ExpireLoginSession() => LocalStore.instance.SetValue(StoredLoginKey, []);

    /// <summary>The next start signs in this player, whoever has signed in with a second game on this computer meanwhile.</summary>
    public void KeepSignIn()
    {
        LocalStore.instance.SetValue(StoredLoginKey, loginHandler?.GetDataForStorage());
        LocalStore.instance.SetLocalSetting(LoggedOutSetting, "0", true);
    }

    /// <summary>Signs the player out and starts the game anew.</summary>
    public void LogOut()
    {
        if (_isLoggingOut) return;
        _isLoggingOut = true;
        LocalStore.instance.SetLocalSetting(LoggedOutSetting, "1", false);
        PushNotificationHandler.instance?.OnLogOut(); // signed by the session that ends here
        ExpireLoginSession();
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
        var start = GameClock.Main.Real.Now;
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.LoginWindow, new LoginWindowOptions
        {
            hasMask = false,
            noQueue = true,
            title = "LOGIN",
            autoInitLogin = !IsLoggedOut,
            initCallback = window => ((LoginWindowCtrl)window).OnLoginComplete = handler => _OnLoginComplete(handler, start, callback),
        });
    }

    /// <summary>Asks whether to leave the game, unless the question is there already.</summary>
    public void ExitApp()
    {
        if (_exitConfirmActive) return;
        _exitConfirmActive = true;
        MainSteps.Run(_ => _ConfirmExit());
    }

    async Task _ConfirmExit()
    {
        var isWanted = await UIController.ConfirmLeave(
            Term("confirm/exit_game"), Term("confirm/yes_exit_game_text"), Term("confirm/exit_game_confirm"));
        if (isWanted) (Application.Current?.ApplicationLifetime as IControlledApplicationLifetime)?.Shutdown();
        else _exitConfirmActive = false;
    }

    async Task _ReloadAfterLogOut()
    {
        Analytics.TrackCustom("sign_out", includePlatform: true, includeABTests: true, includeLoginType: true);
        await Main.instance!.Wait(LogOutPause);
        if (OpenTable.instance is { } table) table.Close();
        else await Main.instance!.Wait(LogOutPause);
        Util.ReloadApplication();
    }

    void _RestoreDataFromStorage()
    {
        loginHandler = null;
        if (OperatingSystem.IsMacOS() && __Config.IS_DEV_BUILD && __Config.platform != "steam") return;
        if (LocalStore.instance.GetValue(StoredLoginKey, acceptsRest: true) is not { } record) return;
        if (_FindHandler(record) is not { } handler) return;
        Util.Log("_RestoreDataFromStorage");
        handler.RestoreDataFromStorage(record);
        var isWithoutPlayer = handler.GetSessionData().StartsWith($"{handler.GetAuthType()}:::", StringComparison.Ordinal);
        if (isWithoutPlayer) return;
        loginHandler = handler;
        handler.OnRestoreAuth();
    }

    /// <summary>
    /// Who signs in with an account of a type on this platform; null when the type is unknown. A desktop asks by the browser.
    /// </summary>
    public ILoginHandler? GetHandler(string authType)
    {
        var isByBrowser = __Config.platform is "steam" or "default";
        return authType switch
        {
            "gpg" => gpgLoginHandler,
            "gg" => isByBrowser || __Config.platform == "web" ? googleBrowserLoginHandler : googleLoginHandler,
            "gc" => gcLoginHandler,
            "uu" => deviceLoginHandler,
            "st" => steamLoginHandler,
            "ap" => appleLoginHandler,
            "fb" => isByBrowser ? fbBrowserLoginHandler : fbLoginHandler,
            _ => null,
        };
    }

    ILoginHandler? _FindHandler(JsonObject record) => record.Text("at", "") switch
    {
        "gg-gpgl" => googleLoginHandlerGPGLegacy,
        "st" when __Config.platform == "steam" => null,
        "test" => testLoginHandler,
        "fb" when __Config.IS_FB_INSTANT => fbInstantLoginHandler,
        var type => GetHandler(type),
    };

    void _OnLoginComplete(ILoginHandler handler, TimeSpan start, Action<string> callback)
    {
        loginHandler = handler;
        KeepSignIn();
        _totalLoginTime = (float)(GameClock.Main.Real.Now - start).TotalSeconds;
        callback(handler.GetSessionData());
    }
}
