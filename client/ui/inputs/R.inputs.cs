/*
 * Holds one shared template for the emoji widget and one for the items in it.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class feed
        {
            public static ViewTemplate<EmojisItemCtrl> EmojisItemCtrl { get; } = new();
            public static ViewTemplate<EmojisWidgetCtrl> EmojisWidget { get; } = new();
        }
    }
}
