namespace Quillmoor.Net;

/// <summary>Asks the page of an instant game for what only its own library can do. Elsewhere nothing is sent.</summary>
public static class FBInstant
{
    static readonly string[] _destinations = ["NEWSFEED", "GROUP", "MESSENGER"];
    static Action<bool>? _onShowComplete;

    /// <summary>Where the instant game runs, as the page has told.</summary>
    public static string Platform { get; set; } = "";

    /// <summary>What the player has come by, such as a friend's invitation.</summary>
    public static JsonNode? EntryPointData { get; set; }

    static bool _IsHere => __Config.platform == "web" && __Config.IS_FB_INSTANT;

    public static void TriggerFBInstantSDK(string actionType, string method, JsonNode? payload = null)
    {
        var data = new JsonObject();
        if (payload is not null) data["payload"] = payload;
        BrowserBridge.instance.CallBrowser(new() { ["action"] = $"FBInstant:{actionType}", ["method"] = method, ["data"] = data });
    }

    /// <summary>Shows an advertisement. The callback gets true when the player has seen all of it.</summary>
    public static void ShowRewardedVideo(string placementId, Action<bool> showCompleteCallback)
    {
        _onShowComplete = showCompleteCallback;
        TriggerFBInstantSDK("Ads", "showRewardedVideo", placementId);
    }

    /// <param name="header">What the friend's game learns when he follows.</param>
    /// <param name="message">The text in each language, or under "default".</param>
    /// <param name="image">A picture, as PNG.</param>
    public static void Share(JsonObject header, JsonObject message, byte[] image)
    {
        if (!_IsHere) return;
        var invitation = new JsonObject { ["text"] = message, ["image"] = _Picture(image), ["data"] = header };
        TriggerFBInstantSDK("Virality", "inviteAsync", invitation);
    }

    /// <summary>Shares a picture of the game.</summary>
    public static void ShareGameWithScreenShot(JsonObject header, byte[] screenShot, string message)
    {
        if (_IsHere) TriggerFBInstantSDK("Virality", "shareAsync", new JsonObject
        {
            ["image"] = _Picture(screenShot),
            ["text"] = message,
            ["data"] = header,
            ["shareDestination"] = new JsonArray([.. _destinations.Select(place => (JsonNode)place)]),
            ["intent"] = "",
        });
    }

    public static void InviteFriendsAsBuddy(long buddyCode, byte[] image) => Share(new() { ["buddyCode"] = $"{buddyCode}" },
        new() { ["default"] = $"{User.instance.info.name} invited you to join their Buddies" }, image);

    public static void SaveGameShotcut()
    {
        if (_IsHere) TriggerFBInstantSDK("Virality", "createShortcutAsync");
    }

    public static void onReceiveBrowserEvent_Ads(JsonObject data)
    {
        if (data.Text("method", "") != "showRewardedVideo_callback") return;
        switch (data.Text("event", ""))
        {
            case "ad_loading" or "ad_loaded": UIController.Flier(Term("flier/ad_loading")); break;
            case "ad_watched":
                var watched = _onShowComplete; // it may ask for the next one
                _onShowComplete = null;
                watched?.Invoke(true);
                break;
        }
    }

    static string _Picture(byte[] png) => $"data:image/png;base64,{Convert.ToBase64String(png)}";
}
