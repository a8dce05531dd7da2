/*
 * Tries the platform's Apple service quickly first and in full only if that brings no credential;
 * either credential ends in _OnLogin. That fills UserData and Token at once, IdToken only when the
 * game's server has answered, and then finishes the sign-in.
 */
using System.Text;

namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with an Apple account: with what the device knows, or else by asking the player.</summary>
public sealed class AppleLoginHandler() : ProviderLoginHandler("ap", "Apple Login")
{
    public override bool IsAvailable => PlatformServices.AppleSignIn is not null;

    // the proof of who he is comes first here, and the access token last
    public override JsonObject? GetDataForStorage() =>
        new() { ["at"] = GetAuthType(), ["u"] = UserData?.DeepClone(), ["idt"] = Token, ["act"] = IdToken };

    public override void RestoreDataFromStorage(JsonObject data)
    {
        // Runs first, so that the pair set below has the last word: "idt" returns to Token and
        // "act" to IdToken, as they were stored.
        base.RestoreDataFromStorage(data);
        (Token, IdToken) = (data.Text("idt", ""), data.Text("act", ""));
    }

    protected override void _SignIn() => PlatformServices.AppleSignIn!.SignIn(isQuick: true, (known, _) =>
    {
        // A quick try without a credential doesn't finish the sign-in; its error is dropped.
        if (known is not null) _OnLogin(known);
        else PlatformServices.AppleSignIn.SignIn(isQuick: false, (credential, error) =>
        {
            if (credential is not null)
            {
                _OnLogin(credential);
                return;
            }
            _SetStatus($"Sign in with Apple failed {error}");
            _Finish(false);
        });
    });

    void _OnLogin(AppleCredential credential)
    {
        // Dots become dashes: "12.ab.3" is kept as "12-ab-3".
        UserData = new() { ["id"] = credential.User.Replace('.', '-'), ["email"] = credential.Email };
        if (credential.GivenName is not "") UserData["name"] = credential.GivenName;
        _SetStatus($"Verifying... {credential.GivenName}");
        Token = Encoding.UTF8.GetString(credential.IdentityToken);
        // With callbackOnCancel a cancelled request also gets to _Finish.
        IO.Api("apple_login/exchange_access_token", new() { ["code"] = Encoding.UTF8.GetString(credential.AuthorizationCode) }, reply =>
        {
            IdToken = reply.json.Text("access_token", "");
            _Finish(true);
        }, new IORequestOptions { callbackOnCancel = true });
    }
}
