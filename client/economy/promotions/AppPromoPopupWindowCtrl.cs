/*
 * Shows an offer whose one button does two jobs: the first click opens the offer's page, and later
 * ones claim the reward. _linkOpened tells which it is, and without an offer from SetOptions a
 * click does nothing.
 */
namespace Quillmoor.Economy.Promotions;

public sealed record AppPromoPopupWindowOptions : ClosableWindowOptions
{
    public Items.ItemConf? itemConf { get; init; }
}

/// <summary>Sends the player to a page, and gives him his reward when he is back.</summary>
public sealed class AppPromoPopupWindowCtrl : PromoCardCtrl
{
    const double SecondsToLeave = 2;

    bool _linkOpened;

    Items.ItemConf? _Offer => (GetOptions() as AppPromoPopupWindowOptions)?.itemConf;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (_Offer is not { } offer) return;
        Show(offer, Util.GetThumbUrl(offer));
        ShowButton(offer.data["LEN"].Text("bt") is null ? Term("common/go") : LocalizationHandler.GetLocaleDynaConf(offer, "bt"));
    }

    protected override void OnClickClaimButton()
    {
        if (_Offer is not { } offer) return;
        if (_linkOpened)
        {
            Run(() => _Claim(offer));
            return;
        }
        var link = offer.As(Promotion.Read).Link;
        if (link.Length == 0) return;
        // Not set back while the window lives, so after a refused claim the next click claims
        // again and doesn't open the page.
        _linkOpened = true;
        Util.OpenURLConfirm(link, "Store Page");
        Analytics.TrackAppPromoAnalytics("open_link", offer.name);
        Run(async () =>
        {
            await Wait(SecondsToLeave);
            ShowButton(Term("common/claim_rewards_btn_txt"));
        });
    }

    async Task _Claim(Items.ItemConf offer)
    {
        var end = await Claim(offer);
        if (end == Offers.PromoClaim.Done) Analytics.TrackAppPromoAnalytics("claim_reward", offer.name);
        // Refused leaves the window open for another try; an end that is neither Done nor Refused
        // closes it untracked.
        if (end != Offers.PromoClaim.Refused) Close();
    }
}
