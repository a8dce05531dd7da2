/*
 * Names the task views as templates, each tied to the controller type that drives it. Callers hand
 * a template to Util.CreateInstance, a window's options or a notice. Each property keeps the one
 * instance it was initialised with.
 */
using Quillmoor.Rewards.Tasks;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class task
        {
            public static ViewTemplate<DailyTaskHeaderPanel> DailyTaskHeaderPanel { get; } = new();
            public static ViewTemplate<DailyTaskListWidgetCtrl> DailyTaskListWidget { get; } = new();
            public static ViewTemplate<DailyTaskListItemCtrl> DailyTaskListItem { get; } = new();
            public static ViewTemplate<DailyTaskProgressionListItemCtrl> DailyTaskProgressionListItem { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemDailyTaskCtrl> SlideInPanelItemDailyTask { get; } = new();
        }
    }
}
