/*
 * Puts the same four sample tabs and the same three sample buttons through one template after
 * another, so that the looks can be compared on equal content. The constructor calls _AddTabs or
 * _AddSet once for each look, and the order of these calls is the order on the page. Both methods
 * get a titled panel from _AddPart, create the widget in it and then hand over its options.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>Tabs and sets of buttons in all their looks.</summary>
[GalleryPage("Theme", "Tabs and button sets", Order = 5)]
public sealed class TabsPage : StackPanel
{
    public TabsPage()
    {
        _AddTabs("Tabs", R.data.coreComponents.TabsWidget, R.data.coreComponents.TabsWidgetTab);
        _AddTabs("Sub-tabs", R.data.coreComponents.SubTabsWidget, R.data.coreComponents.SubTabsWidgetTab);
        _AddTabs("Small sub-tabs", R.data.coreComponents.SubTabsWidget, R.data.coreComponents.SubTabsWidgetTab_Small);
        // Frame and tab are separate templates and may be mixed: here a sub-tab template stands in
        // the frame of the main tabs.
        _AddTabs("With the icon on top", R.data.coreComponents.TabsWidget, R.data.coreComponents.SubTabsWidgetTab_IconTop);
        _AddTabs("With the icon at the right", R.data.coreComponents.SubTabsWidget, R.data.coreComponents.SubTabsWidgetTab_IconRight);
        _AddTabs("Islands", R.data.coreComponents.SubTabsWidget, R.data.coreComponents.SubTabsWidgetTab_Sland);

        _AddSet("Button set", R.data.coreComponents.ButtonSet, R.data.coreComponents.ButtonSetButton);
        _AddSet(
            "Each click selects the next one", R.data.coreComponents.ButtonSet, R.data.coreComponents.ButtonSetButton_Slide, toggles: true);
        _AddSet("With rims", R.data.coreComponents.ButtonSet_List, R.data.coreComponents.ButtonSetButton_Rim);
        _AddSet("Vertical", R.data.coreComponents.ButtonSet_Vertical, R.data.coreComponents.ButtonSetButton_ListItem);
    }

    /// <summary>
    /// _AddPart runs while the arguments are evaluated, so the titled panel is already on the page
    /// when the widget is created in it. The tabs cover a plain one, the one selected at the start,
    /// one with a badge, and one that is not interactable and so has no widgets.
    /// </summary>
    void _AddTabs(string title, ViewTemplate<TabsWidgetCtrl> widget, ViewTemplate<TabsWidgetTabCtrl> tab) =>
        Util.CreateInstance(widget, _AddPart(title)).SetOptions(new TabsWidgetOptions
        {
            buttonTemplate = tab,
            buttons =
            [
                new TabsWidgetTabOptions { text = "Open", iconSprite = "DoorOpen", widgets = _Widgets("Lantern Row", "Heather Lane") },
                new TabsWidgetTabOptions { text = "Running", iconSprite = "Cards", selected = true, widgets = _Widgets("Peat Bank") },
                new TabsWidgetTabOptions
                {
                    text = "Prizes", iconSprite = "Trophy", badgeCount = 2, widgets = _Widgets("First", "Second", "Third"),
                },
                new TabsWidgetTabOptions { text = "Later", iconSprite = "ClockOutline", interactable = false },
            ],
        });

    /// <summary>
    /// The three buttons cover an icon, the selection at the start and a badge of three digits.
    /// </summary>
    void _AddSet(string title, ViewTemplate<ButtonSetCtrl> set, ViewTemplate<ButtonSetButtonCtrl> button, bool toggles = false) =>
        Util.CreateInstance(set, _AddPart(title)).SetOptions(new ButtonSetOptions
        {
            buttonTemplate = button,
            toggleButtonMode = toggles,
            buttons =
            [
                new() { text = "Option 1", iconSprite = "close_button" },
                new() { text = "Option 2", selected = true },
                new() { text = "Option 3", badgeCount = 120 },
            ],
        });

    StackPanel _AddPart(string title)
    {
        var part = GalleryPart.Create(title);
        Children.Add(part);
        return part;
    }

    /// <summary>
    /// Each text is both the default and the selected value, so a toggle carries the same words in
    /// either state.
    /// </summary>
    static ClosableWindowOptionsWidget[] _Widgets(params string[] texts) => [.. texts.Select(text =>
        new ClosableWindowOptionsWidget(
            R.data.coreComponents.ToggleButton, new ToggleButtonOptions { defaultValue = text, selectedValue = text }))];
}
