/*
 * Holds one shared ViewTemplate for each reward window and effect, created when the class is
 * initialised and typed by the controller that runs the view.
 */
using Quillmoor.Rewards;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<CollectChipsWindowCtrl> CollectChipsWindow { get; } = new();
            public static ViewTemplate<LBRewardCollectWindowCtrl> LBRewardCollectWindow { get; } = new();
            public static ViewTemplate<AchievementRewardCollectWindowCtrl> AchievementRewardCollectWindow { get; } = new();
            public static ViewTemplate<StatsCollectWindowCtrl> StatsCollectWindow { get; } = new();
            public static ViewTemplate<StatsCollectWindowEffectCtrl> StatsCollectWindowEffect { get; } = new();
            /// <summary>
            /// Can share its controller with the plain effect because that controller treats its
            /// pile and icon parts as optional.
            /// </summary>
            public static ViewTemplate<StatsCollectWindowEffectCtrl> StatsCollectWindowEffectWithIcon { get; } = new();
        }
    }
}
