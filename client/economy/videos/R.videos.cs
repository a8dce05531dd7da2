/*
 * Keeps one shared template for each video view; TrialVideos passes its template to ShowWindow,
 * and the reward window passes the item's to Util.CreateInstance.
 */
using Quillmoor.Economy.Videos;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<VideoRewardWindowCtrl> VideoRewardWindow { get; } = new();
            public static ViewTemplate<AdProgressionItemCtrl> AdProgressionItem { get; } = new();
            public static ViewTemplate<TrialVideoWindowCtrl> TrialVideoWindow { get; } = new();
        }
    }
}
