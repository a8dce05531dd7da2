using Avalonia.Controls;

namespace Quillmoor.Net;

/// <summary>
/// One calm line about a connection. The window stays open all the time; its line comes and goes. Of several lines only the
/// most important is seen.
/// </summary>
public abstract class ConnectivityBannerCtrl : ClosableWindowCtrl
{
    static readonly List<ConnectivityBannerCtrl> _shownBanners = [];

    // "Background" is what the control itself has already
    [Part] protected readonly Border Plate = null!;
    [Part] protected readonly TextBlock Message = null!;

    protected bool _showState { get; private set; }

    protected internal override bool ShowsSomething => _showState;

    /// <summary>The higher, the more important.</summary>
    protected abstract int Importance { get; }

    protected void ShowBanner()
    {
        if (_showState) return;
        _showState = true;
        _shownBanners.Add(this);
        _ShowMostImportant();
        Run(() => PlayClip("ShowBanner"));
    }

    protected void HideBanner()
    {
        if (!_showState) return;
        _showState = false;
        _shownBanners.Remove(this);
        Run(_PlayHide);
    }

    protected override void OnDestroyed()
    {
        _shownBanners.Remove(this);
        _ShowMostImportant();
        base.OnDestroyed();
    }

    static void _ShowMostImportant()
    {
        var first = _shownBanners.MaxBy(banner => banner.Importance);
        foreach (var banner in _shownBanners) banner.Plate.IsVisible = banner == first;
    }

    async Task _PlayHide()
    {
        await PlayClip("HideBanner");
        if (!_showState) Plate.IsVisible = false;
        _ShowMostImportant();
    }
}
