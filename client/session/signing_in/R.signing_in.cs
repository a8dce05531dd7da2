/*
 * Adds the view templates of two sign-in windows to R.data.coreUtil, each created once and shared
 * by its users.
 */
using Quillmoor.Session.SigningIn;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<BrowserLoginWindowCtrl> BrowserLoginWindow { get; } = new();
            public static ViewTemplate<LoginWindowCtrl> LoginWindow { get; } = new();
        }
    }
}
