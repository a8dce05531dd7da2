/*
 * Holds the view templates of the profile, each tied by its type argument to the control it
 * creates, so that windows and lists can name a view without building it, as ShowProfile does with
 * ProfilePanel.
 */
using Quillmoor.Profile;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>Who a player is, and what he can change about himself.</summary>
        public static partial class profile
        {
            /// <summary>
            /// The initializer runs once, so callers share one template object.
            /// </summary>
            public static ViewTemplate<LikeButtonCtrl> LikeButton { get; } = new();
            public static ViewTemplate<LikeListWidgetCtrl> LikedUserList { get; } = new();
            public static ViewTemplate<LikeListWidgetItemCtrl> LikedUserListItem { get; } = new();
            public static ViewTemplate<ProfileInventoryItemCtrl> ProfileInventoryItem { get; } = new();
            public static ViewTemplate<ProfilePanelCtrl> ProfilePanel { get; } = new();
            public static ViewTemplate<ProfileTabsCtrl> ProfileTabs { get; } = new();
        }
    }
}
