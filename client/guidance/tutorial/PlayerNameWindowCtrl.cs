namespace Quillmoor.Guidance.Tutorial;

/// <summary>Asks a newcomer for his name. All of it is in the panel that it holds.</summary>
public sealed class PlayerNameWindowCtrl : ClosableWindowCtrl;
