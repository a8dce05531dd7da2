namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Opened once by the start; its line comes and goes with the network.</summary>
    public static void ShowInternetReachabilityWindow() =>
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.InternetReachabilityWindow, _BannerOptions);
}
