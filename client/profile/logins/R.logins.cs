/*
 * Holds the templates of the login views: AddLoginWidget lists AddLoginItem rows, each of which
 * lists a RemoveLoginItem row for every linked account, while AddLoginPopupWindow stands apart.
 */
using Quillmoor.Profile.Logins;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<AddLoginPopupWindowCtrl> AddLoginPopupWindow { get; } = new();
        }

        public static partial class settings
        {
            public static ViewTemplate<AddLoginItemCtrl> AddLoginItem { get; } = new();
            public static ViewTemplate<AddLoginWidgetCtrl> AddLoginWidget { get; } = new();
            public static ViewTemplate<RemoveLoginItemCtrl> RemoveLoginItem { get; } = new();
        }
    }
}
