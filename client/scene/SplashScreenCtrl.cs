using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Scene;

/// <summary>Stands over everything until the first screen is ready, and tells how far the start has come.</summary>
public sealed class SplashScreenCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    const double BarSeconds = 0.5, LabelSeconds = 0.1;

    [Part] readonly NumberTweenCtrl _progressLabel = null!;
    [Part] readonly ProgressBarCtrl _progressBar = null!;
    [Part] readonly FireflyArt _fireflies = null!;
    [Part] readonly Panel _room = null!;
    [Part] readonly TextBlock _beta = null!, _tipMessages = null!;

    /// <summary>The splash while it exists.</summary>
    public static SplashScreenCtrl? instance => Shown<SplashScreenCtrl>();

    public void SetProgress(double progress)
    {
        _progressBar.AnimateProgress(progress, BarSeconds);
        _progressLabel.AnimateValue((long)Math.Floor(progress * 100 + 1e-9), LabelSeconds);
    }

    /// <summary>Shows how far a download has come, from 0 to 1.</summary>
    public void SetDownloadProgress(double progress) => _progressBar.AnimateProgress(progress, BarSeconds);

    /// <summary>Tells of the sale that runs.</summary>
    public void ShowSale(Items.ItemConf sale) =>
        Util.CreateInstance(R.data.coreUtil.SplashSale, _room).SetOptions(new SplashSaleOptions(sale));

    /// <summary>Nothing moves while another window covers all of it.</summary>
    public void SetCovered(bool isCovered) => _fireflies.IsVisible = !isCovered;

    protected override void _SetOptions(ClosableWindowOptions options)
    {
        _beta.Text = __Config.versionName;
        _tipMessages.Text = LoadingTips.Pick();
        SoundController.instance.Play("window_splash_screen");
        SoundController.instance.PlayBackgroundMusic("background_music_intro");
        _ = new EndlessMotion(_fireflies, _LetFirefliesFly);
    }

    async Task _LetFirefliesFly(CancellationToken end)
    {
        while (true) await Timeline.Animate(FireflyArt.Round, share => _fireflies.Time = share * FireflyArt.Round, end);
    }
}
