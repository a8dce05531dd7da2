using System.Text.Json;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Net;

/// <summary>
/// The game in a web page talks with that page: each message is an object with an "action" and its "data". Without a page
/// nothing is sent.
/// </summary>
public sealed class BrowserBridge
{
    readonly Dictionary<string, Action<JsonObject>> _actions = [];
    Action<JsonObject>? _nextJSConfirmCallback;

    BrowserBridge()
    {
        On("onInitComplete", _OnInitComplete);
        On("ScaleUpResolution", _ => AutoScale.instance.ScaleUp());
        On("SetDocumentReferrer", data => Util.webglDocumentReferrer = data.Text("referrer", Util.webglDocumentReferrer));
        On("JSConfirmCallback", data =>
        {
            var answer = _nextJSConfirmCallback; // the answer may ask the next question
            _nextJSConfirmCallback = null;
            answer?.Invoke(data);
        });
        On("ShowAlert", data => UIController.Alert(RichText.Escape(data.Text("title", "")), RichText.Escape(data.Text("message", ""))));
        On("CopyFromClipboard", _ => MainSteps.Run(async _ => Util.CopyToSystemClipboard(await PlatformServices.Clipboard.Read())));
        On("FBInstant:Login", data => Login.instance.fbInstantLoginHandler.OnReceiveBrowserEvent_Login(data));
        On("FBInstant:Ads", FBInstant.onReceiveBrowserEvent_Ads);
        On("UpdateFirebaseToken", data =>
        {
            var pushes = PushNotificationHandler.instance?.handler as PushNotificationHandlerWebgl;
            pushes?.OnTokenReceived(data.Text("token", ""));
        });
        On("PasteToClipboard", data => PlatformServices.Clipboard.Copy(data.Text("value", "")));
    }

    public static BrowserBridge instance { get; } = new();

    /// <summary>The page has told what the player has come by.</summary>
    public Change OnLaunchParams { get; } = new();

    /// <summary>Decides what a message of the page does.</summary>
    /// <param name="action">Its exact name.</param>
    /// <param name="act">Gets its data, which may be empty.</param>
    public void On(string action, Action<JsonObject> act) => _actions[action] = act;

    public void CallBrowser(string action, IReadOnlyDictionary<string, string>? data = null)
    {
        Util.Log($"CallBrowser: {action}");
        var message = new JsonObject { ["action"] = action };
        var fields = data?.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value));
        if (fields is not null) message["data"] = new JsonObject(fields);
        CallBrowser(message);
    }

    public void CallBrowser(JsonObject message) => PlatformServices.Page?.Send(message);

    /// <summary>Lets the page ask the player. The callback gets 1 for the confirm button, or else -1.</summary>
    public void BrowserConfirmCallback(string title, string message, string btnTextCancel, string btnTextConfirm, Action<int> callback)
    {
        if (AutoScale.instance.IsFullScreen) AutoScale.instance.SetFullScreen(false);
        _nextJSConfirmCallback = data =>
        {
            var index = data["btnIndex"] as JsonValue;
            var isConfirmed = index?.GetValueKind() == JsonValueKind.Number && JsonFields.ToDouble(index) == 1;
            callback(isConfirmed ? 1 : -1);
        };
        CallBrowser("JSConfirm", new Dictionary<string, string>
        {
            ["title"] = title, ["message"] = message, ["btnTextCancel"] = btnTextCancel, ["btnTextConfirm"] = btnTextConfirm,
        });
    }

    /// <summary>The page is ready and tells whether the game is an instant one, and what the player has come by.</summary>
    void _OnInitComplete(JsonObject data)
    {
        if (data.ContainsKey("is_fb_instant")) __Config.IS_FB_INSTANT = data.Text("is_fb_instant", "") == "1";
        FBInstant.Platform = data.Text("fb_instant_platform", FBInstant.Platform);
        if (data.TryGetPropertyValue("fb_instant_entry_point_data", out var entry)) FBInstant.EntryPointData = entry?.DeepClone();
        if (!__Config.IS_FB_INSTANT || FBInstant.EntryPointData is not JsonObject launch) return;
        Util.SetUrlParams(launch);
        OnLaunchParams.Tell();
    }

    /// <summary>The page has sent a message. What it holds may be secret: only its name is logged.</summary>
    public void CallGame(string jsonStr)
    {
        if (Util.ParseJson(jsonStr) is not { } message || message.Text("action", "") is not { Length: > 0 } action) return;
        Util.Log($"CallGame: {action}");
        _actions.GetValueOrDefault(action)?.Invoke(message["data"] as JsonObject ?? []);
    }
}
