namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with the social network inside the game, and shares pages there.</summary>
public sealed class FBLoginHandler() : ProviderLoginHandler("fb", "Facebook")
{
    const string LimitedToken = "fbjwt-";

    static readonly string[] _permissions = ["public_profile", "email"];

    public override bool IsAvailable => _Service is not null;

    static IFacebookService? _Service => PlatformServices.Facebook;

    public void InitPlugin(Action? initDelegate) => _Service?.Init(initDelegate);

    public override void OnRestoreAuth() => InitPlugin(null);

    public override void LogOut()
    {
        if (_Service is { IsInitialized: true, IsLoggedIn: true } service) service.LogOut();
    }

    /// <summary>Lets the player tell his friends there of a page.</summary>
    public void ShareInFacebook(string url, string contentTitle, string contentDescription, string? photoURL)
    {
        if (__Config.platform == "web" && !Util.IsFBCanvasView())
        {
            if (DeploymentSettings.Get("facebookPages") is { Length: > 0 } pages)
                Util.OpenURLConfirm($"{pages}/sharer.php?display=page&u={Uri.EscapeDataString(url)}", "Facebook Share Dialog");
            return;
        }
        Authorize(isSignedIn =>
        {
            if (isSignedIn) _Service!.ShareLink(url, contentTitle, contentDescription, photoURL, _OnShared);
        });
    }

    /// <summary>For a player who doesn't want to be recognised elsewhere.</summary>
    public void _LogInWithAttHandling(Action<bool> callback)
    {
        if (Analytics.IsTrackingAllowed() || !IsAvailable) Authorize(callback);
        else _Begin(callback, () => _LogInWithReadPermissions(isLimited: true));
    }

    protected override void _SignIn()
    {
        if (_Service!.IsInitialized) _OnInitComplete();
        else _Service.Init(_OnInitComplete);
    }

    void _OnInitComplete()
    {
        if (!string.IsNullOrEmpty(_Service!.AccessToken)) _RequestUserInfo();
        else if (__Config.platform == "web" && !Util.IsFBCanvasView())
        {
            const string question = "Connect to your facebook account?";
            BrowserBridge.instance.BrowserConfirmCallback("Facebook Login", question, "Cancel", "Continue", button =>
            {
                if (button == 1) _LogInWithReadPermissions(isLimited: false);
                else _HandleLoginResult(null);
            });
        }
        else _LogInWithReadPermissions(isLimited: false);
    }

    void _LogInWithReadPermissions(bool isLimited)
    {
        _SetStatus("Requesting Permissions...");
        _Service!.LogIn(_permissions, isLimited, isLimited ? _HandleLoginResultLimitedLogin : _HandleLoginResult);
    }

    void _HandleLoginResult(ServiceAnswer? result)
    {
        if (_IsGood(result) && _Service!.IsLoggedIn) _RequestUserInfo();
        else _Finish(false);
    }

    void _RequestUserInfo()
    {
        if (UserData is not null)
        {
            _Finish(true);
            return;
        }
        _SetStatus(Term("login/status_user"));
        _Service!.Get("/me?fields=id,name,email,currency", _HandleUserInfoResult);
    }

    void _HandleUserInfoResult(ServiceAnswer? result)
    {
        if (!_IsGood(result) || Util.ParseJson(result!.Raw) is not { } profile)
        {
            _Finish(false);
            return;
        }
        UserData = profile; // the reader has turned "\u" into letters already
        var own = _Service!.AccessToken ?? "";
        _GetLongLiveAccessToken(own, token =>
        {
            Token = token ?? own;
            _Finish(true);
        });
    }

    void _HandleLoginResultLimitedLogin(ServiceAnswer? result)
    {
        if (!_IsGood(result) || !_Service!.IsLoggedIn)
        {
            _Finish(false);
            return;
        }
        if (Util.ParseJson(result!.Raw) is { } profile) UserData = profile;
        _GetLongLiveAccessToken(LimitedToken + result.Token, token =>
        {
            if (token is not null) Token = token;
            _Finish(token is not null);
        });
    }

    void _GetLongLiveAccessToken(string accessToken, Action<string?> callback)
    {
        _SetStatus("Confirming User Info...");
        IO.Api("opengraph/exchange_token", new() { ["access_token"] = accessToken },
            reply => callback(reply.json.Text("exchange_token")), User.Signed);
    }

    /// <summary>The service has answered, and neither it nor the player has refused.</summary>
    static bool _IsGood(ServiceAnswer? result) => result is { IsCancelled: false, Raw.Length: > 0 } and not { Error.Length: > 0 };

    static void _OnShared(ServiceAnswer? result)
    {
        if (result is null or { IsCancelled: true } or { Error.Length: > 0 }) Util.Log($"ShareLink Error: {result?.Error}");
        else if (!string.IsNullOrEmpty(result.Token)) UIController.Flier(Term("flier/post_shared_on_fb"));
    }
}
