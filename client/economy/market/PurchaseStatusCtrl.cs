using Avalonia.Controls;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy.Market;

/// <summary>Lies over a window that sells for money: buys a pack, and says how far the purchase is.</summary>
public sealed class PurchaseStatusCtrl : BaseComponent
{
    [Part] readonly Control _statusMessageContainer = null!;
    [Part] readonly TextBlock _statusMessage = null!;

    /// <summary>Buys what an offer sells.</summary>
    public void Buy(RunningOffer offer, Action? whenBought = null)
    {
        var before = User.instance.stats.cash;
        Buy(offer.Pack.Item, () =>
        {
            Analytics.TrackCustom(offer.Kind == OfferKind.LevelUp ? "level_up_offer_purchase" : "limited_offer_purchase", null,
                new() { ["cash_before"] = before, ["cash_after"] = User.instance.stats.cash }, includeUserdata: true);
            whenBought?.Invoke();
        });
    }

    /// <param name="pack">What is bought.</param>
    /// <param name="whenBought">Called when the purchase has been credited and the window still stands.</param>
    public void Buy(Items.ItemConf pack, Action? whenBought = null)
    {
        if (PurchaseHandler.instance is not { } handler || _statusMessageContainer.IsVisible) return;
        Analytics.TrackPurchaseSteps("onClickBuy");
        _Show(Term("common/loading_please_wait"));
        handler.SetUpdateStatusCallback(_Show);
        handler.PurchaseItem(pack, isBought =>
        {
            handler.SetUpdateStatusCallback(null);
            if (IsDestroyed) return;
            _Show(null);
            if (isBought) whenBought?.Invoke();
        });
    }

    protected override void OnCreated() => _Show(null);

    void _Show(string? status)
    {
        _statusMessageContainer.IsVisible = status is not null;
        _statusMessage.Text = status;
    }
}
