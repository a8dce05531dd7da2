using Quillmoor.Social;

namespace Quillmoor.Shell;

partial class UIController
{
    /// <summary>Where players from everywhere talk, and what happens in the world.</summary>
    /// <param name="tab">"shoutbox" or "events"; anything else leads to the chat.</param>
    public static void ShowWorldChatWindow(string tab)
    {
        var wall = Items.instance.GetGameConfig("SHOUTBOX_UID", "") ?? "";
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
        {
            windowId = "worldchat",
            title = LocalizationHandler.GetLocaleByKey("worldchat/world_chat_world_title"),
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons =
                [
                    new TabsWidgetTabOptionsMultiContent
                    {
                        index = 0,
                        selected = tab == "shoutbox",
                        text = LocalizationHandler.GetLocaleByKey("worldchat/chat_title"),
                        iconSprite = "icon_chat",
                        analyticsEvent = "tap_world",
                        analyticsId = "tap_chats",
                        widgets = [new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
                        {
                            feedItemTemplate = R.data.feed.CommentItem,
                            feedType = FeedTypes.ProfileComments,
                            feedID = wall,
                            autoScrollUpOnAdd = true,
                            socketListen = true,
                        })],
                        widgetsMultiContent = [[new(R.data.feed.FeedPostWidget_Chat, new FeedPostWidgetOptions
                        {
                            feedType = FeedTypes.ProfileComments,
                            feedId = wall,
                            socketPush = true,
                            showEmojiHelper = true,
                            placeholder = LocalizationHandler.GetLocaleByKey("show_down/write_to_all"),
                        })]],
                    },
                    new TabsWidgetTabOptionsMultiContent
                    {
                        index = 1,
                        selected = tab == "events",
                        text = LocalizationHandler.GetLocaleByKey("worldchat/events_title"),
                        iconSprite = "gg_icon_global",
                        analyticsEvent = "tap_world",
                        analyticsId = "tap_events",
                        widgets = [new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
                        {
                            feedItemTemplate = R.data.feed.EventItemGlobal,
                            feedType = FeedTypes.MiscEvents,
                            feedID = "global_events",
                            socketListen = true,
                        })],
                    },
                ],
            },
        });
    }

    /// <summary>What others write to a player, and the line to write to him.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> WallOf(UserBase user)
    {
        var (label, list) = (new MetroInfoLabelOptions { text = LocalizationHandler.GetLocaleByKey("profile_panel/public_profile_wall"), fontSize = 14 }, new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.CommentItem,
            feedID = user.userId,
            feedType = FeedTypes.ProfileComments,
        });
        if (user.userId == Items.instance.GetGameConfig("RELEASE_NOTES_UID", "") && user.userId != User.instance.userId)
            return [new(R.data.metro.MetroInfoLabel, label), new(R.data.feed.FeedListWidget, list)];
        return
        [
            new(R.data.metro.MetroInfoLabel, label),
            new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
            {
                feedId = user.userId,
                feedType = FeedTypes.ProfileComments,
                showEmojiHelper = true,
                placeholder = LocalizationHandler.GetLocaleWithParams("profile_panel/write_on_wall", new Dictionary<string, string?> { ["name"] = user.info.name }),
            }),
            new(R.data.metro.MetroPadding, new MetroWidgetItemOptions { preferredHeight = 10 }),
            new(R.data.feed.FeedListWidget, list),
        ];
    }

    /// <summary>What has happened in a contest or a club.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> EventsOf(string feedType, string feedId) =>
        [new(R.data.feed.FeedListWidget, new FeedListWidgetOptions { feedItemTemplate = R.data.feed.EventItem_NoButton, feedType = feedType, feedID = feedId, socketListen = true })];

    /// <summary>What players say to each other in a contest or a club, and the line to join in.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> TalkOf(string feedType, string feedId) =>
    [
        new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
        {
            feedType = feedType,
            feedId = feedId,
            socketPush = true,
            showEmojiHelper = true,
            placeholder = LocalizationHandler.GetLocaleByKey("show_down/write_to_all"),
        }),
        new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.CommentItem,
            feedType = feedType,
            feedID = feedId,
            socketListen = true,
            hideParentWindowOnProfileClick = true,
        }),
    ];

    /// <summary>What a player has achieved.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> CareerOf(UserBase user) =>
    [
        new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.EventItem_NoButton,
            feedID = user.userId,
            feedType = FeedTypes.ProfileEvents,
        }),
    ];
}
