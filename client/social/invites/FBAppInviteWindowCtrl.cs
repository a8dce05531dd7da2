/*
 * Fills the invitation window from the social network and sends through it, both by way of
 * FBInviteHandler. _Load first secures the permission to see friends, then adds them page by page.
 */
namespace Quillmoor.Social.Invites;

public sealed record FBAppInviteWindowOptions : ClosableWindowOptions;

/// <summary>Invites the player's friends at the social network.</summary>
public sealed class FBAppInviteWindowCtrl : AppInviteWindowCtrl
{
    protected override string _Provider => "Facebook";

    protected override string _Description => LocalizationHandler.GetLanguage("FB_APP_INVITE");

    /// <summary>They come page by page, once the player has agreed.</summary>
    protected override async Task _Load()
    {
        // EnsurePermission asks the network by itself; if the answer is still no, the player is
        // asked here whether to try again. The loop ends when he agrees there or declines here.
        while (!await FBInviteHandler.EnsurePermission().WaitAsync(Life))
        {
            if (PlatformServices.SocialNetwork is null || !await _AskForPermission())
            {
                _TellFailure();
                return;
            }
        }
        var count = 0;
        var isComplete = await FBInviteHandler.GetInvitableFriendsBatched((friends, isLast) =>
        {
            // Loading is not cancelled with the window, so a page can still arrive after it is
            // gone.
            if (IsDestroyed) return;
            _Add(friends);
            // Skipped for the last page, so that the message which _Add has just set remains.
            if (!isLast) _Tell(Term("buddy/friends_loaded", ("count", count += friends.Count)));
        }).WaitAsync(Life);
        if (!isComplete) _TellFailure();
    }

    Task<bool> _AskForPermission() => this.Confirm(
        Term("confirm/permission_required"), Term("confirm/load_friend_list_fb"), Term("common/continue_text"));

    protected override Task<bool> _Send(IReadOnlyList<string> friends)
    {
        var message = LocalizationHandler.GetLanguage("FB_APP_INVITE_MSG");
        return FBInviteHandler.SubmitAppInvite(message, friends, count =>
        {
            if (!IsDestroyed) _TellSent(count, friends.Count);
        });
    }
}
