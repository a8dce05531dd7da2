/*
 * Holds the templates of the list parts, each made once and typed by the control it creates.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreComponents
        {
            public static ViewTemplate<PickRowCtrl> PickRow { get; } = new();
            public static ViewTemplate<RequestItemCtrl> RequestItem { get; } = new();
            /// <summary>
            /// This and the next two create the same control from separate template instances;
            /// VirtualRows takes the template as its key for reusing rows.
            /// </summary>
            public static ViewTemplate<SeperatorCtrl> Seperator { get; } = new();
            public static ViewTemplate<SeperatorCtrl> SubTabsWidgetSeperator { get; } = new();
            public static ViewTemplate<SeperatorCtrl> SubTabsWidgetSeperator_Flat { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<VirtualListWidgetCtrl> VirtualListWidget { get; } = new();
        }
    }
}
