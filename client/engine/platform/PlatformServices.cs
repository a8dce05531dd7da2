namespace Quillmoor.Engine.Platform;

/// <summary>
/// What the platform around the game can do for it. The desktop's answers stand here at first;
/// other builds and tests put theirs in their place.
/// </summary>
public static class PlatformServices
{
    public static ILinkOpener Links { get; set; } = new SystemLinkOpener();

    /// <summary>The page on which the player sets up his computer's network; null where it has no address.</summary>
    public static Uri? NetworkSettings { get; set; } =
        OperatingSystem.IsWindows() ? new("ms-settings:network")
        : OperatingSystem.IsMacOS() ? new("x-apple.systempreferences:com.apple.preference.network")
        : null;

    public static ITextClipboard Clipboard { get; set; } = new WindowClipboard();

    public static IScreenPower Screen { get; set; } = new SystemScreen();

    /// <summary>Null where nothing can vibrate.</summary>
    public static IHaptics? Haptics { get; set; }

    /// <summary>Null where texts can't be shared with other programs.</summary>
    public static IShareSheet? ShareSheet { get; set; }

    /// <summary>Null where the store takes no reviews inside the game.</summary>
    public static IStoreReview? StoreReview { get; set; }

    /// <summary>Null where the system shows no notes outside the game.</summary>
    public static INotificationService? Notifications { get; set; } = OperatingSystem.IsLinux() ? new BusNotifications() : null;

    /// <summary>Null where nothing reaches the player while the game is closed, as on a desktop.</summary>
    public static IPushService? Push { get; set; }

    /// <summary>Null where nothing is sold for real money.</summary>
    public static IStoreService? Store { get; set; }

    /// <summary>Null where no page or network takes money for the game.</summary>
    public static IWebPayments? Payments { get; set; }

    /// <summary>Null where there are no videos for a reward.</summary>
    public static IVideoService? Videos { get; set; }

    /// <summary>Null where nobody has to be asked about advertisements.</summary>
    public static IConsentService? Consent { get; set; }

    /// <summary>Null where the player can't reach his friends at a social network.</summary>
    public static ISocialNetwork? SocialNetwork { get; set; }

    /// <summary>Null where the game has nothing to do with a desktop store.</summary>
    public static IStoreFriends? StoreFriends { get; set; }

    /// <summary>The web page around the game; null outside the web.</summary>
    public static IHostPage? Page { get; set; }

    // accounts elsewhere; null where a service isn't there
    public static IFacebookService? Facebook { get; set; }

    public static IPlayGamesService? PlayGames { get; set; }

    public static IGoogleSignInService? GoogleSignIn { get; set; }

    public static IAppleSignInService? AppleSignIn { get; set; }

    public static ISocialService? Social { get; set; }

    /// <summary>Null where the game isn't brought up to date from inside.</summary>
    public static IAppUpdateService? AppUpdates { get; set; }

    /// <summary>Who else gets the game's events; null where nobody does.</summary>
    public static IEventService? Events { get; set; }

    /// <inheritdoc cref="Events"/>
    public static IAppEventService? AppEvents { get; set; }

    /// <summary>The link that has opened the game, or the latest that reached it. Null once it has been read.</summary>
    public static string? LaunchLink { get; set; } =
        Environment.GetCommandLineArgs().Skip(1).FirstOrDefault(argument => argument.Contains("://"));

    /// <summary>What the desktop store gives along at the start.</summary>
    public static Func<JsonObject?> StoreLaunchParams { get; set; } = () => null;
}

/// <summary>Opens web pages, mails and store pages outside the game.</summary>
public interface ILinkOpener
{
    /// <exception cref="NotSupportedException">Nothing here opens such links.</exception>
    void Open(Uri address);
}

public interface ITextClipboard
{
    void Copy(string text);

    Task<string> Read();
}

/// <summary>Brings messages to a device on which the game is closed.</summary>
public interface IPushService
{
    /// <param name="onToken">Gets the secret name under which the device can be reached.</param>
    /// <param name="onOpened">The player has opened the game by a message.</param>
    void Start(Action<string> onToken, Action onOpened);
}

public interface IHaptics
{
    void Play(HapticTypes type);
}

public interface IShareSheet
{
    void Share(string subject, string text);
}

public interface IStoreReview
{
    /// <summary>Ends with true when the player has been asked.</summary>
    Task<bool> Ask();
}

/// <summary>The web page that shows the game.</summary>
public interface IHostPage
{
    string Address { get; }

    /// <summary>Hands the page a message, an object with an "action".</summary>
    void Send(JsonObject message);
}

/// <summary>The ways in which a device can vibrate.</summary>
public enum HapticTypes
{
    None = 0,
    Selection = 1,
    Success = 2,
    Warning = 3,
    Failure = 4,
    LightImpact = 5,
    MediumImpact = 6,
    HeavyImpact = 7,
}
