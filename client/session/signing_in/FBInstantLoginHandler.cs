namespace Quillmoor.Session.SigningIn;

/// <summary>Where the game runs as a page of the social network, that page signs the player in.</summary>
public sealed class FBInstantLoginHandler() : ProviderLoginHandler("fb", "Facebook Instant")
{
    /// <summary>The page has told in this run who plays.</summary>
    public bool IsInitialized { get; private set; }

    public override bool IsAvailable => __Config.platform == "web" && __Config.IS_FB_INSTANT;

    public override JsonObject? GetDataForStorage() => new() { ["at"] = GetAuthType(), ["u"] = UserData?.DeepClone(), ["sr"] = IdToken };

    public override void RestoreDataFromStorage(JsonObject data)
    {
        base.RestoreDataFromStorage(data);
        IdToken = data.Text("sr", "");
    }

    /// <summary>The page has answered.</summary>
    public void OnReceiveBrowserEvent_Login(JsonObject data)
    {
        if (data.Text("method", "") != "authorize_callback") return;
        IsInitialized = true;
        UserData = data["userInfo"]?.DeepClone() as JsonObject;
        IdToken = data["authResponse"].Text("signedRequest", "");
        _Finish(UserData is not null);
    }

    protected override void _SignIn()
    {
        if (IsInitialized) _Finish(true);
        else FBInstant.TriggerFBInstantSDK("Login", "authorize");
    }
}
