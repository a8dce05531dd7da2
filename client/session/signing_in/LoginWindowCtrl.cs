/*
 * Runs the sign-in window. OnCreated pairs each provider button with its handler and bonus item in
 * _ways, and _SetOptions goes through that table to decide which buttons the platform shows and
 * what bonus they promise. OnFinishShowAnimation may then start a sign-in by itself, and relies on
 * the visibility set before. Clicks on provider buttons, the automatic start and the end of the
 * guest countdown all lead to _SignIn with a button.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Art;

namespace Quillmoor.Session.SigningIn;

public record LoginWindowOptions : ClosableWindowOptions
{
    /// <summary>Begins with the platform's usual sign-in by itself.</summary>
    public bool autoInitLogin { get; init; }
}

/// <summary>The first thing that a newcomer sees: the ways to sign in.</summary>
public sealed partial class LoginWindowCtrl : ClosableWindowCtrl<LoginWindowOptions>
{
    /// <summary>
    /// Whole seconds, as the countdown shows the player each one of them.
    /// </summary>
    const int AutoLoginDelayInSeconds = 10;
    const double HiddenButtonsSeconds = 30;

    /// <summary>
    /// The null! only quiets the compiler: the parts must be there before OnCreated attaches its
    /// handlers to them.
    /// </summary>
    [Part] readonly FireflyArt _fireflies = null!;
    [Part] readonly Control _containerCanvasGroup = null!;
    [Part] readonly TextBlock _status = null!;
    [Part] readonly Panel _providers = null!;
    [Part] readonly Panel _policies = null!;
    [Part] readonly Button _gPGLoginButton = null!;
    [Part] readonly Button _gPGLegacyLoginButton = null!;
    [Part] readonly Button _googleLoginButton = null!;
    [Part] readonly Button _appleLoginButton = null!;
    [Part] readonly Button _gCLoginButton = null!;
    [Part] readonly Button _facebookLoginButton = null!;
    [Part] readonly Button _steamLoginButton = null!;
    [Part] readonly Button _deviceLoginButton = null!;
    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;
    [Part] readonly ToggleButton _muteToggleButton = null!;
    [Part] readonly Control _inputContainer = null!;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly Button _simSubmitButton = null!;
    [Part] readonly TextBox _userId = null!;
    [Part] readonly TextBox _simUserId = null!;

    /// <summary>
    /// Empty until OnCreated fills it; before that, the loops of _ShowButtons and _ShowBonuses
    /// would touch no button.
    /// </summary>
    Provider[] _ways = [];
    CancellationTokenSource? _countdown;

    /// <summary>Gets the way in which the player has signed in, once the window has closed.</summary>
    public Action<ILoginHandler>? OnLoginComplete;

    /// <summary>The sign-in that is under way, or the last one.</summary>
    public ILoginHandler? loginHandler { get; private set; }

    protected override bool TakesKeyboard => true;

    protected override Control? FirstFocus => MainButton;

    /// <summary>Signs in as a guest after some seconds, unless the player presses a button before.</summary>
    public void LoginAsGuest(int delay)
    {
        _countdown?.Cancel();
        // The step captures this local variable, not the field, so a countdown keeps its own token
        // even after a later call has put a new source into _countdown.
        var countdown = _countdown = new CancellationTokenSource();
        Run(() => _CountDown(delay, countdown.Token));
    }

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        SplashScreenCtrl.instance?.SetCovered(true);
        if (Options is not { autoInitLogin: true }) return;
        // The guards keep the automatic start from using a button that _ShowButtons has hidden. On
        // "ios" the guest countdown of 10 seconds runs instead, which leaves time to choose
        // another way. Where no case fits, the window just waits for the player.
        switch (__Config.platform)
        {
            case "steam" when _steamLoginButton.IsVisible: _SignIn(_steamLoginButton); break;
            case "android" when _gPGLoginButton.IsVisible: _SignIn(_gPGLoginButton); break;
            case "ios": LoginAsGuest(AutoLoginDelayInSeconds); break;
            case "web" when _facebookLoginButton.IsVisible: _SignIn(_facebookLoginButton); break;
        }
    }

    public override void Close()
    {
        SplashScreenCtrl.instance?.SetCovered(false);
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var login = Login.instance;
        // A way without a third argument promises no bonus. Facebook has one button for two
        // handlers, chosen once here by IS_FB_INSTANT. A new way needs an entry here and a place
        // in the lists of _ShowButtons, or its button is neither wired nor shown.
        _ways =
        [
            new(_gPGLoginButton, login.gpgLoginHandler, "GOOGLE_LOGIN"),
            new(_gPGLegacyLoginButton, login.googleLoginHandlerGPGLegacy),
            new(_googleLoginButton, login.GetHandler("gg")!, "GOOGLE_LOGIN"),
            new(_appleLoginButton, login.appleLoginHandler, "APPLE_LOGIN"),
            new(_gCLoginButton, login.gcLoginHandler, "GC_LOGIN"),
            new(_facebookLoginButton, __Config.IS_FB_INSTANT ? login.fbInstantLoginHandler : login.GetHandler("fb")!, "FB_LOGIN"),
            new(_steamLoginButton, login.steamLoginHandler),
            new(_deviceLoginButton, login.deviceLoginHandler),
        ];
        foreach (var way in _ways) way.Button.Click += (_, _) => _SignIn(way.Button);
        _submitButton.Click += (_, _) => _OnClickSubmitButton();
        _simSubmitButton.Click += (_, _) => _OnClickSimSubmitButton();
        Run(_FlyFireflies);
        // Checked means muted, hence the negation. The state is set before the handler is
        // attached, so that opening the window doesn't count as a change by the player.
        _muteToggleButton.IsChecked = !User.instance.settings.enableUISounds;
        _muteToggleButton.IsCheckedChanged += (_, _) => _OnSelectMuteToggleButton(_muteToggleButton.IsChecked == true);
        _termsOfServiceButton.Click += (_, _) => Util.OpenTerms();
        _privacyPolicyButton.Click += (_, _) => Util.OpenPrivacyPolicy();
    }

    protected override void _SetOptions(LoginWindowOptions options)
    {
        _inputContainer.IsVisible = __Config.IS_DEV_BUILD;
        _policies.IsVisible = __Config.TermsOfServiceUrl is not "" && __Config.PrivacyPolicyUrl is not "";
        // Must come before the status text, which depends on whether _providers ended up visible.
        _ShowButtons();
        _ShowBonuses();
        _status.Text = _providers.IsVisible ? Term("login/please_login") : ""; // with one button there is nothing to choose
        Analytics.TrackCustom("login_window", includePlatform: true, includeABTests: true, includeLoginType: true);
        // The same conditions under which OnFinishShowAnimation signs in with _gPGLoginButton on
        // "android": the buttons are hidden only when that automatic start is to follow.
        if (options.autoInitLogin && __Config.platform == "android" && _gPGLoginButton.IsVisible) _HideButtonsForAWhile();
    }

    /// <summary>
    /// Shows what the platform offers. A way that leads nowhere on this computer has no button; the guest's is there if no other is.
    /// </summary>
    void _ShowButtons()
    {
        Button[] offered = __Config.platform switch
        {
            "android" when __Config.IS_GPG_DESKTOP => [_gPGLoginButton, _facebookLoginButton, _deviceLoginButton],
            "android" => [_gPGLoginButton, _gPGLegacyLoginButton, _googleLoginButton, _facebookLoginButton, _deviceLoginButton],
            "ios" or "macos" => [_googleLoginButton, _gCLoginButton, _appleLoginButton, _facebookLoginButton, _deviceLoginButton],
            "steam" => [_googleLoginButton, _facebookLoginButton, _steamLoginButton],
            "web" when __Config.IS_FB_INSTANT => [_facebookLoginButton],
            "web" => [_googleLoginButton, _facebookLoginButton],
            _ => [_googleLoginButton, _facebookLoginButton, _deviceLoginButton],
        };
        foreach (var way in _ways)
        {
            // Only a ProviderLoginHandler can say that it is unavailable; a handler of another
            // type counts as usable.
            var leadsNowhere = way.Handler is ProviderLoginHandler { IsAvailable: false };
            way.Button.IsVisible = offered.Contains(way.Button) && !leadsNowhere;
        }
        _providers.IsVisible = _providers.Children.Any(button => button.IsVisible);
        // Has to follow the loop, which hides the guest's button wherever the platform's list
        // lacks it. On "steam", for example, if the Google, Facebook and Steam handlers are all
        // unavailable, no provider is left and the guest's button is turned on again here.
        if (!_providers.IsVisible) _deviceLoginButton.IsVisible = true;
    }

    void _ShowBonuses()
    {
        foreach (var way in _ways)
        {
            // Ways without a bonus item, and items that the catalogue's group doesn't have, get no
            // note. A reward without "c" counts as 0 chips and is left out below.
            if (way.BonusItem is null || Items.instance.GetGroupItem("PROMOTIONS", way.BonusItem) is not { } item) continue;
            var chips = item.Reward.Long("c", 0);
            if (chips > 0) Row.SetNote(way.Button, $"<b>{Util.FormatChips(chips)}</b> {Term("common/bonus_chips")}");
        }
    }

    void _HideButtonsForAWhile()
    {
        // Only the opacity changes. IsVisible stays true for the buttons, and
        // OnFinishShowAnimation needs that to start the sign-in. The timer brings them back after
        // 30 seconds, so a sign-in without an answer doesn't leave the player before an empty
        // window.
        _containerCanvasGroup.Opacity = 0;
        Util.LazyExec("_ResetContainerCanvasGroupAlpha", HiddenButtonsSeconds, () => _containerCanvasGroup.Opacity = 1, this);
    }

    /// <summary>Fireflies welcome the player for one round. Then the moor lies still, as he may be away.</summary>
    async Task _FlyFireflies()
    {
        // The linear easing lets the fireflies' time advance evenly. They are made invisible only
        // after the fade, which would otherwise not be seen.
        await Count(0, FireflyArt.Round, FireflyArt.Round, time => _fireflies.Time = time, new LinearEasing());
        await Fade(_fireflies, 0, 1);
        _fireflies.IsVisible = false;
    }

    async Task _CountDown(int seconds, CancellationToken cancellation)
    {
        // With 0 or less the loop is skipped, but the sign-in still waits one frame, so there is a
        // moment in which it can be cancelled.
        if (seconds <= 0) await NextFrame();
        // With 3 seconds it shows 3, 2 and 1, each for a second, and then signs in. The wait
        // doesn't take the token, so a cancelled countdown ends after its current second; the
        // check after the loop then keeps it from signing in.
        for (; seconds > 0 && !cancellation.IsCancellationRequested; seconds--)
        {
            _ShowStatus("login/guest_login_countdown", ("seconds", $"{seconds}"));
            await Wait(1);
        }
        if (!cancellation.IsCancellationRequested) _SignIn(_deviceLoginButton);
    }

    /// <summary>One way to sign in: its button, who does it, and the catalogue's item with the chips that it brings.</summary>
    sealed record Provider(Button Button, ILoginHandler Handler, string? BonusItem = null);
}
