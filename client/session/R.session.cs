/*
 * Offers the view templates of the login and player-name windows and panels as static properties;
 * an initializer creates each once, so every read returns the same instance.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<BrowserLoginWindowCtrl> BrowserLoginWindow { get; } = new();
            public static ViewTemplate<LoginWindowCtrl> LoginWindow { get; } = new();
            public static ViewTemplate<PlayerNamePanelCtrl> PlayerNamePanel { get; } = new();
            public static ViewTemplate<PlayerNameWindowCtrl> PlayerNameWindow { get; } = new();
            public static ViewTemplate<SuggestedNamePanelCtrl> SuggestedNamePanel { get; } = new();
        }
    }
}
