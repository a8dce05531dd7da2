using Avalonia.Controls;

namespace Quillmoor.Session.SigningIn;

public record BrowserLoginWindowOptions : ClosableWindowOptions
{
    /// <summary>Gets the access token and the id token.</summary>
    public Action<string, string>? onReceiveAccessToken { get; init; }

    /// <summary>False when the player has to paste the link into a browser himself.</summary>
    public bool hasBrowser { get; init; } = true;

    /// <summary>"gg" or "fb".</summary>
    public string loginType { get; init; } = "";
}

/// <summary>Waits while the player signs in with his browser. The server knows when he has.</summary>
public sealed class BrowserLoginWindowCtrl : ClosableWindowCtrl<BrowserLoginWindowOptions>
{
    const double PollPause = 1;

    [Part] readonly TextBlock _message = null!;

    int _poll;
    bool _isWaiting;

    public override void Close()
    {
        _poll++;
        if (_isWaiting) // however it is closed: the way to sign in hears of it
        {
            _isWaiting = false;
            if (Options?.loginType == "gg") Login.instance.googleBrowserLoginHandler.Cancel();
            else Login.instance.fbBrowserLoginHandler.Cancel();
        }
        base.Close();
    }

    protected override void _SetOptions(BrowserLoginWindowOptions options)
    {
        _isWaiting = true;
        _message.Text = Term(options.hasBrowser ? "login/browser_wait" : "login/browser_paste");
        _StartPoll();
    }

    void _StartPoll()
    {
        var poll = ++_poll;
        Run(async () =>
        {
            await Wait(PollPause);
            if (poll == _poll) _AskForTokens(poll);
        });
    }

    void _AskForTokens(int poll)
    {
        var options = Options!;
        IO.Api("accounts/get_access_token", new() { ["sskey"] = $"{options.loginType}:{User.instance.session_id}" }, reply =>
        {
            if (poll != _poll || Life.IsCancellationRequested) return;
            if (!reply.IsDone || reply.json.Text("at") is not { Length: > 0 } token)
            {
                _StartPoll();
                return;
            }
            _isWaiting = false;
            options.onReceiveAccessToken?.Invoke(token, reply.json.Text("idt", ""));
            Close();
            if (__Config.platform != "web") return;
            BrowserBridge.instance.CallBrowser("CloseWindow", new Dictionary<string, string> { ["windowId"] = "JSBrowserLoginWindow" });
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, retryTillSuccess = true });
    }
}
