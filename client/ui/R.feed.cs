/*
 * Holds the templates for the emoji views, each created once and shared by all who open them.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>What belongs to writing and talking.</summary>
        public static partial class feed
        {
            public static ViewTemplate<EmojisItemCtrl> EmojisItem { get; } = new();
            public static ViewTemplate<EmojisWidgetCtrl> EmojisWidget { get; } = new();
        }
    }
}
