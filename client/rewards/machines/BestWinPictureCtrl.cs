namespace Quillmoor.Rewards.Machines;

/// <summary>Stands over the best win that a machine has brought the player.</summary>
public sealed class BestWinPictureCtrl : BaseComponent;
