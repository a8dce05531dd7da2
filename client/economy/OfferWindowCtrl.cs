/*
 * Shows a running offer of one kind in its own window, with title, time left, contents and price.
 * The two small classes only choose the kind; the base class does the rest. SetOptions draws at
 * once and then follows Main's Second, so _Show looks the offer up afresh at each signal and
 * closes the window when RunningOffer finds none.
 */
using Avalonia.Controls;
using Quillmoor.Economy.Market;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy;

public sealed record LimitedOfferWindowOptions : ClosableWindowOptions;

/// <summary>For all players, some days of the week.</summary>
public sealed class LimitedOfferWindowCtrl() : OfferWindowCtrl(OfferKind.Limited);

public sealed record LevelUpOfferWindowOptions : ClosableWindowOptions;

/// <summary>A new level has brought it.</summary>
public sealed class LevelUpOfferWindowCtrl() : OfferWindowCtrl(OfferKind.LevelUp);

/// <summary>An offer that ends soon, in a window of its own. It closes when it is over or bought.</summary>
public abstract class OfferWindowCtrl(OfferKind kind) : ClosableWindowCtrl
{
    [Part] readonly TextBlock _offerTitle = null!;
    [Part] readonly TextBlock _timmerInfo = null!;
    [Part] readonly Avatar _player = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly TextBlock _strikeCost = null!;
    [Part] readonly Button _purchaseCost = null!;
    [Part] readonly PurchaseStatusCtrl _purchaseStatus = null!;

    public void OnClickButtonPurchase()
    {
        // Looked up again, since the offer may have ended after the last redraw; then the click
        // does nothing.
        if (RunningOffer.Find(kind) is { } offer) _purchaseStatus.Buy(offer, Close);
    }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        _player.IsVisible = kind == OfferKind.LevelUp;
        _player.ShowPlayer(User.instance);
        _Show();
        Follow(Main.instance?.Second, _Show);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _purchaseCost.Click += (_, _) => OnClickButtonPurchase();
    }

    void _Show()
    {
        if (RunningOffer.Find(kind) is not { } offer)
        {
            Close();
            return;
        }
        var store = PurchaseHandler.instance;
        _offerTitle.Text = offer.Title;
        _player.Level = $"{offer.Level}";
        _timmerInfo.Text = offer.TimeLeft;
        (_chips.Text, _chips.IsVisible) = ($"{offer.Pack.Chips:N0}", offer.Pack.Chips > 0);
        (_tokens.Text, _tokens.IsVisible) = ($"{offer.Pack.Tokens:N0}", offer.Pack.Tokens > 0);
        // A former price of 0 leaves nothing to compare with, so the struck-out price is hidden.
        _strikeCost.IsVisible = offer.FormerPrice > 0;
        // Without a PurchaseHandler the price is an empty string, and the window still shows the
        // rest.
        var price = store?.GetLocalizedPrice(offer.Pack.Item) ?? "";
        _strikeCost.Text = PriceText.Like(price, store?.GetLocalizedPrice(offer.Pack.Item, offer.FormerPrice) ?? "");
        _purchaseCost.Content = price;
    }
}
