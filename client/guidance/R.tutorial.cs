/*
 * Provides the templates for the FAQ item and the tutorial's windows and messages, each created
 * once and shared by its users.
 */
using Quillmoor.Guidance;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static class gameFAQ
        {
            public static ViewTemplate<FAQWidgetItemCtrl> FAQWidgetItem { get; } = new();
        }

        /// <summary>
        /// Not partial, unlike R and data, so further tutorial templates must go inside this class.
        /// </summary>
        public static class tutorial
        {
            public static ViewTemplate<TutorialWindowCtrl> TutorialWindow { get; } = new();
            public static ViewTemplate<TutorialWindowMessageItemCtrl> TutorialWindowMessageItem { get; } = new();
            public static ViewTemplate<TutorialSelectionPopupWindowCtrl> TutorialSelectionPopupWindow { get; } = new();
        }
    }
}
