using Avalonia.Controls;

namespace Quillmoor.Economy;

/// <param name="offer">What is given.</param>
public sealed record SlideInPanelItemGiftOptions(Items.ItemConf offer) : SlideInPanelItemOptions;

/// <summary>A small gift in passing, which leaves the table in sight.</summary>
public sealed class SlideInPanelItemGiftCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Button _collectButton = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemGiftOptions { offer: var offer }) return;
        Message!.Text = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        RichText.Show(Number!, Offers.DescribeGain(offer.data["OC"]?["dbup"] as JsonObject));
    }

    protected override void OnCreated() => _collectButton.Click += (_, _) =>
    {
        if (GetOptions() is SlideInPanelItemGiftOptions own) Offers.Take(own.offer);
        Close();
    };
}
