namespace Quillmoor.Scene;

/// <summary>What the lobby shows first.</summary>
public enum PokerLobbyModes
{
    Default = 0,
    GameTypeSelector = 1,
    TableSelector = 2,
}
