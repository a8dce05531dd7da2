using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy.Market;

/// <summary>A deal: chips, or chips for a machine, for VIP tokens. The slider says how much of it.</summary>
public sealed class MarketDealItemCtrl : DataListItemCtrl<TokenDeal>
{
    const int SmallestPile = 2, MorePiles = 8;

    [Part] readonly PileArt _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _amount = null!;
    [Part] readonly TextBlock _label = null!;
    [Part] readonly Slider _slider = null!;
    [Part] readonly Button _buyButton = null!;
    [Part] readonly TextBlock _cost = null!;

    long _currentBuyCount = 1;

    /// <summary>Buys a deal some times at once; the callback tells whether it worked.</summary>
    /// <param name="deal">What is bought.</param>
    /// <param name="buyCount">How many packs; none is no purchase and works.</param>
    /// <param name="callback">Called once. The player's balances are up to date by then.</param>
    /// <param name="showStatsCollectWindow">Whether the player sees what he got.</param>
    public static void BuyInventoryItem(Items.ItemConf deal, long buyCount, Action<bool> callback, bool showStatsCollectWindow = false)
    {
        if (buyCount < 1)
        {
            callback(true); // nothing is missing
            return;
        }
        var parameters = new Dictionary<string, string?> { ["iid"] = $"{deal.itemId}", ["c"] = $"{buyCount}" };
        IO.Api("inventory/buy_deal", parameters, reply =>
        {
            var isAccepted = reply.IsDone;
            var gain = isAccepted ? reply.json?["_inuse"]?["dbup"] as JsonObject : null;
            var name = LocalizationHandler.GetLocaleDynaConf(deal, "n");
            if (!isAccepted && !reply.isCancelled) UIController.Flier(Term("flier/unable_to_buy") + name);
            if (gain is not null && showStatsCollectWindow)
            {
                var reward = new StatsCollectReward($"{Term("market/buy_deal")} | {name}", null, gain);
                UIController.ShowStatsCollectWindow(reward, showWhileInPokerRoom: false);
            }
            callback(gain is not null);
        }, User.Signed);
    }

    public void OnClickBuyButton()
    {
        if (Item is not { } deal) return;
        if (User.instance.stats.specialCash < deal.Price * _currentBuyCount)
        {
            Run(() => UIController.OfferTokens(Term("confirm/not_enough_vip_token_buy"), Life).WaitAsync(Life));
            return;
        }
        _buyButton.IsEnabled = false;
        BuyInventoryItem(deal.Item, _currentBuyCount, isBought =>
        {
            if (IsDestroyed) return;
            _buyButton.IsEnabled = true;
            if (isBought) _slider.Value = (_slider.Minimum + _slider.Maximum) / 2; // all that he had would be the next purchase
        }, showStatsCollectWindow: true);
    }

    protected override void OnCreated()
    {
        _buyButton.Click += (_, _) => OnClickBuyButton();
        _slider.ValueChanged += (_, _) => _UpdateValues();
        Follow(User.instance.StatsChanged, _UpdateValues);
    }

    protected override void _SetOptions(TokenDeal deal)
    {
        _name.Text = LocalizationHandler.GetLocaleDynaConf(deal.Item, "n");
        _thumb.HoldsTokens = deal.Currency == "sc";
        _thumb.Color = Currency.ColorOf(deal.Currency);
        _UpdateValues();
    }

    void _UpdateValues()
    {
        if (Item is not { } deal) return;
        _currentBuyCount = deal.PacksAt(_slider.Value, User.instance.stats.specialCash);
        _thumb.Size = SmallestPile + (int)(_slider.Value * MorePiles);
        _amount.Text = $"{deal.Amount * _currentBuyCount:N0}";
        _cost.Text = $"{deal.Price * _currentBuyCount:N0}";
        var owned = User.instance.stats.GetStatsByName(deal.Currency);
        _label.Text = Term("market/you_have_chips", ("0", $"{owned:N0}"), ("1", Util.NameOf(deal.Currency, owned)));
    }
}
