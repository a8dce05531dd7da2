/*
 * Names the templates for loading, splash and transition views, each tied to its controller type.
 * The nested classes are partial and coreUtil also holds a task notice, so a new name must be
 * unique across all its declarations.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<LoadingWindowCtrl> LoadingWindow { get; } = new();
            public static ViewTemplate<SplashSaleCtrl> SplashSale { get; } = new();
            public static ViewTemplate<SplashScreenCtrl> SplashScreen { get; } = new();
        }

        public static partial class poker
        {
            public static ViewTemplate<PokerLobbyDummyCtrl> PokerLobbyDummy { get; } = new();
            public static ViewTemplate<TransitionWindowCtrl> TransitionWindow { get; } = new();
        }
    }
}
