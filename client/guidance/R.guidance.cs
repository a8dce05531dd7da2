/*
 * Offers the templates of two popup windows and the FAQ item as static properties; the nested
 * classes are partial, so other declarations can extend these groups.
 */
using Quillmoor.Guidance;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<PrivacyPolicyPopupWindowCtrl> PrivacyPolicyPopupWindow { get; } = new();
            public static ViewTemplate<WelcomeBackWindowCtrl> WelcomeBackWindow { get; } = new();
        }

        public static partial class gameFAQ
        {
            public static ViewTemplate<FAQWidgetItemCtrl> FAQWidgetItem { get; } = new();
        }
    }
}
