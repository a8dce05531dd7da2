namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with a Google account on a phone: a page gives out a code, and the server turns that into a proof.</summary>
public class GoogleLoginHandler(string authType = "gg", string authName = "Google") : ProviderLoginHandler(authType, authName)
{
    public override bool IsAvailable => _Service is not null;

    static IGoogleSignInService? _Service => PlatformServices.GoogleSignIn;

    public override void LogOut() => _Service?.SignOut();

    protected override void _SignIn()
    {
        _SetStatus("Confirming Authentication Info...");
        _Service!.GetCode((code, error) =>
        {
            if (code is not null) _ExchangeToken(code);
            else
            {
                Util.Log($"GoogleLogin - error {error}");
                _Finish(false);
            }
        });
    }

    void _ExchangeToken(string code)
    {
        var question = new Dictionary<string, string?>
        {
            ["code"] = code, ["platform"] = __Config.platform, ["redirect_uri"] = _Service!.RedirectUri,
        };
        IO.Api("accounts/oauth_google_code", question, reply =>
        {
            if (reply.json?["authResponse"] is not JsonObject proof || !proof.ContainsKey("id_token"))
            {
                LogOut();
                _Finish(false);
                return;
            }
            IdToken = proof.Text("jwt_token", IdToken);
            UserData = new() { ["id"] = proof.Text("sub", ""), ["name"] = proof.Text("name", ""), ["email"] = proof.Text("email", "") };
            _Finish(true);
        }, User.Signed);
    }
}

/// <summary>The same for accounts from a time when they were called differently.</summary>
public sealed class GoogleLoginHandlerGPGLegacy() : GoogleLoginHandler("gg-gpgl", "Google Play Games (Legacy)");
