/*
 * Shows the GPG_OFFER item with the time it has left, and closes when that is up. The close
 * button, the back key and the claim button all end in _Answer, and only the last opens the link.
 */
namespace Quillmoor.Economy.Promotions;

/// <summary>Tells of the desktop build in the phones' store. Once it was answered it stays away for some time.</summary>
public sealed class GooglePlayGamesOfferWindowCtrl : PromoCardCtrl
{
    static Items.ItemConf? _GPGOfferConf => Items.instance.GetItemByName("GPG_OFFER");

    public override void OnClickCloseButton() => _Answer(openLink: false);

    public override void OnClickAndroidBack() => _Answer(openLink: false);

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (_GPGOfferConf is not { } offer) return;
        Show(offer, Util.GetThumbUrl(offer));
        ShowButton(Term("common/go"), isEnabled: __Config.IS_GPG_DESKTOP);
        // Called once by hand, so that the time is there before the first second has passed.
        _OnTimerTick();
        Follow(Main.instance?.Second, _OnTimerTick);
    }

    protected override void OnClickClaimButton() => _Answer(openLink: true);

    void _OnTimerTick()
    {
        // A missing item, a missing end or an end equal to now closes the window, and no answer is
        // noted.
        if (_GPGOfferConf?.As(OfferTerms.Read).End is not { } end || end <= (long)User.Now) Close();
        else ShowTime(Util.TimeLeft(end));
    }

    void _Answer(bool openLink)
    {
        if (openLink) Util.OpenInAppUrl(__Config.googlePlayGameOffer);
        if (_GPGOfferConf is { } offer)
        {
            Offers.NoteAnswer(offer);
            Analytics.TrackCustom("offer_collect",
                new() { ["offer_name"] = offer.name }, new() { ["offer_id"] = offer.itemId }, includeUserdata: true);
        }
        Close();
    }
}
