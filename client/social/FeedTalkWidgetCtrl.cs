using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Social;

/// <param name="feedType">One of <see cref="FeedTypes"/>.</param>
/// <param name="feedId">Whose feed it is.</param>
public sealed record FeedTalkWidgetOptions(string feedType, string feedId) : WidgetItemOptions;

/// <summary>
/// What the players of a contest say to each other: the newest words stand last, above the line to join in.
/// It fills the place that scrolls around it.
/// </summary>
public sealed class FeedTalkWidgetCtrl : WidgetItemCtrl<FeedTalkWidgetOptions>
{
    [Part] readonly FeedPostWidgetCtrl _post = null!;
    [Part] readonly FeedListWidgetCtrl _list = null!;

    protected override void _SetOptions(FeedTalkWidgetOptions options)
    {
        if (Up<ScrollViewer>() is { } place) Bind(HeightProperty, place.GetObservable(ScrollViewer.ViewportProperty, size => size.Height));
        _post.SetOptions(new FeedPostWidgetOptions
        {
            feedType = options.feedType,
            feedId = options.feedId,
            socketPush = true,
            showEmojiHelper = true,
            placeholder = Term("show_down/write_to_all"),
        });
        _list.SetOptions(new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.CommentItem,
            feedType = options.feedType,
            feedID = options.feedId,
            socketListen = true,
            newestLast = true,
            hideParentWindowOnProfileClick = true,
        });
    }
}
