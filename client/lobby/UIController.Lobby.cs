using Quillmoor.Lobby;

namespace Quillmoor.Shell;

partial class UIController
{
    public static void ShowPokerLobby(PokerLobbyModes mode, bool forceQuitRoom)
    {
        OpenScene(SceneKind.Lobby, R.data.poker.PokerLobbyDummy, new ClosableWindowOptions { soundEffect = false }, forceQuitRoom);
        NotBuilt("ShowPokerLobby");
    }
}
