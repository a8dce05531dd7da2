using Quillmoor.Profile.Settings;
using Quillmoor.Social;

namespace Quillmoor.Scene;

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
            title = Term("worldchat/world_chat_world_title"),
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons =
                [
                    new TabsWidgetTabOptionsMultiContent
                    {
                        index = 0,
                        selected = tab == "shoutbox",
                        text = Term("worldchat/chat_title"),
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
                            placeholder = Term("show_down/write_to_all"),
                        })]],
                    },
                    new TabsWidgetTabOptionsMultiContent
                    {
                        index = 1,
                        selected = tab == "events",
                        text = Term("worldchat/events_title"),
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

    /// <summary>What others did that concerns the player, and what he has won.</summary>
    public static void ShowNotificationWindow()
    {
        User.instance.ReadNotifications();
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "notifications",
            title = Term("common/notifications"),
            widgets =
            [
                new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
                {
                    feedItemTemplate = R.data.feed.NotificationItem,
                    feedID = User.instance.userId,
                    feedType = FeedTypes.Notifications,
                    socketListen = true,
                }),
            ],
        });
    }

    /// <summary>What is new in the game, and where to tell its makers something.</summary>
    /// <param name="tab">"posts", "updates" or "wall".</param>
    public static void ShowDevsWindow(string tab)
    {
        var notes = Items.instance.GetGameConfig("RELEASE_NOTES_UID", "") ?? "";
        var wall = Items.instance.GetGameConfig("DEV_WALL_UID", "") ?? "";
        var hasPosts = Util.CanDownloadExteranlLink() && __Config.fbPageUrl is not "";
        if (tab == "posts" && !hasPosts) tab = "updates";
        TabsWidgetTabOptionsMultiContent[] tabs =
        [
            _Tab("updates", "common/updates_upper", "tap_releasenotes",
                _List(R.data.feed.CommentItemDevs, FeedTypes.ProfileComments, notes)),
            _Tab("posts", "common/posts_upper", "tap_posts",
                _List(R.data.feed.FacebookPostItem, FeedTypes.FacebookPosts, "fb_page")),
            _Tab("wall", "common/feedbacks_upper", "tap_wall",
                _List(R.data.feed.CommentItem, FeedTypes.ProfileComments, wall)) with
            {
                widgetsMultiContent = [[new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
                {
                    feedType = FeedTypes.ProfileComments, feedId = wall, showEmojiHelper = true, placeholder = Term("common/dev_fb_wall"),
                })]],
            },
        ];
        var shown = tabs.Where(one => hasPosts || one.buttonId != "posts");
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
        {
            windowId = "devs",
            title = Term("common/support_upper"),
            widgetsStaticBottom = [new(R.data.profile.DevsProfilePanel, new DevsProfilePanelOptions())],
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons = [.. shown.Select((one, index) => one with { index = index })],
            },
        });

        TabsWidgetTabOptionsMultiContent _Tab(string id, string term, string report, ClosableWindowOptionsWidget list) => new()
        {
            buttonId = id,
            text = Term(term),
            selected = id == tab,
            analyticsEvent = "tap_devs",
            analyticsId = report,
            widgets = [list],
        };

        static ClosableWindowOptionsWidget _List(IViewTemplate<DataListItemCtrl> row, string type, string id) =>
            new(R.data.feed.FeedListWidget, new FeedListWidgetOptions { feedItemTemplate = row, feedType = type, feedID = id });
    }

    /// <summary>What others write to a player, and the line to write to him.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> WallOf(UserBase user)
    {
        var isOwn = user.userId == User.instance.userId;
        ClosableWindowOptionsWidget label = new(R.data.metro.MetroInfoLabel, new MetroInfoLabelOptions
        {
            text = Term("profile_panel/public_profile_wall"), fontSize = 14,
        });
        ClosableWindowOptionsWidget list = new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.CommentItem,
            feedID = user.userId,
            feedType = FeedTypes.ProfileComments,
            socketListen = isOwn,
        });
        if (!isOwn && user.userId == Items.instance.GetGameConfig("RELEASE_NOTES_UID", "")) return [label, list];
        return
        [
            label,
            new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
            {
                feedId = user.userId,
                feedType = FeedTypes.ProfileComments,
                showEmojiHelper = true,
                placeholder = isOwn
                    ? Term("profile_panel/write_on_own_wall")
                    : Term("profile_panel/write_on_wall", ("name", user.info.name)),
            }),
            new(R.data.metro.MetroPadding, new MetroWidgetItemOptions { preferredHeight = 10 }),
            list,
        ];
    }

    /// <summary>What has happened in a contest or a club.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> EventsOf(string feedType, string feedId) =>
    [
        new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
        {
            feedItemTemplate = R.data.feed.EventItemIcon,
            feedType = feedType,
            feedID = feedId,
            socketListen = true,
        }),
    ];

    /// <summary>What players say to each other in a contest, and the line to join in.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> TalkOf(string feedType, string feedId) =>
        [new(R.data.feed.FeedTalkWidget, new FeedTalkWidgetOptions(feedType, feedId))];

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
