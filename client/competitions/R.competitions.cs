/*
 * Supplies the view template from which RankTickerCtrl creates rows.
 */
using Quillmoor.Competitions;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class competitions
        {
            /// <summary>
            /// Built once and shared by all tickers.
            /// </summary>
            public static ViewTemplate<RankTickerRowCtrl> RankTickerRow { get; } = new();
        }
    }
}
