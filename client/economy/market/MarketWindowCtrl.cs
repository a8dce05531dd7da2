using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Economy.Market;

public sealed record MarketWindowOptions : ClosableWindowOptions;

/// <summary>Sells VIP tokens for money, and chips for tokens.</summary>
public sealed class MarketWindowCtrl : ClosableWindowCtrl<MarketWindowOptions>
{
    /// <summary>The title ends so far before the tabs' place, where the button to close is.</summary>
    const double CloseButtonWidth = 48;

    const double GapBesidePurse = 16;

    [Part] readonly Control _purse = null!;
    [Part] readonly NumberTweenCtrl _chips = null!;
    [Part] readonly NumberTweenCtrl _buttonSpCoinsText = null!;
    [Part] readonly PurchaseStatusCtrl _purchaseStatus = null!;

    /// <summary>The open market, or null.</summary>
    public static MarketWindowCtrl? instance => Shown<MarketWindowCtrl>();

    /// <summary>Buys a pack for money.</summary>
    public void PurchaseItem(Items.ItemConf pack) => _purchaseStatus.Buy(pack);

    /// <summary>Buys what an offer sells.</summary>
    public void PurchaseItem(RunningOffer offer) => _purchaseStatus.Buy(offer);

    /// <inheritdoc cref="UIController.ShowMarketWindow"/>
    public void ShowTab(string id) => TabsWidget!.SelectButton(id);

    /// <summary>Lets the extra tokens of the packs swell for which a reason counts, if they are in sight.</summary>
    public void Pulse(PackBonusKind reason, double delay) => Run(async () =>
    {
        await Wait(delay);
        foreach (var pack in DownAll<MarketListItemCtrl>()) pack.Pulse(reason);
    });

    protected override void _SetOptions(MarketWindowOptions options)
    {
        if (TabsWidget!.FindPart("Strip") is { } strip)
        {
            strip.IsVisible = options.tabsWidgetOptions?.buttons.Count > 1;
            TabsWidget.LayoutUpdated += (_, _) => _PlaceTabs(strip);
        }
        _chips.SetValue(User.instance.stats.cash);
        _buttonSpCoinsText.SetValue(User.instance.stats.specialCash);
        Follow(User.instance.StatsChanged, () =>
        {
            _chips.AnimateValue(User.instance.stats.cash);
            _buttonSpCoinsText.AnimateValue(User.instance.stats.specialCash);
        });
    }

    /// <summary>The tabs stand in the middle of the title, or further left where a full purse needs the room.</summary>
    void _PlaceTabs(Control strip)
    {
        var (tabs, room) = (TabsWidget!, TabsWidget!.Bounds.Width);
        var missing = (room + strip.Bounds.Width) / 2 + GapBesidePurse + _purse.Bounds.Width + CloseButtonWidth - room;
        tabs.Padding = new(tabs.Padding.Left, tabs.Padding.Top, Math.Max(0, 2 * missing), tabs.Padding.Bottom);
    }
}

/// <summary>
/// Offers that end soon stand at the left, one below the other; what is always sold has the rest of the room, with a banner
/// above it while there is a reason for one.
/// </summary>
public sealed class MarketShelves : Panel
{
    const double OfferWidth = 256, BannerHeight = 56, Gap = 16;

    protected override Size MeasureOverride(Size availableSize)
    {
        foreach (var (child, place) in _Places(availableSize)) child.Measure(place.Size);
        return availableSize;
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        foreach (var (child, place) in _Places(finalSize)) child.Arrange(place);
        return finalSize;
    }

    IEnumerable<(Control Child, Rect Place)> _Places(Size room)
    {
        var offers = Children.Where(child => child is OfferWidgetCtrl).ToArray();
        var height = (room.Height - Gap * (offers.Length - 1)) / Math.Max(1, offers.Length);
        for (var i = 0; i < offers.Length; i++) yield return (offers[i], new(0, i * (height + Gap), OfferWidth, height));
        var left = offers.Length > 0 ? OfferWidth + Gap : 0;
        var top = Children.Any(child => child is SalesWidgetCtrl { IsVisible: true }) ? BannerHeight + Gap : 0;
        var width = room.Width - left;
        foreach (var child in Children.Except(offers))
            yield return (child, child is SalesWidgetCtrl ? new(left, 0, width, BannerHeight) : new(left, top, width, room.Height - top));
    }
}
