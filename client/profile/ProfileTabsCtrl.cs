namespace Quillmoor.Profile;

/// <summary>The tabs of the profile window. One that nobody has filled yet says so and stays closed.</summary>
public sealed class ProfileTabsCtrl : TabsWidgetCtrl
{
    public override void SelectButton(int index)
    {
        if (_ButtonAt(index) is TabsWidgetTabOptions { widgets.Count: 0 } tab)
            UIController.NotBuilt($"ShowProfile, tab {tab.buttonId}");
        else
            base.SelectButton(index);
    }
}
