using Quillmoor.Lobby;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The menu of the game.</summary>
    public static void ShowMetroButtonsWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SmallMenu, new MetroWindowOptions
        {
            windowId = "menu",
            title = Term("menu/options"),
            widgets = [new(R.data.metro.MetroButtonPanelSmall, new MetroButtonsPanelOptions())],
        });

    /// <summary>Leads to the lobby. Who sits at a table is asked first, unless he is forced to leave.</summary>
    public static void ShowPokerLobby(PokerLobbyModes mode, bool forceQuitRoom)
    {
        var options = new PokerLobbyOptions { lobbyMode = mode, soundEffect = false, enableAnalyticsButtonClick = true };
        OpenScene(SceneKind.Lobby, R.data.poker.PokerLobby, options, forceQuitRoom);
    }

    /// <summary>Welcomes a new player and leads him to the lobby.</summary>
    public static void ShowPokerLobbyIntro() =>
        OpenScene(SceneKind.LobbyIntro, R.data.poker.PokerLobbyIntro, new ClosableWindowOptions { soundEffect = false });
}
