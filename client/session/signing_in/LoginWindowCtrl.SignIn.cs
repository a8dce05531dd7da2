using Avalonia.Controls;

namespace Quillmoor.Session.SigningIn;

// From the press of a button to the signed-in player.
public sealed partial class LoginWindowCtrl
{
    const int FirstTestId = 111_111, EndOfTestIds = 999_999;

    void _SignIn(Button button)
    {
        _countdown?.Cancel();
        if (!button.IsEnabled || IsWindowCloseCalled()) return;
        var handler = loginHandler = _ways.Single(way => way.Button == button).Handler;
        var label = button.Content;
        button.Content = Term("login/please_wait");
        _EnableButtons(false);
        _ShowStatus("login/connecting", ("authName", _NameOf(handler)));
        Analytics.TrackCustom("login_start",
            new() { ["login_method"] = handler.GetAuthType() }, includePlatform: true, includeABTests: true);
        handler.SetUpdateStatusCallback(message =>
            _ShowStatus("login/login_status_message", ("authName", _NameOf(handler)), ("loginStatusMessage", message)));
        handler.Authorize(isSignedIn =>
        {
            if (Life.IsCancellationRequested) return;
            handler.SetUpdateStatusCallback(null);
            button.Content = label;
            _EnableButtons(true);
            _OnAuthCallBack(handler, isSignedIn);
        });
    }

    void _OnAuthCallBack(ILoginHandler handler, bool isSignedIn)
    {
        Analytics.TrackCustom("login_end", new()
        {
            ["login_result"] = isSignedIn ? "success" : "fail",
            ["login_method"] = handler.GetAuthType(),
        }, includePlatform: true, includeABTests: true);
        if (isSignedIn)
        {
            _ShowStatus("login/connected", ("authName", _NameOf(handler)));
            _OnLoginComplete();
        }
        else
        {
            _ShowStatus("login/connection_failed", ("authName", _NameOf(handler)));
            _containerCanvasGroup.Opacity = 1;
        }
    }

    /// <summary>Closes the window and hands over the sign-in when it is gone.</summary>
    void _OnLoginComplete()
    {
        if (IsWindowCloseCalled()) return;
        var handler = loginHandler!;
        Util.Log($"UIDKey:{handler.GetType().Name}");
        if (OnLoginComplete is { } callback) OnClose += _ => callback(handler);
        Close();
    }

    void _EnableButtons(bool isEnabled)
    {
        foreach (var way in _ways) way.Button.IsEnabled = isEnabled;
    }

    /// <summary>What the player knows this way to sign in by.</summary>
    static string _NameOf(ILoginHandler handler) => handler is DeviceLoginHandler ? Term("login/this_device") : handler.GetAuthName();

    void _ShowStatus(string term, params (string Name, object? Value)[] values) => _status.Text = Term(term, values);

    void _OnClickSubmitButton()
    {
        var id = _userId.Text;
        if (string.IsNullOrEmpty(id))
        {
            LocalStore.instance.SetValue("HelpMessageData", null);
            id = $"{Random.Shared.Next(FirstTestId, EndOfTestIds)}";
        }
        loginHandler = Login.instance.testLoginHandler;
        loginHandler.RestoreDataFromStorage(new JsonObject { ["t"] = id });
        _OnLoginComplete();
    }

    void _OnClickSimSubmitButton()
    {
        if (string.IsNullOrEmpty(_simUserId.Text)) return;
        Login.instance.simLoginHandler.SetSimulateRequestParams(_simUserId.Text);
        loginHandler = Login.instance.simLoginHandler;
        _OnLoginComplete();
    }

    static void _OnSelectMuteToggleButton(bool isSelected)
    {
        foreach (var key in (string[])["stbgs", "stscs", "stuis"])
            User.instance.settings.UpdateLocalSettings(key, isSelected ? "0" : "1", true);
    }
}
