using System.Globalization;

namespace Quillmoor.Telemetry;

// Events that several features share.
partial class Analytics
{
    static readonly string[] _currencies = ["c", "sc", "slc", "spc", "ptc"];

    /// <summary>The name of the sale that runs now; none without a sale.</summary>
    public static Func<string?>? GetActiveSaleName { get; set; }

    /// <summary>Why the player leaves his table.</summary>
    public static Func<string>? GetLeaveRoomSource { get; set; }

    /// <param name="itemConf">The pack that was bought.</param>
    /// <param name="purchaseItem">What it holds: "c" chips or "sc" VIP tokens.</param>
    /// <param name="valueBefore">How much of that the player had before.</param>
    public static void TrackInAppPurchase(Items.ItemConf itemConf, string purchaseItem = "sc", long valueBefore = 0)
    {
        var sale = GetActiveSaleName?.Invoke();
        var texts = new Dictionary<string, string?> { ["channel"] = __Config.platform, ["pack_name"] = itemConf.name };
        if (sale != null) texts["sale_name"] = sale;
        var numbers = new Dictionary<string, double>
        {
            ["pack_item_id"] = itemConf.itemId,
            ["pack_value_usd"] = _GetPrice(itemConf),
            ["pack_sale"] = sale == null ? 0 : 1,
        };
        var change = new JsonObject();
        if (purchaseItem is "c" or "sc")
        {
            var stats = User.instance.stats;
            var delta = (purchaseItem == "c" ? stats.cash : stats.specialCash) - valueBefore;
            numbers[$"user_{purchaseItem}_before"] = valueBefore;
            numbers[$"user_{purchaseItem}_delta"] = delta;
            change[purchaseItem] = delta;
        }

        TrackCustom("in_app_purchase_pack", texts, numbers,
            includePlatform: true, includeMonetisation: true, includeUserdata: true, includeActiveTournamentData: true);
        TrackSourceSink("in_app_purchase_pack", change, itemConf.name);
    }

    public static void TrackInAppPurchaseError(Items.ItemConf? itemConf, string error, string eventName = "in_app_purchase_error")
    {
        if (itemConf == null) return;
        TrackCustom(eventName,
            new() { ["pack_name"] = itemConf.name, ["error"] = error },
            new() { ["pack_value_usd"] = _GetPrice(itemConf) },
            includePlatform: true, includeMonetisation: true, includeUserdata: true, includeGamePlayTime: true);
    }

    /// <summary>Goes out at once, whether the privacy policy is accepted or not.</summary>
    public static void TrackPurchaseSteps(string stepName) =>
        Track("purchase_steps", new() { ["step"] = stepName, ["platform"] = __Config.platform });

    /// <summary>Tells where money of the game came from or went: an event for each currency that changed.</summary>
    public static void TrackSourceSink(string action, JsonObject? dbDelta, string? scope = null)
    {
        foreach (var currency in _currencies)
        {
            if (dbDelta.Long(currency) is not { } amount || amount == 0) continue;
            var texts = new Dictionary<string, string?> { ["action"] = action };
            if (!string.IsNullOrEmpty(scope)) texts["scope"] = scope;
            TrackCustom((amount < 0 ? "sink_" : "source_") + currency, texts, new() { ["value"] = Math.Abs((double)amount) },
                includeVersion: true, includePlatform: true, includeMonetisation: true, includeUserdata: true, includeGamePlayTime: true);
        }
    }

    /// <summary>The same for a list of changes that the server has sent.</summary>
    public static void TrackSourceSinkUserLogData(JsonArray? userLogDataList, string? scope)
    {
        if (instance is not { _isDevUser: false }) return;
        foreach (var entry in (userLogDataList ?? []).OfType<JsonObject>())
        {
            if (entry.Text("e") is not { } action || !(entry.ContainsKey("c") || entry.ContainsKey("ptc"))) continue;
            TrackSourceSink(action, entry, scope);
        }
    }

    public static void TrackViralityEvent(string contex, string action, string source = "request") => TrackCustom("virality_event",
        new() { ["contex"] = contex, ["action"] = action, ["source"] = source },
        includeVersion: true, includePlatform: true, includeUserdata: true);

    public static void TrackUIEvent(string target, string action = "click") => _TrackAction("ui_event", action, target);

    public static void TrackLocalNotification(string action, string target) => _TrackAction("local_notification", action, target);

    public static void TrackLanguageChangeEvent(string language, string target) => TrackCustom("selected_language",
        new() { ["language"] = language, ["country"] = User.instance.info.countryCode, ["target"] = target },
        includeVersion: true, includePlatform: true, includeUserdata: true);

    public static void TrackFeedbackAnalytics(string action) => TrackRatingMilestoneAnalytics("feedback_window", action);

    /// <param name="window">The name of the event.</param>
    /// <param name="action">What the player did.</param>
    public static void TrackRatingMilestoneAnalytics(string window, string action) =>
        TrackCustom(window, new() { ["action"] = action }, includePlatform: true, includeLocalisaion: true);

    public static void TrackAppPromoAnalytics(string action, string offerName) =>
        TrackCustom("app_promo", new() { ["action"] = action, ["offer_name"] = offerName }, includePlatform: true, includeUserdata: true);

    /// <summary>Reports a time without a sign of the server, in seconds of its clock.</summary>
    public static void TrackNetworkLatencyAnalytics(long startTime, long endTime)
    {
        // the move's own keys to the server stay here
        var texts = (OpenTable.instance?.LastMove ?? []).Where(field => !field.Key.StartsWith("__") && field.Key != "_s").ToDictionary();
        texts["connection_type"] = Reachability.Current;
        TrackCustom("network_latency", texts, new() { ["lat_start_time"] = startTime, ["lat_end_time"] = endTime },
            includePlatform: true, includeUserdata: true);
    }

    public static void TriggerLeaveRoomEvent(Items.ItemConf? tableItemConf) => TrackCustom("leave_table",
        new() { ["source"] = GetLeaveRoomSource?.Invoke() ?? "Default" },
        new() { ["HandsPlayed"] = OpenTable.instance?.HandsPlayed ?? 0 },
        includeUserdata: true, includeActiveTournamentData: true, tableItemConf: tableItemConf);

    static void _TrackAction(string eventName, string action, string target) => TrackCustom(eventName,
        new() { ["action"] = action, ["target"] = target }, [],
        includePlatform: true, includeMonetisation: true, includeUserdata: true, includeGamePlayTime: true);

    /// <summary>What the item costs in real money. The catalogue keeps it as a negative amount.</summary>
    static double _GetPrice(Items.ItemConf item)
    {
        var text = item.Price.Text("rm");
        if (!double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var price)) return 0;
        return Math.Round(-price, 2, MidpointRounding.ToEven);
    }
}
