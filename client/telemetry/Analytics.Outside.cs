namespace Quillmoor.Telemetry;

// Two services outside the game may listen, too: one to everything, one to a few events once it has started.
partial class Analytics
{
    static readonly HashSet<string> _enableEvents =
    [
        "user_data_load", "new_user_install", "user_data_load_daily_unique", "in_app_purchase_pack", "new_app_install", "user_level_up",
        "user_session_start", "login_window", "app_load_finish", "app_load_items_init", "tutorial_start", "tutorial_end",
    ];

    readonly List<(string Name, Dictionary<string, object> Parameters)> _queuedEvents = [];
    bool _fbAnalyticsAvailable;

    /// <summary>Whether the player may be recognised in other programs; the answer to the system's own question.</summary>
    public static Func<bool> IsTrackingAllowed { get; set; } = () => true;

    /// <summary>Tells the outside service whether it may store anything. Before the privacy policy is accepted nothing changes.</summary>
    public static void SetConsent(bool consent)
    {
        if (LocalStore.instance.GetLocalSetting(AcceptPolicySetting, "0") == "1") PlatformServices.Events?.SetConsent(consent);
    }

    /// <summary>Tells the services who plays.</summary>
    public void SetUser(string userId)
    {
        _userId = userId;
        _TellEvents(service => service.SetUser(userId));
        _SendAnalyticsToBrowser("SetIdentity", null, new() { ["uid"] = userId });
    }

    void _Init_Firebase()
    {
        if (__Config.platform == "ios") SetConsent(true);
    }

    void _Init_Facebook()
    {
        if (PlatformServices.AppEvents is not { } service) return;
        _fbAnalyticsAvailable = true;
        if (service.IsReady) _OnInitComplete();
        else service.Start(_OnInitComplete);
    }

    void _OnInitComplete()
    {
        PlatformServices.AppEvents!.Activate(IsTrackingAllowed());
        foreach (var (name, parameters) in _queuedEvents) PlatformServices.AppEvents.Track(name, 1, parameters);
        _queuedEvents.Clear();
    }

    void _Track_Firebase(string eventName, Dictionary<string, string?>? eventParameters, Dictionary<string, double>? eventParametersLong) =>
        _TellEvents(service => service.Track(eventName, eventParameters ?? [], eventParametersLong ?? []));

    void _Track_Facebook(string eventName, Dictionary<string, string?>? eventParameters, Dictionary<string, double>? eventParametersLong)
    {
        if (!_fbAnalyticsAvailable || !_enableEvents.Contains(eventName)) return;
        var parameters = (eventParameters ?? []).ToDictionary(entry => entry.Key, entry => (object)(entry.Value ?? ""));
        foreach (var (key, value) in eventParametersLong ?? []) parameters[key] = value;
        if (PlatformServices.AppEvents!.IsReady) PlatformServices.AppEvents.Track(eventName, 1, parameters);
        else _queuedEvents.Add((eventName, parameters));
    }

    /// <summary>A service that fails loses its event, and nobody else anything.</summary>
    static void _TellEvents(Action<IEventService> tell)
    {
        if (PlatformServices.Events is not { } service) return;
        try
        {
            tell(service);
        }
        catch (Exception e)
        {
            Util.LogWarning($"The event service fails: {e.Message}");
        }
    }

    static void _SendAnalyticsToBrowser(string method, string? eventName, JsonObject? data)
    {
        if (PlatformServices.Page is not { } page) return;
        var message = new JsonObject { ["action"] = "Analytics", ["method"] = method };
        if (eventName is not null) message["eventName"] = eventName;
        if (data is not null) message["data"] = data;
        page.Send(message);
    }
}
