namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreWindows
        {
            public static AnimationController DefaultWindowAnimationController => animationControllers.WindowScale;
            public static ViewTemplate<ClosableWindowCtrl> ClosableWindow { get; } = new();
            public static ViewTemplate<WindowMaskCtrl> WindowMask { get; } = new();
        }

        public static partial class metro
        {
            public static ViewTemplate<MetroWindowCtrl> MetroWindow { get; } = new();
        }

        public static partial class animationControllers
        {
            public static AnimationController WindowScale { get; } = new();
            public static AnimationController WindowFade { get; } = new();
        }
    }
}
