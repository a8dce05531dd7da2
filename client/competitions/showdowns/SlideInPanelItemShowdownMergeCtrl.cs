namespace Quillmoor.Competitions.Showdowns;

public sealed record SlideInPanelItemShowdownMergeOptions : SlideInPanelItemOptions;

/// <summary>The player goes on at another table.</summary>
public sealed class SlideInPanelItemShowdownMergeCtrl : SlideInPanelItemCtrl;
