using Quillmoor.Social.Invites;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Whether the player has friends outside the game whom it can reach.</summary>
    public static bool HasOutsideFriends => PlatformServices.StoreFriends is not null || PlatformServices.SocialNetwork is not null;

    /// <summary>Lets the player invite them.</summary>
    public static void ShowOutsideFriends()
    {
        if (PlatformServices.StoreFriends is null) ShowFBAppInviteWindow();
        else ShowSteamAppInviteWindow();
    }

    public static void ShowFBAppInviteWindow() => _ShowInvites(R.data.coreUtil.FBAppInviteWindow, new FBAppInviteWindowOptions());

    /// <param name="privateTableInviteCode">The code of the table that they are called to; none for the game itself.</param>
    /// <param name="noQueue">False when nobody has asked for it.</param>
    public static void ShowSteamAppInviteWindow(string? privateTableInviteCode = null, bool noQueue = true)
    {
        var options = new SteamAppInviteWindowOptions { privateTableInviteCode = privateTableInviteCode };
        _ShowInvites(R.data.coreUtil.SteamAppInviteWindow, options, noQueue);
    }

    static void _ShowInvites(IViewTemplate<ClosableWindowCtrl> window, ClosableWindowOptions options, bool noQueue = true) =>
        WindowOverlayManager.instance.ShowWindow(window, options with
        {
            title = Term("lobby/invite_friends"), noQueue = noQueue, closableOnExitButton = true,
        });
}
