using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Economy;

/// <param name="offer">What is given.</param>
public sealed record SlideInPanelItemGiftOptions(Items.ItemConf offer) : SlideInPanelItemOptions;

/// <summary>A small gift in passing, which leaves the table in sight. Who has no hand free for it gets it nevertheless.</summary>
public sealed class SlideInPanelItemGiftCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Button _collectButton = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemGiftOptions { offer: var offer }) return;
        Message!.Text = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        RichText.Show(Number!, Offers.DescribeGain(offer.data["OC"]?["dbup"] as JsonObject));
        this.FindAncestorOfType<SlideInPanelCtrl>()?.OnClose += _ => Offers.Take(offer);
    }

    protected override void OnCreated() => _collectButton.Click += (_, _) => Close();
}
