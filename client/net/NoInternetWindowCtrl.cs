using Avalonia.Controls;

namespace Quillmoor.Net;

/// <summary>Tells that this computer has no network. It is open all the time and shows its line only then.</summary>
public sealed class NoInternetWindowCtrl : ConnectivityBannerCtrl
{
    const double SecondsBetweenLooks = 1;

    [Part] readonly Button _wifiSettingsButton = null!;

    public static NoInternetWindowCtrl? instance => Shown<NoInternetWindowCtrl>();

    protected override int Importance => 5;

    /// <summary>A server on this computer is reached without any network.</summary>
    static bool _IsServerHere => Uri.TryCreate(__Config.apiPath, UriKind.Absolute, out var server) && server.IsLoopback;

    protected override void OnCreated()
    {
        base.OnCreated();
        Message.Text = Term("common/no_internet");
        Plate.Classes.Add("lost");
        _wifiSettingsButton.IsVisible = PlatformServices.NetworkSettings is not null;
        _wifiSettingsButton.Click += (_, _) => OnTapWifiSettings();
        SoundController.instance.Play("woosh_fast");
        Run(_Watch);
    }

    public static void OnTapWifiSettings()
    {
        try
        {
            PlatformServices.Links.Open(PlatformServices.NetworkSettings!);
        }
        catch (NotSupportedException e)
        {
            Util.LogWarning(e.Message);
        }
    }

    async Task _Watch()
    {
        while (true)
        {
            if (Reachability.IsReachable || _IsServerHere) HideBanner();
            else ShowBanner();
            await Wait(SecondsBetweenLooks);
        }
    }
}
