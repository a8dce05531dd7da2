/*
 * Shows the player's notification feed, which exists only while the drawer is open. Opening or
 * closing reaches _SetSliderState, which has RefreshFeed build the list or empties it. The unread
 * count is separate from the feed: it comes from User.instance.atomic and is written on the handle
 * at setup and after each AtomicChanged.
 */
using Avalonia.Controls;
using Quillmoor.Social;

namespace Quillmoor.Guidance.Notices;

public sealed record NotificationWindowOptions : SlideInWindowOptions;

/// <summary>What others did that concerns the player, in a drawer. Its handle counts what he hasn't read.</summary>
public sealed class NotificationWindowCtrl : SlideInWindowCtrl
{
    [Part] readonly Panel _notificationsList = null!;

    public static NotificationWindowCtrl? instance => Shown<NotificationWindowCtrl>();

    /// <summary>Shows the newest state.</summary>
    public void RefreshFeed()
    {
        // Each call creates a new feed widget that listens to the socket, so the previous one has
        // to go first or two lists would stand side by side.
        Util.DestroyChildren(_notificationsList);
        Util.CreateInstance(R.data.feed.FeedListWidget, _notificationsList).SetOptions(new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.NotificationItem, feedType = FeedTypes.Notifications,
            feedID = User.instance.userId, socketListen = true,
        });
    }

    protected override void _SetOptions(SlideInWindowOptions options)
    {
        base._SetOptions(options);
        Follow(User.instance.AtomicChanged, _ShowCount);
        _ShowCount();
    }

    protected override void _SetSliderState(bool isOpen)
    {
        if (isOpen) RefreshFeed();
        else Util.DestroyChildren(_notificationsList); // what comes now is unread
        // The base raises OnSliderOpenClose, so the list is already filled or emptied when
        // listeners hear of it.
        base._SetSliderState(isOpen);
    }

    void _ShowCount() => Badge.SetCount(HandleButton, User.instance.atomic.notificationCount);
}
