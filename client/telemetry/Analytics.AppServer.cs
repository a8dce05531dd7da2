/*
 * Buffers events and sends them to the analytics server in batches. _Init_AppAnalytics chooses the
 * address and asks for the server's clock; tracked events wait in the queue meanwhile. Once the
 * clock is known, a loop sends the queue every two seconds, one batch at a time, and
 * _OnBatchAnswer drops the batch or puts it back. An event is described when it is tracked but
 * gets its server time only when it is sent.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Quillmoor.Telemetry;

// The game's own analytics server. It gets the events in batches, once its clock is known.
partial class Analytics
{
    const string APPANALYTICS_APP_ID = "vaskel";
    const long MicrosecondsPerSecond = 1_000_000;
    const double FlushPause = 2;
    const double ClockPause = 30;
    const int MostBufferedEvents = 2000;
    /// <summary>
    /// Counts refusals in a row: after each of the first four the batch returns to the queue, at
    /// the fifth it is dropped and the count starts again.
    /// </summary>
    const int MostSendings = 5;

    readonly List<EventItem> _pendingEventsQueue = [];
    readonly Dictionary<string, string?> _userProperties = [];
    bool _processingPendingEvents;
    int _refusals;
    string _apiUrlBase = "";
    /// <summary>
    /// Device time minus server time in microseconds, so it is positive when the device is ahead.
    /// </summary>
    long _serverTimeOffset;

    /// <summary>
    /// A tick is 100 nanoseconds, so ten of them make a microsecond.
    /// </summary>
    static long _DeviceMicroseconds => (GameClock.Main.UtcNow - DateTimeOffset.UnixEpoch).Ticks / 10;

    /// <summary>The parameters as they are logged.</summary>
    public static string SerializeParams(
        Dictionary<string, string?>? eventParameters = null, Dictionary<string, double>? eventParametersLong = null) =>
        string.Join('&', (eventParameters ?? []).Select(entry => $"{entry.Key}={entry.Value}")
            .Concat((eventParametersLong ?? []).Select(entry => FormattableString.Invariant($"{entry.Key}={entry.Value}"))));

    void _Init_AppAnalytics()
    {
        // On these platforms the address stays empty, and _Track_AppAnalytics then drops each
        // event instead of filling a queue that nobody empties.
        if (OperatingSystem.IsAndroid() || OperatingSystem.IsIOS() || OperatingSystem.IsBrowser()) return;
        var standIn = __Config.IS_DEV_BUILD ? __Config.apiPath : ""; // the local server takes events, too
        var setting = __Config.MODE == ConfigModes.Live ? "analyticsServer" : "analyticsServerLocal";
        _apiUrlBase = DeploymentSettings.Get(setting, standIn).TrimEnd('/');
        if (_apiUrlBase != "") _Init();
    }

    /// <summary>Asks for the server's clock; the events wait for it.</summary>
    void _Init() => IO.Request(_apiUrlBase + "/api/analytics/init", null, response =>
    {
        // A newer Analytics has taken over; the old one must neither start a loop nor ask again.
        if (instance != this) return;
        if (response.IsDone && response.json.Long("now") is { } now)
        {
            _serverTimeOffset = _DeviceMicroseconds - now;
            MainSteps.Run(_FlushNowAndThen);
            return;
        }

        MainSteps.Run(async life =>
        {
            // A failed answer or one without "now" leads here, and the question is repeated after
            // 30 seconds.
            await GameClock.Main.Real.Wait(ClockPause, life);
            _Init();
        });
    }, new IORequestOptions { type = IORequestOptions.Type.JSON, waitTillSuccess = true });

    void _Track_AppAnalytics(
        string eventName, Dictionary<string, string?>? eventParameters = null, Dictionary<string, double>? eventParametersLong = null)
    {
        if (_apiUrlBase == "") return;
        var item = new EventItem { clientTimestamp = _DeviceMicroseconds };
        // Done now and not at sending, so that the event keeps the user and the properties of this
        // moment even if they change while it waits.
        _Describe(item.data, eventName, _ToJson(eventParameters, eventParametersLong));
        _pendingEventsQueue.Add(item);
        // At the 2001st event the oldest one goes, which bounds the memory while the server can't
        // be reached.
        if (_pendingEventsQueue.Count > MostBufferedEvents) _pendingEventsQueue.RemoveAt(0);
    }

    void _Describe(JsonObject data, string eventName, JsonObject parameters)
    {
        data["event_name"] = eventName;
        data["user_id"] = _userId ?? "";
        data["platform"] = $"{__Config.platform}_{_GetPlayerName()}";
        if (parameters.Count > 0) data["event_params"] = parameters;
        if (_userProperties.Count > 0) data["user_properties"] = _ToJson(_userProperties, null);
        var app = new JsonObject { ["id"] = __Config.packageName, ["version"] = __Config.versionName };
        if (__Config.platform == "steam") app["install_store"] = app["install_source"] = "Steam";
        data["app_info"] = app;
        data["device"] = new JsonObject
        {
            ["category"] = "Desktop",
            ["operating_system"] = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOSX" : "Linux",
            ["operating_system_version"] = RuntimeInformation.OSDescription,
        };
    }

    static string _GetPlayerName() =>
        OperatingSystem.IsWindows() ? "WindowsPlayer" : OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";

    /// <summary>
    /// Goes along only with events tracked from now on; those in the queue are already described.
    /// </summary>
    void _SetUserProperty_AppAnalytics(string property, string value) => _userProperties[property] = value;

    async Task _FlushNowAndThen(CancellationToken life)
    {
        while (instance == this)
        {
            await GameClock.Main.Real.Wait(FlushPause, life);
            _ProcessPendingEvents();
        }
    }

    void _ProcessPendingEvents()
    {
        // While a batch is under way new events gather in the queue, so batches can't overtake
        // each other and _refusals counts for one batch at a time.
        if (_pendingEventsQueue.Count == 0 || _processingPendingEvents) return;
        _processingPendingEvents = true;
        // The copy is kept until the answer comes, because a refused batch has to return to the
        // queue. The events are cloned below for the same reason: a JSON node can have only one
        // parent, and a second sending would fail.
        EventItem[] batch = [.. _pendingEventsQueue];
        _pendingEventsQueue.Clear();
        foreach (var item in batch) _Stamp(item);
        var fields = new Dictionary<string, string?>
        {
            ["events"] = new JsonArray([.. batch.Select(item => item.data.DeepClone())]).ToJsonString(),
            ["appid"] = APPANALYTICS_APP_ID,
        };
        IO.Request(_apiUrlBase + "/api/analytics/track", fields, response => _OnBatchAnswer(batch, response), new IORequestOptions
        {
            mode = IORequestOptions.Mode.Api,
            channel = IORequestOptions.Channel.IO,
            type = IORequestOptions.Type.JSON,
            waitTillSuccess = true,
        });
    }

    void _Stamp(EventItem item)
    {
        // Moves the device's time onto the server's clock. With the device at 5,000,000 and "now"
        // at 3,000,000 the offset is 2,000,000, so an event noted at 6,000,000 gets 4,000,000.
        var time = item.clientTimestamp - _serverTimeOffset;
        // Whole seconds are enough for the date, which is that of UTC and not of the player's time
        // zone.
        var day = DateTimeOffset.FromUnixTimeSeconds(time / MicrosecondsPerSecond);
        item.data["event_date"] = day.ToString("yyyyMMdd", CultureInfo.InvariantCulture);
        item.data["event_timestamp"] = time;
        // Despite its key this is the same event's time by the uncorrected device clock.
        item.data["event_previous_timestamp"] = item.clientTimestamp;
        item.data["event_server_timestamp_offset"] = _serverTimeOffset;
    }

    /// <summary>A refused batch goes out again with the next one, but not for ever.</summary>
    void _OnBatchAnswer(EventItem[] batch, IOResponse response)
    {
        // Cleared whatever the answer is, or no further batch would go out.
        _processingPendingEvents = false;
        if (response.IsDone)
        {
            _refusals = 0;
            Util.Log($"Pushed {batch.Length} events to the analytics server");
        }
        else if (++_refusals < MostSendings)
        {
            // Put in front, so that the older events stay ahead of those tracked meanwhile and are
            // the first to go when the queue is full.
            _pendingEventsQueue.InsertRange(0, batch);
        }
        else
        {
            _refusals = 0;
            Util.LogWarning($"The analytics server refuses {batch.Length} events");
        }
    }
}
