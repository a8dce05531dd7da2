/*
 * Holds the template from which UIController opens the window about the lost connection.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<NoInternetWindowCtrl> InternetReachabilityWindow { get; } = new();
        }
    }
}
