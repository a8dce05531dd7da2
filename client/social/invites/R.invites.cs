/*
 * Provides the shared view templates for both invitation windows and for the friend rows that
 * AppInviteWindowCtrl renders in its list.
 */
using Quillmoor.Social.Invites;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<FBAppInviteWindowCtrl> FBAppInviteWindow { get; } = new();
            public static ViewTemplate<SteamAppInviteWindowCtrl> SteamAppInviteWindow { get; } = new();
            public static ViewTemplate<FBAppInviteItemCtrl> FBAppInviteItem { get; } = new();
        }
    }
}
