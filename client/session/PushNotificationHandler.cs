namespace Quillmoor.Session;

/// <summary>Lets the server reach the player while the game is closed, on the platforms that have such a service.</summary>
public interface INotificationHandler
{
    /// <summary>The player is known: his device's token belongs to him now.</summary>
    void Init();

    void LogOut();
}

/// <summary>Picks the platform's service. Its token outlives a new start of the game within the program.</summary>
public sealed class PushNotificationHandler
{
    public PushNotificationHandler()
    {
        instance ??= this;
        handler = __Config.platform switch
        {
            "android" or "ios" when PlatformServices.Push is { } service => new PushNotificationHandlerDevice(service),
            "web" => new PushNotificationHandlerWebgl(),
            _ => null,
        };
    }

    public static PushNotificationHandler? instance { get; private set; }

    public INotificationHandler? handler { get; }

    public void Init() => handler?.Init();

    public void OnLogOut() => handler?.LogOut();

    public static void UpdatePushServerToken(string token) =>
        _Tell("push/register", new() { ["p"] = __Config.platform, ["id"] = token, ["clv"] = $"{__Config.versionCode}" });

    public static void RemovePushServerToken(string token) =>
        _Tell("push/unregister", new() { ["p"] = __Config.platform, ["id"] = token });

    static void _Tell(string path, Dictionary<string, string?> fields) =>
        IO.Api(path, fields, _ => { }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 });
}

/// <summary>A phone's own service. The first token of a program stays.</summary>
public sealed class PushNotificationHandlerDevice(IPushService service) : INotificationHandler
{
    bool _initialized;
    string? _token;

    public void Init()
    {
        if (_initialized)
        {
            if (_token is not null) PushNotificationHandler.UpdatePushServerToken(_token);
            return;
        }
        _initialized = true;
        service.Start(_OnTokenReceived, _OnMessageOpened);
    }

    public void LogOut()
    {
        if (_token is not null) PushNotificationHandler.RemovePushServerToken(_token);
    }

    // the token is secret: it goes into no log
    void _OnTokenReceived(string token)
    {
        if (_token is not null) return;
        _token = token;
        PushNotificationHandler.UpdatePushServerToken(token);
    }

    static void _OnMessageOpened()
    {
        if (!string.IsNullOrEmpty(User.instance.userId)) UIController.ShowNotificationWindow();
    }
}

/// <summary>The browser's service, which the page around the game knows.</summary>
public sealed class PushNotificationHandlerWebgl : INotificationHandler
{
    bool _initialized;
    string? _token;

    public void Init()
    {
        if (_initialized && _token is not null) PushNotificationHandler.UpdatePushServerToken(_token);
        if (!_initialized) BrowserBridge.instance.CallBrowser("InitializeFirebase");
        _initialized = true;
    }

    /// <summary>The page has got a token.</summary>
    public void OnTokenReceived(string token)
    {
        if (token.Length > 0) PushNotificationHandler.UpdatePushServerToken(_token = token);
    }

    public void LogOut()
    {
        if (_token is not null) PushNotificationHandler.RemovePushServerToken(_token);
    }
}
