/*
 * Makes the rating windows' templates available under R.data.popups, each a single instance tied
 * by its type argument to the controller of its window.
 */
using Quillmoor.Guidance.Ratings;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<RatingFeedbackWindowCtrl> RatingFeedbackWindow { get; } = new();
            public static ViewTemplate<RatingMilestoneWindowCtrl> RatingMilestoneWindow { get; } = new();
            public static ViewTemplate<RatingPopupWindowCtrl> RatingPopupWindow { get; } = new();
        }
    }
}
