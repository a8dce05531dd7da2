/*
 * Lists the view templates for button sets, their buttons, tab widgets, tabs and toggle buttons.
 * The type argument of each names the control that belongs to the template, and several templates
 * share one control, so they vary the look over the same code. Options such as
 * ButtonSetOptions.buttonTemplate take a template, and the set passes it on to its list. The
 * classes are partial, so other declarations can add entries to the same groups.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreComponents
        {
            /// <summary>
            /// Each property has no setter and creates its template once, so whoever reads it gets
            /// the same instance.
            /// </summary>
            public static ViewTemplate<ButtonSetCtrl> ButtonSet { get; } = new();
            public static ViewTemplate<ButtonSetCtrl> ButtonSet_List { get; } = new();
            public static ViewTemplate<ButtonSetCtrl> ButtonSet_Vertical { get; } = new();
            /// <summary>
            /// These belong to ButtonSetButtonCtrl, the type that ButtonSetOptions.buttonTemplate
            /// asks for.
            /// </summary>
            public static ViewTemplate<ButtonSetButtonCtrl> ButtonSetButton { get; } = new();
            public static ViewTemplate<ButtonSetButtonCtrl> ButtonSetButton_ListItem { get; } = new();
            public static ViewTemplate<ButtonSetButtonCtrl> ButtonSetButton_Rim { get; } = new();
            public static ViewTemplate<ButtonSetButtonCtrl> ButtonSetButton_RimToggle { get; } = new();
            public static ViewTemplate<ButtonSetButtonCtrl> ButtonSetButton_Slide { get; } = new();
            /// <summary>
            /// TabsWidgetCtrl reads the widths of strip and divider only from TabsWidgetOptions,
            /// not from plain ButtonSetOptions.
            /// </summary>
            public static ViewTemplate<TabsWidgetCtrl> SubTabsWidget { get; } = new();
            public static ViewTemplate<TabsWidgetCtrl> SubTabsWidget_Flat { get; } = new();
            /// <summary>
            /// TabsWidgetTabCtrl adds nothing to ButtonSetButtonCtrl, so a tab template may
            /// likewise leave out the caption, icon, picture or badge.
            /// </summary>
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_Flat { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_IconLeft { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_IconRight { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_IconTop { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_IconTopSmall { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_IconTopVerySmall { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_Rect { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_Sland { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_SlandImage { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_Small { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> SubTabsWidgetTab_TrnmStats { get; } = new();
            public static ViewTemplate<TabsWidgetCtrl> TabsWidget { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> TabsWidgetTab { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> TabsWidgetTab_IconLeft { get; } = new();
            public static ViewTemplate<TabsWidgetTabCtrl> TabsWidgetTab_Metro { get; } = new();
            public static ViewTemplate<ToggleButtonCtrl> ToggleButton { get; } = new();
            public static ViewTemplate<ToggleButtonCtrl> ToggleButton_Image { get; } = new();
        }
    }
}
