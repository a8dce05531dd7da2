/*
 * Fills the sale panel that SplashScreenCtrl.ShowSale creates on the splash. The title comes from
 * the sale itself, while both pictures are looked up by fixed keys and so don't depend on which
 * sale runs.
 */
using Avalonia.Controls;

namespace Quillmoor.Scene;

/// <param name="Sale">The sale that runs.</param>
public sealed record SplashSaleOptions(Items.ItemConf Sale) : WidgetItemOptions;

/// <summary>Tells of a sale while the game starts.</summary>
public sealed class SplashSaleCtrl : WidgetItemCtrl<SplashSaleOptions>
{
    const double SecondsToAppear = 0.3;

    [Part] readonly ImageItemCtrl _saleBannerAsset = null!, _saleGirlAsset = null!;
    [Part] readonly TextBlock _title = null!;

    protected override void _SetOptions(SplashSaleOptions options)
    {
        _title.Text = LocalizationHandler.GetLocaleDynaConf(options.Sale, "n");
        _saleBannerAsset.SetUrl(Items.instance.GetImageAssetUrl("SALES_BANNER"));
        _saleGirlAsset.SetUrl(Items.instance.GetImageAssetUrl("SALE_MARKET_GIRL"));
        // Set before the fade begins, so the panel doesn't flash up at full strength.
        Opacity = 0;
        Run(() => Fade(this, 1, SecondsToAppear));
    }
}
