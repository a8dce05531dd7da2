/*
 * Shows a club's change of picture below its event, turning both hashes into thumbnail addresses.
 * EventItemCtrl creates it and passes the hashes on from FeedEvent.Avatars.
 */
using Avalonia.Controls;

namespace Quillmoor.Social;

public sealed record EventItemExtra_AvatarUpdateOptions : EventItemExtraBaseOptions
{
    /// <summary>A hash such as "item:12", not an address.</summary>
    public string? currentAvatarUrl { get; init; }
    /// <summary>
    /// Null when the event names no former picture.
    /// </summary>
    public string? oldAvatarUrl { get; init; }
}

/// <summary>The old picture of a club and the new one.</summary>
public sealed class EventItemExtra_AvatarUpdateCtrl : EventItemExtraBaseCtrl<EventItemExtra_AvatarUpdateOptions>
{
    [Part] readonly ImageItemCtrl _avatarOldImage = null!;
    [Part] readonly ImageItemCtrl _avatarCurrentImage = null!;
    [Part] readonly Control _oldAvatarContainer = null!;

    protected override void _SetOptions(EventItemExtra_AvatarUpdateOptions options)
    {
        var old = Util.GetThumbUrlFromAvatarHash(options.oldAvatarUrl ?? "");
        // Without an address for the old picture its whole container goes, and the new one stands
        // alone.
        _oldAvatarContainer.IsVisible = old is not null;
        _avatarOldImage.SetUrl(old);
        _avatarCurrentImage.SetUrl(Util.GetThumbUrlFromAvatarHash(options.currentAvatarUrl));
    }
}
