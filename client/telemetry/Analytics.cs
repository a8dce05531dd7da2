using Quillmoor.Session.SigningIn;

namespace Quillmoor.Telemetry;

/// <summary>Records what happens in the game, so that it can be made better.</summary>
public sealed partial class Analytics
{
    const string AcceptPolicySetting = "_accept_policy";
    const int ViewerEvents = 20;

    readonly List<QueuedAnalyticsEvent> _analyticsEventQueue = [];

    static double _timeInit;

    public Analytics() => instance = this;

    /// <summary>None until the game has started; events are dropped until then.</summary>
    public static Analytics? instance { get; private set; }

    /// <summary>The last tracked events, for the testing window of development builds.</summary>
    public static List<TestAnalyticsCellOptions> AnalyticsEventData { get; private set; } = [];

    /// <summary>Raised after each change of <see cref="AnalyticsEventData"/>.</summary>
    public static event Action? OnEventTrigger;

    static double _Now => GameClock.Main.Real.Now.TotalSeconds;

    /// <summary>Seconds since the game was loaded, and not since the program began: it may be loaded anew.</summary>
    public static double GetTimeSinceAppLoad() => _Now - _timeInit;

    public void Init()
    {
        _timeInit = _Now;
        AnalyticsEventData = [];
        AnalyticsUIListener.Init();
        _Init_Firebase();
        _Init_Facebook();
        _Init_AppAnalytics();
    }

    /// <summary>Records an event. What the flags ask for is written into the caller's maps.</summary>
    public static void TrackCustom(
        string eventName,
        Dictionary<string, string?>? eventParameters = null,
        Dictionary<string, double>? eventParametersNumeric = null,
        bool includeVersion = false,
        bool includePlatform = false,
        bool includeInstallSource = false,
        bool includeLocalisaion = false,
        bool includeMonetisation = false,
        bool includeABTests = true,
        bool includeUserdata = false,
        bool includeLoginType = false,
        bool includeGamePlayTime = false,
        bool includeActiveTournamentData = false,
        Items.ItemConf? tableItemConf = null)
    {
        if (instance is not { } analytics) return;
        var texts = eventParameters ?? [];
        var numbers = eventParametersNumeric ?? [];
        if (tableItemConf != null) _AddTable(texts, tableItemConf);
        if (__Config.IS_DEV_BUILD) numbers["dev_build"] = 1;
        if (includeVersion) _AddVersion(texts, numbers);
        if (includePlatform) _AddPlatform(texts);
        if (includeLocalisaion) _AddLocalisation(texts);
        if (includeMonetisation) _AddSpending(numbers);
        _AddUser(texts, numbers, includeUserdata);
        if (includeGamePlayTime) numbers["game_play_time"] = analytics._gamePlayTime;
        if (includeLoginType && Login.instance.loginHandler is { } login) texts["login_method"] = login.GetAuthType();
        if (analytics._isNewAppInstall) numbers["isais"] = 1;
        if (includeABTests) _AddABTests(texts);
        if (includeActiveTournamentData) _AddTournament(texts, numbers);
        analytics._CheckForPolicyPermissionAndTrack(eventName, texts, numbers);
    }

    /// <summary>Sends an event at once, as it is.</summary>
    public static void Track(
        string eventName, Dictionary<string, string?>? eventParameters = null, Dictionary<string, double>? eventParametersLong = null)
    {
        if (instance is not { _isDevUser: false } analytics) return;
        if (__Config.IS_DEV_BUILD && __Config.MODE == ConfigModes.Local && !User.instance.settings.devLogAnalyticsEvents) return;
        var json = _ToJson(eventParameters, eventParametersLong);
        var info = json.ToJsonString();
        Util.Log($"AnalyticsEvent {eventName}  {info}");
        if (__Config.IS_DEV_BUILD) _KeepForViewer(eventName, info);
        _SendAnalyticsToBrowser("Track", eventName, json);
        analytics._Track_Firebase(eventName, eventParameters, eventParametersLong);
        analytics._Track_Facebook(eventName, eventParameters, eventParametersLong);
        analytics._Track_AppAnalytics(eventName, eventParameters, eventParametersLong);
    }

    /// <summary>Sends what was held back until the player accepted the privacy policy.</summary>
    public static void FlushQueuedAnalyticsEvents()
    {
        if (instance is not { } analytics) return;
        analytics._Init_Firebase(); // an iPhone's event service may store something from now on
        QueuedAnalyticsEvent[] events = [.. analytics._analyticsEventQueue];
        analytics._analyticsEventQueue.Clear();
        foreach (var waiting in events) Track(waiting.eventName, waiting.eventParams, waiting.eventParamsNumeric);
    }

    /// <summary>Notes something about the player that goes along with all later events.</summary>
    public static void PeopleSetProperty(string property, string value)
    {
        if (instance is not { _isDevUser: false } analytics) return;
        _SendAnalyticsToBrowser("PeopleSet", null, new() { [property] = value });
        _TellEvents(service => service.SetProperty(property, value));
        analytics._SetUserProperty_AppAnalytics(property, value);
    }

    static JsonObject _ToJson(Dictionary<string, string?>? texts, Dictionary<string, double>? numbers)
    {
        var json = new JsonObject();
        foreach (var (key, value) in texts ?? []) json[key] = value;
        foreach (var (key, value) in numbers ?? []) json[key] = double.IsFinite(value) ? value : 0;
        return json;
    }

    static void _KeepForViewer(string eventName, string info)
    {
        AnalyticsEventData.Add(new TestAnalyticsCellOptions(eventName, info));
        if (AnalyticsEventData.Count > ViewerEvents) AnalyticsEventData.RemoveAt(0);
        OnEventTrigger?.Invoke();
    }

    void _CheckForPolicyPermissionAndTrack(string eventName, Dictionary<string, string?> texts, Dictionary<string, double> numbers)
    {
        if (LocalStore.instance.GetLocalSetting(AcceptPolicySetting, "0") == "1")
        {
            Track(eventName, texts, numbers);
            return;
        }

        Util.Log($"Privacy policy not accepted yet, {eventName} waits");
        _analyticsEventQueue.Add(new QueuedAnalyticsEvent(eventName, texts, numbers));
    }
}
