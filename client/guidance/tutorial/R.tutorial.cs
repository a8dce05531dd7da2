/*
 * Holds the view templates of the tutorial's windows and of the name panels, through which other
 * code opens or creates these controls. The classes are partial, so other groups of templates can
 * join the same R.data tree.
 */
using Quillmoor.Guidance.Tutorial;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class tutorial
        {
            public static ViewTemplate<TutorialWindowCtrl> TutorialWindow { get; } = new();
            public static ViewTemplate<TutorialWindowMessageItemCtrl> TutorialWindowMessageItem { get; } = new();
            public static ViewTemplate<TutorialSelectionPopupWindowCtrl> TutorialSelectionPopupWindow { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<PlayerNamePanelCtrl> PlayerNamePanel { get; } = new();
            public static ViewTemplate<PlayerNameWindowCtrl> PlayerNameWindow { get; } = new();
            /// <summary>
            /// PlayerNamePanelCtrl creates its suggestions from this template, one instance for
            /// each name.
            /// </summary>
            public static ViewTemplate<SuggestedNamePanelCtrl> SuggestedNamePanel { get; } = new();
        }
    }
}
