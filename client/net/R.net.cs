/*
 * Adds the templates of the connection banners and the maintenance window to the shared resource
 * tree R, grouped by area. Each is created once and ties a name to the controller type of its
 * view.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<IORequestRetryWindowCtrl> IORequestRetryWindow { get; } = new();
            public static ViewTemplate<SocketReachabilityWindowCtrl> SocketReachabilityWindow { get; } = new();
            public static ViewTemplate<NetworkLatencyWindowCtrl> NetworkLatencyWindow { get; } = new();
            /// <summary>
            /// The name under which this one is found differs from that of its controller,
            /// NoInternetWindowCtrl.
            /// </summary>
            public static ViewTemplate<NoInternetWindowCtrl> InternetReachabilityWindow { get; } = new();
        }

        public static partial class poker
        {
            public static ViewTemplate<PokerRoomDataSyncWindowCtrl> PokerRoomDataSyncWindow { get; } = new();
        }

        public static partial class maintenance
        {
            public static ViewTemplate<MaintenanceWindowCtrl> MaintenanceWindow { get; } = new();
        }
    }
}
