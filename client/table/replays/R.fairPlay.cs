/*
 * Holds one shared, read-only template for each of three fair play views, created no later than
 * the first use of its property.
 */
using Quillmoor.Table.Replays;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class fairPlay
        {
            public static ViewTemplate<FairPlayWindowCtrl> FairPlayWindow { get; } = new();
            public static ViewTemplate<FairPlayHandItemCtrl> FairPlayHandItem { get; } = new();
            public static ViewTemplate<FairPlayCardItemCtrl> FairPlayCardItem { get; } = new();
        }
    }
}
