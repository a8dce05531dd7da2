/*
 * Shows a gift found by its name and claims it through PromoCardCtrl.ClaimAndClose, which closes
 * the window once the claim has ended.
 */
namespace Quillmoor.Economy.Promotions;

public sealed record SpecialOfferPopupWindowOptions : ClosableWindowOptions
{
    public string SpecialOfferName { get; init; } = "";
}

/// <summary>A gift that is there once.</summary>
public sealed class SpecialOfferPopupWindowCtrl : PromoCardCtrl
{
    Items.ItemConf? _Offer => Items.instance.GetItemByName((GetOptions() as SpecialOfferPopupWindowOptions)?.SpecialOfferName ?? "");

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // Without an offer the card is left unfilled; ClaimAndClose ignores a null offer as well.
        if (_Offer is not { } offer) return;
        Show(offer);
        ShowButton(Term("common/collect"));
    }

    protected override void OnClickClaimButton() => ClaimAndClose(_Offer);
}
