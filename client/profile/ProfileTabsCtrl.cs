namespace Quillmoor.Profile;

/// <summary>The tabs of the profile window.</summary>
public sealed class ProfileTabsCtrl : TabsWidgetCtrl;
