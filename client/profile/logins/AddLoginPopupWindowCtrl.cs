/*
 * Shows a login button for each service whose reward can still be had, and pays out that reward
 * after linking. A click goes through AddLoginItemCtrl.LinkAccount, then _ClaimOffer, and last the
 * avatar update and the closing of the window. The buttons, the check in IsOffered and the claim
 * all find the reward by account type through _RewardOf.
 */
using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Logins;

public sealed record AddLoginPopupWindowOptions : ClosableWindowOptions;

/// <summary>Offers a reward for another way to sign in, with which the player's chips are safe on every device.</summary>
public sealed class AddLoginPopupWindowCtrl : ClosableWindowCtrl<AddLoginPopupWindowOptions>
{
    /// <summary>The types of accounts that bring a reward.</summary>
    static readonly string[] _types = ["fb", "gg", "ap", "gpg"];

    [Part] readonly TextBlock _description = null!;
    [Part] readonly Button _gPGLoginButton = null!;
    [Part] readonly Button _googleLoginButton = null!;
    [Part] readonly Button _facebookLoginButton = null!;
    [Part] readonly Button _appleLoginButton = null!;

    /// <summary>
    /// Set while linking is under way, which blocks clicks on all four buttons; cleared when
    /// linking fails so that the player can try again.
    /// </summary>
    Button? _loginButton;

    /// <summary>Whether an account can be added here that brings a reward.</summary>
    public static bool IsOffered => _types.Any(_IsOffered);

    public void OnClickLoginButton(string authType)
    {
        if (_loginButton is not null || Login.instance.GetHandler(authType) is not { } handler) return;
        _loginButton = _ButtonOf(authType);
        _loginButton.IsEnabled = false;
        AddLoginItemCtrl.LinkAccount(handler, isLinked =>
        {
            // The reward is claimed even if the window has been closed meanwhile; only the closing
            // is skipped then.
            if (isLinked) _ClaimOffer(handler, () =>
            {
                User.instance.CheckAndUpdateUserAvatar(handler);
                if (!IsDestroyed) Close();
            });
            else if (!IsDestroyed && _loginButton is { } button)
            {
                button.IsEnabled = true;
                _loginButton = null;
            }
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var type in _types) _ButtonOf(type).Click += (_, _) => OnClickLoginButton(type);
    }

    protected override void _SetOptions(AddLoginPopupWindowOptions options)
    {
        Items.ItemConf? shown = null;
        foreach (var type in _types)
        {
            var isOffered = _ButtonOf(type).IsVisible = _IsOffered(type);
            // The first offered type in the order of _types sets the amount in the text: with "fb"
            // not offered but "gg" and "ap" offered, it is that of "gg". With none offered, "ap"
            // is used, and 0 if that has no reward either.
            if (isOffered) shown ??= _RewardOf(type);
        }
        var tokens = (shown ?? _RewardOf("ap"))?.Reward.Long("sc", 0) ?? 0;
        _description.Text = Term("addloginwindow/addlogin_description", ("vipTokenCount", tokens));
    }

    static bool _IsOffered(string authType) =>
        Login.instance.GetHandler(authType) is ProviderLoginHandler { IsAvailable: true } && Offers.IsOfferActive(_RewardOf(authType));

    /// <summary>
    /// The item's name is built from the type: "gpg" gives "LOGIN_REWARD_GPG".
    /// </summary>
    static Items.ItemConf? _RewardOf(string authType) =>
        Items.instance.GetGroupItem("PROMOTIONS", $"LOGIN_REWARD_{authType.ToUpperInvariant()}");

    static void _ClaimOffer(ILoginHandler loginHandler, Action done)
    {
        if (_RewardOf(loginHandler.GetAuthType()) is not { } offer)
        {
            done();
            return;
        }
        var name = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        UIController.Flier(Term("flier/claiming_offer") + name);
        Offers.Claim(offer.itemId, reply =>
        {
            // Without a gain in the reply there is nothing to show, but done must still run, or
            // the window would stay open.
            if (reply?["_ofcl"]?["dbup"] is JsonObject gain)
                UIController.ShowStatsCollectWindow(new StatsCollectReward(name, null, gain), done);
            else
                done();
        });
    }

    Button _ButtonOf(string authType) => authType switch
    {
        "fb" => _facebookLoginButton,
        "gg" => _googleLoginButton,
        "ap" => _appleLoginButton,
        _ => _gPGLoginButton,
    };
}
