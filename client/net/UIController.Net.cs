namespace Quillmoor.Scene;

// The lines about the connection. They are opened once and come and go by themselves.
partial class UIController
{
    static ClosableWindowOptions _BannerOptions => new() { animate = false, noQueue = true, hasMask = false, soundEffect = false };

    public static void ShowIORequestRetryWindow() =>
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.IORequestRetryWindow, _BannerOptions);

    public static void ShowSocketReachabilityWindow() =>
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.SocketReachabilityWindow, _BannerOptions);

    public static void ShowNetworkLatencyWindow() =>
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.NetworkLatencyWindow, _BannerOptions);

    /// <summary>Opened with the table and closed with it.</summary>
    public static void ShowPokerDataSyncWindow() => NotificationOverlayManager.instance.ShowWindow(R.data.poker.PokerRoomDataSyncWindow,
        _BannerOptions with { singleton = "PokerRoomDataSyncWindow" });

    public static void ShowMaintenanceWindow() =>
        WindowOverlayManager.instance.ShowWindow(R.data.maintenance.MaintenanceWindow, new MaintenanceWindowOptions { hasMask = false });
}
