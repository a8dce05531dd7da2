namespace Quillmoor.Ui.Lists;

/// <summary>A thin line between two rows or tabs.</summary>
public sealed class SeperatorCtrl : BaseComponent;
