/*
 * Pairs each view template of the lobby with the controller type that runs it. UIController passes
 * PokerLobby and PokerLobbyIntro to OpenScene, and MetroButtonPanelSmall as a widget of the menu
 * window.
 */
using Quillmoor.Lobby;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class poker
        {
            public static ViewTemplate<PokerHomeCtrl> PokerHome { get; } = new();
            public static ViewTemplate<PokerLobbyCtrl> PokerLobby { get; } = new();
            public static ViewTemplate<PokerLobbyControlsCtrl> PokerLobbyControls { get; } = new();
            public static ViewTemplate<PokerLobbyIntroCtrl> PokerLobbyIntro { get; } = new();
            public static ViewTemplate<PokerLobbyShowdownItemCtrl> PokerLobbyShowdownItem { get; } = new();
            public static ViewTemplate<PokerLobbyTableItemCtrl> PokerLobbyTableItem { get; } = new();
        }

        public static partial class metro
        {
            public static ViewTemplate<MetroButtonsPanelCtrl> MetroButtonPanel { get; } = new();
            /// <summary>
            /// Shares its controller type with MetroButtonPanel, yet is an object of its own, so
            /// the two stay apart.
            /// </summary>
            public static ViewTemplate<MetroButtonsPanelCtrl> MetroButtonPanelSmall { get; } = new();
        }
    }
}
