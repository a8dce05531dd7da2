/*
 * Groups popup templates for logins, privacy, ratings and returning players, each binding a
 * property to its window's control type.
 */
using Quillmoor.Guidance;
using Quillmoor.Profile.Logins;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class popups
        {
            public static ViewTemplate<AddLoginPopupWindowCtrl> AddLoginPopupWindow { get; } = new();
            public static ViewTemplate<PrivacyPolicyPopupWindowCtrl> PrivacyPolicyPopupWindow { get; } = new();
            /// <summary>
            /// RatingOffer opens the feedback window only without store reviews and while its offer
            /// is active; with store reviews it opens the milestone window.
            /// </summary>
            public static ViewTemplate<RatingFeedbackWindowCtrl> RatingFeedbackWindow { get; } = new();
            public static ViewTemplate<RatingMilestoneWindowCtrl> RatingMilestoneWindow { get; } = new();
            public static ViewTemplate<RatingPopupWindowCtrl> RatingPopupWindow { get; } = new();
            public static ViewTemplate<WelcomeBackWindowCtrl> WelcomeBackWindow { get; } = new();
        }
    }
}
