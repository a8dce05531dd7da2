/*
 * Holds the shared templates for recorded hands in the feed: one for the list, one for each hand.
 */
using Quillmoor.Table.Replays;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class feed
        {
            public static ViewTemplate<ReplayItemHandInfoCtrl> ReplayItemHandInfo { get; } = new();
            public static ViewTemplate<ReplayItemHandListCtrl> ReplayItemHandList { get; } = new();
        }
    }
}
