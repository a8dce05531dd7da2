/*
 * Ties the templates of the machine views to their controllers. MetaGameWindow is the frame: it
 * gets a machine's template in its options and makes the machine inside itself. The pay table
 * makes its rows from SlotMachineRewardsItem.
 */
using Quillmoor.Rewards.Machines;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class metaGame
        {
            public static ViewTemplate<MetaGameWindowCtrl> MetaGameWindow { get; } = new();
            public static ViewTemplate<SlotMachineWidgetCtrl> SlotMachineWidget { get; } = new();
            /// <summary>
            /// Shares its controller with the view above, so a change there must suit both.
            /// </summary>
            public static ViewTemplate<SlotMachineWidgetCtrl> SlotMachineWidget_Metro { get; } = new();
            public static ViewTemplate<SlotItemUVRoller> SlotItemUVRoller { get; } = new();
            public static ViewTemplate<SlotMachineRewardsListWidgetCtrl> SlotMachineRewardsListWidget { get; } = new();
            public static ViewTemplate<SlotMachineRewardsItemCtrl> SlotMachineRewardsItem { get; } = new();
            public static ViewTemplate<SpinWheelWidgetCtrl> SpinWheelWidget { get; } = new();
            /// <summary>
            /// Here, too, one controller drives both views of the wheel.
            /// </summary>
            public static ViewTemplate<SpinWheelWidgetCtrl> SpinWheelWidget_Metro { get; } = new();
            public static ViewTemplate<SpinWheelRoller> SpinWheelRoller { get; } = new();
            public static ViewTemplate<CasinoMachineWinnerCtrl> CasinoMachineWinner { get; } = new();
            public static ViewTemplate<JackpotWinWindowCtrl> JackpotWinWindow { get; } = new();
        }
    }
}
