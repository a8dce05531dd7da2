namespace Quillmoor.Session.SigningIn;

/// <summary>
/// Signs in by the player's own browser: he says yes at the provider's page, that sends him to the game's server, and the game
/// asks the server until it has the tokens.
/// </summary>
public abstract class BrowserLoginHandler(string authType, string authName) : ProviderLoginHandler(authType, authName)
{
    public override bool IsAvailable => _ClientId is not "" && _Pages is not "";

    /// <summary>Where the provider's pages lie. On a developer's computer the local server plays them.</summary>
    protected static string _Host(string setting) => DeploymentSettings.Get(setting, _HasStandIns ? __Config.apiPath : "").TrimEnd('/');

    /// <summary>The game's name at the provider.</summary>
    protected static string _Id(string id) => id is "" && _HasStandIns ? "quillmoor" : id;

    static bool _HasStandIns => DeploymentSettings.Get("signInStandIns") == "1";

    protected abstract string _ClientId { get; }

    protected abstract string _Pages { get; }

    /// <summary>The provider's page that asks the player, with what else it wants to know.</summary>
    protected abstract string _AuthorizePage { get; }

    /// <summary>The page of the game's server to which it sends him.</summary>
    protected abstract string _RedirectPath { get; }

    /// <summary>Where the provider tells who he is.</summary>
    protected abstract string _ProfilePage { get; }

    /// <summary>What of that is kept.</summary>
    protected abstract string[] _ProfileKeys { get; }

    /// <summary>The id token is for one sign-in only.</summary>
    public override JsonObject? GetDataForStorage()
    {
        var record = base.GetDataForStorage();
        record?.Remove("idt");
        return record;
    }

    protected override void _SignIn()
    {
        var type = GetAuthType();
        var state = Uri.EscapeDataString($"{type}:{User.instance.session_id}");
        var redirect = Uri.EscapeDataString(__Config.apiPath + _RedirectPath);
        var address = $"{_Pages}{_AuthorizePage}client_id={Uri.EscapeDataString(_ClientId)}&redirect_uri={redirect}&state={state}";
        Util.OpenURLConfirm(address, $"{GetAuthName()} Login", isOpen =>
        {
            if (!isOpen && __Config.platform == "web")
            {
                _Finish(false);
                return;
            }
            AutoScale.instance.SetFullScreen(false);
            WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.BrowserLoginWindow, new BrowserLoginWindowOptions
            {
                noQueue = true,
                closableOnExitButton = true,
                title = Term("login/browser_title"),
                loginType = type,
                hasBrowser = isOpen,
                onReceiveAccessToken = _OnInitComplete,
            });
        }, "JSBrowserLoginWindow");
    }

    void _OnInitComplete(string accessToken, string idToken)
    {
        _SetStatus(Term("login/status_user"));
        IO.Request($"{_ProfilePage}access_token={Uri.EscapeDataString(accessToken)}", null, reply =>
        {
            var isKnown = reply.json is { } profile && profile["id"]?.ToString() is { Length: > 0 };
            if (isKnown)
            {
                // maybe another account than the last one
                var told = _ProfileKeys.Select(key => KeyValuePair.Create(key, (JsonNode?)(reply.json![key]?.ToString() ?? "")));
                UserData = new JsonObject(told);
                (Token, IdToken) = (accessToken, idToken);
            }
            _Finish(isKnown);
        }, new IORequestOptions { type = IORequestOptions.Type.JSON });
    }
}

public sealed class FBBrowserLoginHandler() : BrowserLoginHandler("fb", "Facebook")
{
    protected override string _ClientId => _Id(__Config.FACEBOOK_CLIENT_ID);

    protected override string _Pages => _Host("facebookPages");

    protected override string _AuthorizePage => "/oauth/authorize?";

    protected override string _RedirectPath => "/api/accounts/facebook_redirect";

    protected override string _ProfilePage => $"{_Host("facebookGraph")}/me?fields=id,name,email&";

    protected override string[] _ProfileKeys => ["id", "name", "email"];
}

public sealed class GoogleBrowserLoginHandler() : BrowserLoginHandler("gg", "Google")
{
    protected override string _ClientId => _Id(__Config.GOOGLE_WEB_CLIENT_ID);

    protected override string _Pages => _Host("googlePages");

    protected override string _AuthorizePage => "/o/oauth2/v2/auth?response_type=code&scope=profile&";

    protected override string _RedirectPath => "/api/accounts/google_redirect";

    protected override string _ProfilePage => $"{_Host("googleApi")}/oauth2/v1/userinfo?";

    protected override string[] _ProfileKeys => ["id", "name"];
}
