/*
 * Runs a banner through the reasons to buy tokens now. _Show picks a reason by index and keeps it
 * in _shown, which the timer, the pulse and the press read. _Rotate moves the index on while
 * several reasons count. When the shown reason stops counting, a change of the player's stats or
 * the next tick goes back to index 0.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Market;

public sealed record SalesWidgetOptions : WidgetItemOptions;

/// <summary>Tells why tokens are worth buying now, one reason after the other. A press on it shows where it counts.</summary>
public sealed class SalesWidgetCtrl : WidgetItemCtrl<SalesWidgetOptions>
{
    const double SecondsToRead = 5.5, SecondsToChange = 0.5, SecondsBeforePulse = 0.25;

    [Part] readonly Button _button = null!;
    [Part] readonly Control _banner = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _note = null!;
    [Part] readonly Control _time = null!;
    [Part] readonly TextBlock _endTime = null!;

    PackBonusKind _shown;

    /// <summary>The reasons that count for the player now.</summary>
    public static IReadOnlyList<PackBonusKind> Reasons =>
    [
        .. FirstPurchaseOfferWindowCtrl.Tokens > 0 ? [PackBonusKind.First] : Array.Empty<PackBonusKind>(),
        .. Offers.GetActiveSale() is not null ? [PackBonusKind.Sale] : Array.Empty<PackBonusKind>(),
    ];

    /// <summary>Leads to the packs, and lets those swell for which the reason counts.</summary>
    public void OnClickButtonOffer()
    {
        if (Up<MarketWindowCtrl>() is not { } market) return;
        var shown = _shown;
        market.ShowTab("purchase");
        market.Pulse(shown, SecondsBeforePulse);
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickButtonOffer();

    protected override void _SetOptions(SalesWidgetOptions options)
    {
        _Show(0);
        Follow(Main.instance?.Second, _ShowTime);
        Follow(User.instance.StatsChanged, () =>
        {
            if (!Reasons.Contains(_shown)) _Show(0);
        });
        Run(_Rotate);
    }

    async Task _Rotate()
    {
        // Starts at 1 because _SetOptions has already shown 0. With two reasons, index 1 shows the
        // sale and index 2 wraps round to the first purchase.
        for (var index = 1; ; index++)
        {
            if (Up<MarketWindowCtrl>() is { } market) market.Pulse(_shown, SecondsBeforePulse);
            await Wait(SecondsToRead);
            if (Reasons.Count > 1)
            {
                await Fade(_banner, 0, SecondsToChange);
                _Show(index);
                await Fade(_banner, 1, SecondsToChange);
            }
        }
    }

    void _Show(int index)
    {
        var reasons = Reasons;
        // Hiding also gives room back: MarketShelves keeps a strip for the banner only while this
        // is visible.
        IsVisible = reasons.Count > 0;
        // Without reasons the remainder below would divide by 0; _shown then keeps its last value.
        if (reasons.Count == 0) return;
        _shown = reasons[index % reasons.Count];
        (_title.Text, _note.Text) = _shown == PackBonusKind.First
            ? (Term("market/first_purchase_offer"), $"+{FirstPurchaseOfferWindowCtrl.Tokens:N0} {Term("market/first_on_top")}")
            : (LocalizationHandler.GetLocaleDynaConf(Offers.GetActiveSale()!, "n"), Term("market/sale_note"));
        _ShowTime();
    }

    void _ShowTime()
    {
        var sale = Offers.GetActiveSale();
        _time.IsVisible = _shown == PackBonusKind.Sale && sale is not null;
        // _Show calls this method in turn, but that can't go round in circles: once the sale is
        // over, Reasons lacks it, so _Show either puts another reason in _shown or returns early.
        if (_time.IsVisible) _endTime.Text = Util.TimeLeft(sale!.As(OfferTerms.Read).End ?? 0);
        else if (_shown == PackBonusKind.Sale) _Show(0);
    }
}
