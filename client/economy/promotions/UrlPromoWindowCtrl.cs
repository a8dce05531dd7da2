namespace Quillmoor.Economy.Promotions;

public sealed record UrlPromoWindowOptions : ClosableWindowOptions
{
    public string promoCode { get; init; } = "";
    public JsonObject? rewards { get; init; }
}

/// <summary>Tells what a promo code brings. It redeems nothing.</summary>
public sealed class UrlPromoWindowCtrl : PromoCardCtrl
{
    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not UrlPromoWindowOptions own) return;
        Show(own.promoCode, Term("market/get_with_code", ("rewards", Util.SerializeRewards(own.rewards)), ("code", RichText.Escape(own.promoCode))), own.rewards);
        ShowButton(Term("common/ok_text"));
    }

    protected override void OnClickClaimButton() => Close();
}
