using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy.Promotions;

/// <summary>A window that offers one thing for free. All of them look alike; each knows what its button does.</summary>
public abstract class PromoCardCtrl : ClosableWindowCtrl
{
    [Part] readonly PileArt _pile = null!;
    [Part] readonly ImageItemCtrl _thumb = null!;
    [Part] readonly TextBlock _heading = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Control _time = null!;
    [Part] readonly TextBlock _endTime = null!;
    [Part] readonly Button _claimButton = null!;

    protected override Control? FirstFocus => _claimButton;

    protected abstract void OnClickClaimButton();

    protected override void OnCreated()
    {
        base.OnCreated();
        _claimButton.Click += (_, _) => OnClickClaimButton();
        ShowTime(null);
    }

    /// <summary>Shows an offer with its own texts, and its picture where it has one.</summary>
    protected void Show(Items.ItemConf offer, string? picture = null) => Show(LocalizationHandler.GetLocaleDynaConf(offer, "n"),
        LocalizationHandler.GetLocaleDynaConf(offer, "d"), offer.Reward, picture);

    protected void Show(string heading, string description, JsonObject? reward, string? picture = null)
    {
        _heading.Text = heading;
        RichText.Show(_description, description);
        _description.IsVisible = description.Length > 0;
        var (chips, tokens) = (reward.Long("c", 0), reward.Long("sc", 0));
        (_chips.Text, _chips.IsVisible) = ($"{chips:N0}", chips > 0);
        (_tokens.Text, _tokens.IsVisible) = ($"{tokens:N0}", tokens > 0);
        _pile.HoldsTokens = chips == 0;
        _pile.IsVisible = string.IsNullOrEmpty(picture);
        _thumb.SetUrl(picture);
    }

    /// <summary>Shows how long it is open; none for no end.</summary>
    protected void ShowTime(string? time)
    {
        _time.IsVisible = time is not null;
        _endTime.Text = time;
    }

    protected void ShowButton(string text, bool isEnabled = true) => (_claimButton.Content, _claimButton.IsEnabled) = (text, isEnabled);

    /// <summary>Claims the offer once; until the answer is there, more clicks change nothing.</summary>
    protected async Task<Offers.PromoClaim> Claim(Items.ItemConf offer)
    {
        _claimButton.IsEnabled = false;
        var end = await Offers.ClaimPromoVIPTokens(offer);
        _claimButton.IsEnabled = true;
        return end;
    }

    /// <summary>The same for what is there once: whatever comes of it, the window closes.</summary>
    protected void ClaimAndClose(Items.ItemConf? offer)
    {
        if (offer is not null) Run(async () =>
        {
            await Claim(offer);
            Close();
        });
    }
}
