/*
 * Declares the view template from which the settings window of a private table builds its panel.
 */
using Quillmoor.Table;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class metro
        {
            public static ViewTemplate<MetroButtonsPvtRoomPanelCtrl> MetroButtonsPvtRoomPanelCtrl { get; } = new();
        }
    }
}
