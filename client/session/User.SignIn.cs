using Quillmoor.Session.SigningIn;

namespace Quillmoor.Session;

// What follows a sign-in: the provider's picture and name go to the server, and a refusal is explained.
public sealed partial class User
{
    /// <summary>There the same refusal is about the other account.</summary>
    const string LinkPath = "accounts/link";

    bool _isSessionOver;

    /// <summary>Takes the picture of the sign-in provider while the player has chosen none.</summary>
    public void CheckAndUpdateUserAvatar(ILoginHandler? loginHandler)
    {
        if (loginHandler?.GetUserInfo() is not { } account || _FindNewAvatar(loginHandler.GetAuthType(), account) is not { } avatar) return;
        if (Items.instance.GetGroupItem("USER_ACTIONS", "SET_AVATAR") is not { } action) return;
        IO.Api("edit_profile/edit_profile", new() { ["iid"] = $"{action.itemId}", ["t"] = avatar },
            _ => Util.Log("saved default avatar"), Signed);
    }

    /// <summary>Tells the server what has changed about a linked account.</summary>
    public void UpdateAccountUserInfo(string UIDKey, JsonObject? userInfo, Action? callback)
    {
        if (userInfo is null || accounts.GetAccountData(UIDKey)?.data is not { } known)
        {
            callback?.Invoke();
            return;
        }
        var authType = UIDKey.Split(':')[0];
        var account = new JsonObject { ["uk"] = UIDKey, ["os"] = Util.GetOperatingSystem(), ["cv"] = __Config.versionCode };
        if (authType is "uu") account["n"] = "Guest";
        else if (userInfo.Text("name") is { } name) account["n"] = name;
        if (authType is "fb" or "gpg" or "gg" && userInfo.Text("email") is { } email) account["e"] = email;

        // the version is a number, which always counts as changed: the server learns of each start
        if (account.All(field => field.Key is "uk" || _IsSameText(field.Value, known[field.Key]))) callback?.Invoke();
        else IO.Api("accounts/update_info", new() { ["data"] = account.ToJsonString() }, _ => callback?.Invoke(), Signed);
    }

    public void GoogleLoginHandlerGPGLegacyAlert()
    {
        if (LocalStore.instance.GetValue(Login.StoredLoginKey)?.Text("at", "") != "gg-gpgl" || accounts.GetUidKeys("gpg").Count > 1) return;
        if (Items.instance.GetLanguageItem("GPG_LEGACY_LOGIN_MSG") is not { } message) return;
        var text = LocalizationHandler.GetLocaleDynaConf(message, "v").Split('|', 2);
        UIController.Alert(text[0].Trim(), text[^1].Trim('\n', '\r', ' '));
    }

    public void _ShowIPBlockMessage() => MainSteps.Run(async _ =>
    {
        while (true)
        {
            var answer = Term(Util.CanEmailDev ? "common/email_devs" : "confirm/try_again_text");
            await UIController.Choose(
                Term("confirm/access_blocked"), Term("confirm/access_blocked_rep_violation"), [answer], canClose: false);
            if (!Util.CanEmailDev) break;
            Util.EmailDev("AccessBlocked");
        }
        Util.ReloadApplication();
    });

    static bool _IsSameText(JsonNode? own, JsonNode? known) => JsonFields.ToText(own) is { } text && text == JsonFields.ToText(known);

    static void _AskToSignInAgain(string title, string message) => MainSteps.Run(async _ =>
    {
        await UIController.Choose(Term(title), Term(message), [Term("common/ok_text")]);
        Login.instance.LogOut(); // however it was closed: without a session there is nothing to go back to
    });

    /// <summary>No new sign-in would help: whoever runs the server has to hand over its keys.</summary>
    static void _TellOfOtherKeys() => MainSteps.Run(async _ =>
    {
        await UIController.Choose(
            Term("confirm/server_keys_differ"), Term("confirm/server_keys_differ_info"), [Term("confirm/retry_text")], canClose: false);
        DeploymentSettings.Forget(); // they may be there by now
        Util.ReloadApplication();
    });

    static void _AskToTryAgain() => MainSteps.Run(async _ =>
    {
        string[] answers = [Term("settings/logout_text"), Term("confirm/retry_text")];
        var answer = await UIController.Choose(Term("common/oops"), Term("common/unknown_error_text"), answers, canClose: false);
        if (answer == 0) Login.instance.LogOut();
        else Util.ReloadApplication();
    });

    /// <summary>
    /// The server no longer knows this session, maybe as the account was erased elsewhere: nothing more can be done in it.
    /// </summary>
    void _CheckSession(IOResponse reply)
    {
        if (_isSignedOut || _isSessionOver) return;
        if (reply.Error != "insig" || reply.orgOptions.ApiPath == LinkPath) return;
        _isSessionOver = true;
        _ShowLoginError("insig", reply.json.Text("err_reason"));
    }

    void _ShowLoginError(string? error, string? reason)
    {
        switch (error)
        {
            case "insig" when reason is "keys": _TellOfOtherKeys(); break;
            case "insig": _AskToSignInAgain("confirm/session_expired", "confirm/relogin_account"); break;
            case "gg-gpgl-unex": _AskToSignInAgain("confirm/no_account_exists", "confirm/gpg_login_confirm"); break;
            case "ipblk": _ShowIPBlockMessage(); break;
            default:
                Util.LogError($"The sign-in was refused: {error}");
                _AskToTryAgain();
                break;
        }
    }

    string? _FindNewAvatar(string authType, JsonObject account)
    {
        var (chosen, id, image) = (info.avatarHash, account.Text("id"), account.Text("image"));
        return authType switch
        {
            "fb" when chosen is "" => (__Config.IS_FB_INSTANT ? "fbi:" : "fb:") + id,
            "fb" when __Config.IS_FB_INSTANT && chosen.StartsWith("fb:", StringComparison.Ordinal) => "fbi:" + id,
            "gpg" when image is { Length: > 0 } && chosen != "gpg:" + image
                && (chosen is "" || chosen.StartsWith("gpg:", StringComparison.Ordinal)) => "gpg:" + image,
            "st" when chosen is "" && account.Text("thumb") is { } thumb => "st:" + SteamLoginHandler.ShortenThumb(thumb),
            _ => null,
        };
    }
}
