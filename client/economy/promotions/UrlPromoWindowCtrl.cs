/*
 * Fills the card with a promo code and its rewards; the button only closes the window.
 */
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
        // The code is escaped for the description, which RichText draws; the heading is plain text
        // and takes it as it is.
        var (rewards, code) = (Util.SerializeRewards(own.rewards), RichText.Escape(own.promoCode));
        Show(own.promoCode, Term("market/get_with_code", ("rewards", rewards), ("code", code)), own.rewards);
        ShowButton(Term("common/ok_text"));
    }

    protected override void OnClickClaimButton() => Close();
}
