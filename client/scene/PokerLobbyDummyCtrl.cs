namespace Quillmoor.Scene;

/// <summary>Stands on the bottom layer while one screen gives way to the next.</summary>
public sealed class PokerLobbyDummyCtrl : ClosableWindowCtrl;
