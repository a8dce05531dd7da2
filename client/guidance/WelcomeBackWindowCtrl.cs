/*
 * Shows a returning player his bonus, counts it up by his level and claims it when he presses the
 * button, closing once the reply is there.
 */
using Avalonia.Controls;
using Quillmoor.Economy;

namespace Quillmoor.Guidance;

public sealed record WelcomeBackWindowOptions : ClosableWindowOptions;

/// <summary>Greets a player who was away for long. The higher his level, the more chips wait for him.</summary>
public sealed class WelcomeBackWindowCtrl : ClosableWindowCtrl<WelcomeBackWindowOptions>
{
    const double SecondsBeforeCounting = 2;

    [Part] readonly Panel _character = null!;
    [Part] readonly TextBlock _greeting = null!;
    [Part] readonly NumberTweenCtrl _rewards = null!;
    [Part] readonly TextBlock _factor = null!;
    [Part] readonly Button _claimButton = null!;

    protected override Control FirstFocus => _claimButton;

    static Items.ItemConf? _WelcomeBackConfig => Items.instance.GetItemByName("WELCOME_BACK_BONUS");

    public void OnClickCollectButton()
    {
        if (_WelcomeBackConfig is not { } offer) return;
        // Disabled before the claim goes out, so that a second press can't send another.
        _claimButton.IsEnabled = false;
        Offers.Claim(offer.itemId, reply =>
        {
            // The window may be gone by the time the reply comes.
            if (IsDestroyed) return;
            // The flier needs a reply that brought no gain; without any reply the window just
            // closes.
            if (!Offers.ShowGain(offer, reply) && reply is not null) UIController.Flier(Term("flier/bonus_claim_unsuccessful"));
            Close();
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Util.CreateInstance(R.data.dealer.Dealer, _character);
        _claimButton.Click += (_, _) => OnClickCollectButton();
    }

    protected override void _SetOptions(WelcomeBackWindowOptions options)
    {
        var chips = _WelcomeBackConfig?.Reward.Long("c", 0) ?? 0;
        // The level counts only up to WBBMC: at level 12 with a cap of 10 and 5,000 chips, the
        // number runs from 5,000 to 50,000.
        var level = Math.Min(User.instance.stats.level, Items.instance.GetGameConfig("WBBMC", 1));
        RichText.Show(_greeting, RichText.Escape(Term("lobby/welcome_back", ("name", User.instance.info.name))));
        _rewards.SetValue(chips);
        _factor.IsVisible = level > 1 && chips > 0;
        _factor.Text = Term("lobby/chips_per_level", ("chips", $"{chips:N0}"), ("level", $"{level}"));
        SoundController.instance.Play("window_success");
        // With a factor of one or no chips there is nothing to count up.
        if (!_factor.IsVisible) return;
        _rewards.playScrollSound = true;
        Run(async () =>
        {
            await Wait(SecondsBeforeCounting);
            _rewards.AnimateValue(chips * level);
        });
    }
}
