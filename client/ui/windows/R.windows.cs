/*
 * Holds the shared templates of windows and the animation controllers, each made once when its
 * nested class is initialised and then handed out through a property without a setter. The type
 * argument ties a template to its controller class, and several templates may share one class
 * while remaining separate instances.
 */
namespace Quillmoor;

// Windows, side panels, dialogs and the widgets that stand in all of them.
public static partial class R
{
    public static partial class data
    {
        public static partial class coreWindows
        {
            /// <summary>
            /// Makes no controller of its own: each read passes on the instance held by
            /// WindowScale, so whatever is changed on one is seen through the other.
            /// </summary>
            public static AnimationController DefaultWindowAnimationController => animationControllers.WindowScale;
            public static ViewTemplate<ClosableWindowCtrl> ClosableWindow { get; } = new();
            public static ViewTemplate<ClosableWindowCtrl> ClosableWindow_Rounded { get; } = new();
            public static ViewTemplate<ScrollWindowCtrl> ScrollWindow { get; } = new();
            public static ViewTemplate<ScrollWindowCtrl> ScrollWindow_FullScreen { get; } = new();
            public static ViewTemplate<ScrollWindowCtrl> ScrollWindow_Rounded { get; } = new();
            public static ViewTemplate<ScrollWindowCtrl> ScrollWindow_Tabs { get; } = new();
            public static ViewTemplate<WindowMaskCtrl> WindowMask { get; } = new();
            public static ViewTemplate<WindowMaskBlurCtrl> WindowMaskBlur { get; } = new();
        }

        public static partial class animationControllers
        {
            public static AnimationController WindowFade { get; } = new();
            public static AnimationController WindowScale { get; } = new();
        }
    }
}
