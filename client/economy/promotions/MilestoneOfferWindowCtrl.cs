/*
 * Shows a gift with a countdown that follows Main's Second, and claims it through
 * PromoCardCtrl.ClaimAndClose.
 */
namespace Quillmoor.Economy.Promotions;

public sealed record MilestoneOfferWindowOptions : ClosableWindowOptions
{
    public Items.ItemConf? milestoneOfferConf { get; init; }
}

/// <summary>A gift for all players that can be taken for some days.</summary>
public sealed class MilestoneOfferWindowCtrl : PromoCardCtrl
{
    Items.ItemConf? _Offer => (GetOptions() as MilestoneOfferWindowOptions)?.milestoneOfferConf;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (_Offer is not { } offer) return;
        Show(offer);
        ShowButton(LocalizationHandler.GetLocaleDynaConf(offer, "bt"));
        // Called directly so that the time is there before the first tick, and after ShowButton,
        // which would otherwise enable the button of a gift that is over.
        _OnTimerTick();
        Follow(Main.instance?.Second, _OnTimerTick);
    }

    protected override void OnClickClaimButton() => ClaimAndClose(_Offer);

    void _OnTimerTick()
    {
        // A missing end counts as 0 and so as over; an end equal to the current second is over
        // too.
        var end = _Offer!.As(OfferTerms.Read).End ?? 0;
        var isOver = end <= (long)User.Now;
        ShowTime(isOver ? Term("market/over") : Util.TimeLeft(end));
        if (isOver) ShowButton(Term("market/over"), isEnabled: false);
    }
}
