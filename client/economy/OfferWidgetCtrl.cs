using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Economy.Market;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy;

/// <param name="IsFirst">The first one draws the eye.</param>
public abstract record OfferWidgetOptions(bool IsFirst) : WidgetItemOptions;

public sealed record LimitedOfferWidgetOptions(bool IsFirst) : OfferWidgetOptions(IsFirst);

/// <summary>For all players, some days of the week.</summary>
public sealed class LimitedOfferWidgetCtrl() : OfferWidgetCtrl(OfferKind.Limited);

public sealed record LevelUpOfferWidgetOptions(bool IsFirst) : OfferWidgetOptions(IsFirst);

/// <summary>A new level has brought it.</summary>
public sealed class LevelUpOfferWidgetCtrl() : OfferWidgetCtrl(OfferKind.LevelUp);

/// <summary>An offer that ends soon, beside what the market always sells. It goes when it is over.</summary>
public abstract class OfferWidgetCtrl(OfferKind kind) : WidgetItemCtrl<OfferWidgetOptions>
{
    const double LeastHeightForPile = 300;

    [Part] readonly Button _detailsButton = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _endTime = null!;
    [Part] readonly PileArt _pile = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Button _purchaseCost = null!;

    /// <summary>Its own window compares its price with what the pack is worth.</summary>
    public void OnClickButtonDetails()
    {
        if (kind == OfferKind.LevelUp) UIController.ShowLevelOfferPupupWindow();
        else UIController.ShowLimitedOfferPupupWindow();
    }

    protected override void OnCreated()
    {
        _detailsButton.Click += (_, _) => OnClickButtonDetails();
        _purchaseCost.Click += (_, _) =>
        {
            if (RunningOffer.Find(kind) is { } offer) Up<MarketWindowCtrl>()?.PurchaseItem(offer);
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
        if (RunningOffer.Find(kind) is not { } offer)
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
