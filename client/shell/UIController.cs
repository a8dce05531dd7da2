namespace Quillmoor.Shell;

/// <summary>Opens every window of the game.</summary>
public static partial class UIController;
