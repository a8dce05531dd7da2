using Avalonia.Controls;

namespace Quillmoor.Economy;

public sealed record OfferWidgetOptions(OfferKind Kind) : WidgetItemOptions;

/// <summary>An offer that ends soon, beside what the market always sells. It goes when it is over.</summary>
public sealed class OfferWidgetCtrl : WidgetItemCtrl<OfferWidgetOptions>
{
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _endTime = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Button _purchaseCost = null!;

    protected override void OnCreated() => _purchaseCost.Click += (_, _) =>
    {
        if (RunningOffer.Find(Options!.Kind) is { } offer) Up<MarketWindowCtrl>()?.PurchaseItem(offer.Pack.Item);
    };

    protected override void _SetOptions(OfferWidgetOptions options)
    {
        _Show();
        Follow(Main.instance?.Second, _Show);
    }

    void _Show()
    {
        if (RunningOffer.Find(Options!.Kind) is not { } offer)
        {
            Destroy();
            return;
        }
        _title.Text = offer.Title;
        _endTime.Text = Util.FormatTimeRemaining(offer.SecondsLeft);
        (_chips.Text, _chips.IsVisible) = ($"{offer.Pack.Chips:N0}", offer.Pack.Chips > 0);
        (_tokens.Text, _tokens.IsVisible) = ($"{offer.Pack.Tokens:N0}", offer.Pack.Tokens > 0);
        _purchaseCost.Content = PurchaseHandler.instance?.GetLocalizedPrice(offer.Pack.Item);
    }
}
