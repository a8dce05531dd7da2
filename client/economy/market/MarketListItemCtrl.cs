/*
 * Shows one pack of VIP tokens and passes a press on its button to the market window around it.
 * _SetOptions fills the row once, then _ShowTime renews price and time left with each tick of
 * Main's Second. For the extra tokens, _Buyer gathers what counts of the player and BonusesFor
 * turns it into _bonuses; the tag, its tip, _End and Pulse work from that list until it is made
 * anew.
 */
using System.Globalization;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy.Market;

/// <summary>A pack of VIP tokens with its price, and what comes on top of it now.</summary>
public sealed class MarketListItemCtrl : DataListItemCtrl<TokenPack>
{
    const int SmallestPile = 2, LargestPile = 10;

    [Part] readonly PileArt _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Button _cost = null!;
    [Part] readonly Border _saleTag = null!;
    [Part] readonly TextBlock _saleInfo = null!;
    [Part] readonly Control _saleTime = null!;
    [Part] readonly TextBlock _saleEnd = null!;

    IReadOnlyList<PackBonus> _bonuses = [];

    /// <summary>The last second of those extra tokens that end first; 0 when none of them do.</summary>
    long _End => _bonuses.Where(bonus => bonus.Until > 0).Select(bonus => bonus.Until).DefaultIfEmpty().Min();

    public void OnClickBuyButton()
    {
        if (Item is { } pack) Up<MarketWindowCtrl>()?.PurchaseItem(pack.Item);
    }

    /// <summary>Lets the extra tokens swell if they are given for this reason.</summary>
    public void Pulse(PackBonusKind reason)
    {
        if (_bonuses.Any(bonus => bonus.Kind == reason)) Run(async () =>
        {
            await Scale(_saleTag, 1.25, 0.15, new SineEaseInOut());
            await Scale(_saleTag, 1, 0.25, new SineEaseInOut());
        });
    }

    protected override void OnCreated()
    {
        _cost.Click += (_, _) => OnClickBuyButton();
        Follow(Main.instance?.Second, _ShowTime);
    }

    protected override void _SetOptions(TokenPack pack)
    {
        var (index, count) = (GetOptions()!.index, GetOptions()!.totalCount);
        // The piles grow evenly from the first row to the last: of five rows, index 1 gets 2 + 1 *
        // 8 / 4 = 4 and index 4 gets 10. A single row divides by 1, not 0, and stays at 2.
        _thumb.Size = SmallestPile + index * (LargestPile - SmallestPile) / Math.Max(1, count - 1);
        _name.Text = $"{pack.Tokens:N0}";
        _description.Text = LocalizationHandler.GetLocaleDynaConf(pack.Item, "d");
        _description.IsVisible = !string.IsNullOrWhiteSpace(_description.Text);
        _cost.Classes.Set("main", pack.IsSpecial);
        _ShowBonuses(pack);
        _ShowTime();
    }

    /// <summary>Some extra tokens end soon, and the store may change its price at any time.</summary>
    void _ShowTime()
    {
        if (Item is not { } pack) return;
        _cost.Content = PurchaseHandler.instance?.GetLocalizedPrice(pack.Item);
        // _End is worked out afresh at each read, so after this line it may name the next bonus to
        // end, or 0, which hides the time.
        if (_End > 0 && _End < User.Now) _ShowBonuses(pack); // the server gives them no more
        _saleTime.IsVisible = _End > 0;
        _saleEnd.Text = Util.TimeLeft(_End);
    }

    void _ShowBonuses(TokenPack pack)
    {
        _bonuses = pack.BonusesFor(_Buyer());
        _saleTag.IsVisible = _bonuses.Count > 0;
        _saleInfo.Text = $"+{_bonuses.Sum(bonus => bonus.Tokens):N0}";
        ToolTip.SetTip(_saleTag, string.Join('\n', _bonuses.Select(_Describe)));
    }

    static PackBuyer _Buyer()
    {
        var (user, sale) = (User.instance, Offers.GetActiveSale());
        var percent = user.info.tournamentLeagueItemConf?.Settings.Text("bp_iap");
        // A 0 leaves its bonus out: BonusesFor skips a sale without an end and drops a bonus of no
        // tokens, as from a league percent that is missing or can't be read.
        return new((long)User.Now, user.stats.purchaseCount,
            FirstBonus: Items.instance.GetGameConfig("FPOFR", 0),
            RepeatUntil: user.info.lastPurchaseTime + Items.instance.GetGameConfig("NPOD", 0),
            RepeatBonus: user.stats.nextPurchaseOffer,
            SaleUntil: sale?.As(OfferTerms.Read).End ?? 0,
            LeaguePercent: decimal.TryParse(percent, NumberStyles.Number, CultureInfo.InvariantCulture, out var share) ? share : 0);
    }

    /// <summary>
    /// Relies on _ShowBonuses calling it right after _Buyer: a sale bonus needs an active sale, and
    /// a league bonus a percent from the league's item, so neither is null here.
    /// </summary>
    static string _Describe(PackBonus bonus)
    {
        var reason = bonus.Kind switch
        {
            PackBonusKind.First => Term("market/first_purchase_offer"),
            PackBonusKind.Repeat => Term("market/repeat_purchase_offer"),
            PackBonusKind.Sale => LocalizationHandler.GetLocaleDynaConf(Offers.GetActiveSale()!, "n"),
            _ => LocalizationHandler.GetLocaleDynaConf(User.instance.info.tournamentLeagueItemConf!, "n"),
        };
        return $"{reason}: +{bonus.Tokens:N0}";
    }
}
