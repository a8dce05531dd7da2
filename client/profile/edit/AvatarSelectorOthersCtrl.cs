/*
 * Takes a picture from a linked account or by a typed text, and hands it to the surrounding
 * EditProfileItemCtrl as a short string. Offered decides by platform and handler which templates
 * are shown; one class serves them, and the control's Name tells its button which service to use.
 * The service path runs Authorize and builds the string with HashOf, while the typed path asks the
 * server. Both lock the button while they wait, and choose nothing when no picture comes back.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Edit;

public sealed record AvatarSelectorOthersOptions : WidgetItemOptions;

/// <summary>A picture from elsewhere: from an account at another service, or one that the server finds by what the player types.</summary>
public sealed class AvatarSelectorOthersCtrl : WidgetItemCtrl<AvatarSelectorOthersOptions>
{
    [Part] readonly TextBox? _textBox = null;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly TextBlock _label = null!;

    string? _usualLabel;

    /// <summary>The services that lead somewhere on this computer.</summary>
    public static IEnumerable<ClosableWindowOptionsWidget> Offered
    {
        get
        {
            var login = Login.instance;
            if (__Config.platform == "steam")
            {
                // Facebook is left out here even when Steam isn't available, since its test sits
                // in the other branch.
                if (login.steamLoginHandler.IsAvailable) yield return _WidgetOf(R.data.profile.AvatarSelectorSteam);
            }
            else if (_Facebook.IsAvailable)
            {
                yield return _WidgetOf(R.data.profile.AvatarSelectorFacebook);
            }
            var hasGoogle = __Config.platform == "android" && login.gpgLoginHandler.IsAvailable;
            if (hasGoogle) yield return _WidgetOf(R.data.profile.AvatarSelectorGoogle);
            if (DeploymentSettings.Get("gravatarUrl") is not "") yield return _WidgetOf(R.data.profile.AvatarSelectorGravatar);
        }
    }

    static ProviderLoginHandler _Facebook => __Config.platform == "web" && __Config.IS_FB_INSTANT
        ? Login.instance.fbInstantLoginHandler
        : (ProviderLoginHandler)Login.instance.GetHandler("fb")!;

    public void OnClickSubmitButton()
    {
        if (_textBox?.Text is { } text && !string.IsNullOrWhiteSpace(text)) Run(() => _Find(text));
    }

    public void OnClickFacebookProfileButton()
    {
        // Inside the instant game no authorisation is run: the id from the current login handler
        // is taken at once, and without such a handler the click does nothing.
        if (__Config.platform != "web" || !__Config.IS_FB_INSTANT) _OnClickConnectButton(_Facebook);
        else if (Login.instance.loginHandler is { } login) _Choose($"fbi:{login.GetUserID()}");
    }

    public void OnClickGoogleplayProfileButton() => _OnClickConnectButton(Login.instance.gpgLoginHandler);

    public void OnClickSteamProfileButton() => _OnClickConnectButton(Login.instance.steamLoginHandler);

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) =>
        {
            // A Name that isn't listed means typed text, so a renamed service template would
            // quietly fall through to OnClickSubmitButton.
            switch (Name)
            {
                case "AvatarSelectorFacebook": OnClickFacebookProfileButton(); break;
                case "AvatarSelectorGoogle": OnClickGoogleplayProfileButton(); break;
                case "AvatarSelectorSteam": OnClickSteamProfileButton(); break;
                default: OnClickSubmitButton(); break;
            }
        };
        if (_textBox is null) return;
        _textBox.KeyDown += (_, e) =>
        {
            if (e.Key == Avalonia.Input.Key.Enter && _submitButton.IsEnabled) OnClickSubmitButton();
        };
    }

    protected override void _SetOptions(AvatarSelectorOthersOptions options) { }

    static ClosableWindowOptionsWidget _WidgetOf(ViewTemplate<AvatarSelectorOthersCtrl> look) =>
        new(look, new AvatarSelectorOthersOptions());

    void _Choose(string hash) => Up<EditProfileItemCtrl>()?.Choose(hash);

    async Task _Find(string text)
    {
        _ShowBusy(true);
        var reply = await this.Ask("edit_profile/get_gravatar_hash", new() { ["t"] = text });
        _ShowBusy(false);
        if (reply?.Text("avh", "") is { Length: > 0 } hash) _Choose(hash);
    }

    void _OnClickConnectButton(ILoginHandler handler)
    {
        _ShowBusy(true);
        handler.SetUpdateStatusCallback(_UpdateStatusCallback);
        handler.Authorize(isSignedIn =>
        {
            // Detached first, even when the control is gone by now; the check after it keeps a
            // late answer from touching a destroyed control.
            handler.SetUpdateStatusCallback(null);
            if (IsDestroyed) return;
            _ShowBusy(false);
            // HashOf puts the auth type and a colon in front; st and gpg are followed by a picture
            // from the user info, others by the user id.
            if (isSignedIn) _Choose(HashOf(handler));
        });
    }

    /// <summary>How the picture of an account is stored.</summary>
    public static string HashOf(ILoginHandler handler) => $"{handler.GetAuthType()}:" + handler.GetAuthType() switch
    {
        "st" => handler.GetUserInfo().Text("shortthumb"),
        "gpg" => handler.GetUserInfo().Text("image"),
        _ => handler.GetUserID(),
    };

    void _UpdateStatusCallback(string status)
    {
        if (!IsDestroyed) _label.Text = status;
    }

    void _ShowBusy(bool isBusy)
    {
        // Status texts overwrite the label during the wait, so the usual one is kept here and put
        // back at the end. A second call with true before the false would keep the waiting text
        // instead.
        if (isBusy) _usualLabel = _label.Text;
        _submitButton.IsEnabled = !isBusy;
        _label.Text = isBusy ? Term("common/loading_please_wait") : _usualLabel;
    }
}
