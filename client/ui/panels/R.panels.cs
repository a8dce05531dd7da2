/*
 * Holds shared ViewTemplate objects in nested static classes, each typed by the control class that
 * goes with it. The properties have no setter and are filled once, when their nested class is
 * initialised, so callers get the same object each time. Where several properties name one control
 * class, the code behind is the same and only the template object differs. R.data also holds the
 * picture collections and coreComponents also holds ThumbItem, so a new name must be free across
 * all of them.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreWindows
        {
            public static ViewTemplate<WidgetItemCtrl> WidgetItem { get; } = new();
            /// <summary>
            /// Its control differs from the plain one in two ways: it shows the text of its options
            /// through RichText, and Close looks upwards for a ScrollWindowCtrl instead of a
            /// ClosableWindowCtrl.
            /// </summary>
            public static ViewTemplate<WidgetItemCtrl_Resizable> WidgetItem_Resizable { get; } = new();
        }

        public static partial class coreComponents
        {
            /// <summary>
            /// Both lists share a control that only fills its ContentGroup, a Panel from the
            /// template. The control sets no direction, so that is left to the template.
            /// </summary>
            public static ViewTemplate<WidgetItemWidgetListCtrl> WidgetItemHorizontalList { get; } = new();
            public static ViewTemplate<WidgetItemWidgetListCtrl> WidgetItemVerticalList { get; } = new();
        }

        public static partial class metro
        {
            public static ViewTemplate<MetroInfoLabelCtrl> MetroInfoLabel { get; } = new();
            /// <summary>
            /// WidgetItemCtrl takes just the two sizes from WidgetItemOptions: a preferredHeight of
            /// 24 sets Height to 24, while a preferredWidth left at -1 keeps the template's width.
            /// </summary>
            public static ViewTemplate<WidgetItemCtrl> MetroPadding { get; } = new();
            public static ViewTemplate<MetroWidgetContainerCtrl> MetroWidgetContainer { get; } = new();
            public static ViewTemplate<MetroWidgetContainerCtrl> MetroWidgetContainer_MarketOffersWidget { get; } = new();
            public static ViewTemplate<MetroWidgetItemCtrl> MetroWidgetItem { get; } = new();
            /// <summary>
            /// Widgets inside depend on this control type too: WidgetItemCtrl.GoBack goes through
            /// Up&lt;MetroWindowCtrl&gt;().
            /// </summary>
            public static ViewTemplate<MetroWindowCtrl> MetroWindow { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowRoomBox { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowRoomBox_Low { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindow_SubTabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindow_Tabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowPlace { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowPlace_Side { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlide_SubTabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_SubTabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Small_SubTabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Room_SubTabs { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlide { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Large { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Menu { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Room { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Room_ExtraLarge { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Room_Large { get; } = new();
            /// <summary>
            /// Typed with InventoryMetroWindowCtrl, unlike its neighbours. Generic classes do not
            /// convert between type arguments, so it cannot stand in where a
            /// ViewTemplate&lt;MetroWindowCtrl&gt; is asked for.
            /// </summary>
            public static ViewTemplate<InventoryMetroWindowCtrl> MetroWindowSlideMaterial_Room_Medium { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Shadow { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_SlotSpin { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Small { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_SmallMenu { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_SmallWithTitleBar { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_StaticHeader { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSlideMaterial_Whole { get; } = new();
            public static ViewTemplate<MetroWindowCtrl> MetroWindowSmall { get; } = new();
            public static ViewTemplate<MetroWindowTitleWidgetCtrl> MetroWindowTitleWidget { get; } = new();
            public static ViewTemplate<WidgetItemCtrl> MetroWindowTitleWidgetSeperator { get; } = new();
        }
    }
}
