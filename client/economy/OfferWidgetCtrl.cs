using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy;

/// <param name="Kind">Which offer.</param>
/// <param name="IsFirst">The first one draws the eye.</param>
public sealed record OfferWidgetOptions(OfferKind Kind, bool IsFirst) : WidgetItemOptions;

/// <summary>An offer that ends soon, beside what the market always sells. It goes when it is over.</summary>
public sealed class OfferWidgetCtrl : WidgetItemCtrl<OfferWidgetOptions>
{
    const double LeastHeightForPile = 300;

    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _endTime = null!;
    [Part] readonly PileArt _pile = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Button _purchaseCost = null!;

    protected override void OnCreated()
    {
        _purchaseCost.Click += (_, _) =>
        {
            if (RunningOffer.Find(Options!.Kind) is { } offer) Up<MarketWindowCtrl>()?.PurchaseItem(offer);
        };
        SizeChanged += (_, e) => _pile.IsVisible = e.NewSize.Height > LeastHeightForPile;
    }

    protected override void _SetOptions(OfferWidgetOptions options)
    {
        _purchaseCost.Classes.Set("main", options.IsFirst);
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
        _endTime.Text = offer.TimeLeft;
        (_chips.Text, _chips.IsVisible) = ($"{offer.Pack.Chips:N0}", offer.Pack.Chips > 0);
        (_tokens.Text, _tokens.IsVisible) = ($"{offer.Pack.Tokens:N0}", offer.Pack.Tokens > 0);
        _purchaseCost.Content = PurchaseHandler.instance?.GetLocalizedPrice(offer.Pack.Item);
    }
}
