/*
 * Shows one token pack as a row of the market list, with a tag for the extra tokens this player
 * would get now. _SetOptions keeps the pack and fills the row, then _ShowBonuses asks the pack for
 * its bonuses, with _Buyer describing the player. _ShowBonuses also plans its own next call for
 * when the earliest bonus ends, and _nextEnd tells a current wait from an outdated one. A click
 * passes the pack's item to the market window.
 */
using System.Globalization;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy;

/// <summary>A pack of VIP tokens with its price, and what comes on top of it now.</summary>
public sealed class MarketListItemCtrl : DataListItemCtrl<TokenPack>
{
    const int SmallestPile = 2, LargestPile = 10;

    [Part] readonly PileArt _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Button _cost = null!;
    [Part] readonly Border _saleTag = null!;
    [Part] readonly TextBlock _saleInfo = null!;

    TokenPack? _pack;
    IReadOnlyList<PackBonus> _bonuses = [];
    long _nextEnd;

    public void OnClickBuyButton()
    {
        if (_pack is not null) Up<MarketWindowCtrl>()?.PurchaseItem(_pack.Item);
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

    protected override void OnCreated() => _cost.Click += (_, _) => OnClickBuyButton();

    protected override void _SetOptions(TokenPack pack)
    {
        _pack = pack;
        var (index, count) = (GetOptions()!.index, GetOptions()!.totalCount);
        // Spreads the packs evenly between the two sizes: of five, index 0 gets 2, index 2 gets 2
        // + 2 * 8 / 4 = 6 and index 4 gets 10. Math.Max keeps a list of one from dividing by zero.
        _thumb.Size = SmallestPile + index * (LargestPile - SmallestPile) / Math.Max(1, count - 1);
        _name.Text = $"{pack.Tokens:N0}";
        _cost.Content = PurchaseHandler.instance?.GetLocalizedPrice(pack.Item);
        _cost.Classes.Set("main", pack.IsSpecial);
        _ShowBonuses(pack);
    }

    void _ShowBonuses(TokenPack pack)
    {
        _bonuses = pack.BonusesFor(_Buyer());
        _saleTag.IsVisible = _bonuses.Count > 0;
        _saleInfo.Text = $"+{_bonuses.Sum(bonus => bonus.Tokens):N0}";
        ToolTip.SetTip(_saleTag, string.Join('\n', _bonuses.Select(_Describe)));
        var end = _bonuses.Where(bonus => bonus.Until > 0).Select(bonus => bonus.Until).DefaultIfEmpty().Min();
        // Either no bonus has an end (0), or a wait for this same end was already started and a
        // second would only repeat it.
        if (end == _nextEnd) return;
        _nextEnd = end;
        if (end > 0) Run(async () =>
        {
            await Wait(Math.Max(1, end - User.Now + 1)); // then the server gives it no more
            // A later call has put another end here, so this wait is outdated.
            if (_nextEnd != end || _pack is null) return;
            // Cleared so that the call below can plan a wait even if the same end comes back.
            _nextEnd = 0;
            _ShowBonuses(_pack);
        });
    }

    static PackBuyer _Buyer()
    {
        var (user, sale) = (User.instance, Offers.GetActiveSale());
        var percent = user.info.tournamentLeagueItemConf?.data["C"].Text("bp_iap");
        // A missing or unreadable percentage counts as 0; the invariant culture reads "7.5" alike
        // whatever the system's language.
        return new((long)User.Now, user.stats.purchaseCount, Items.instance.GetGameConfig("FPOFR", 0),
            user.info.lastPurchaseTime + Items.instance.GetGameConfig("NPOD", 0), user.stats.nextPurchaseOffer,
            sale?.As(OfferTerms.Read).End ?? 0, decimal.TryParse(percent, NumberStyles.Number, CultureInfo.InvariantCulture, out var share) ? share : 0);
    }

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
