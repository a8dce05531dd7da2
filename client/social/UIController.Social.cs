/*
 * Builds the windows and widget lists in which feeds are read and written: world chat,
 * notifications, the developers' page, players' walls, contest events and careers. The Show
 * methods put together a MetroWindowOptions and hand it to MetroOverlayManager, while WallOf,
 * EventsOf, TalkOf and CareerOf only return widgets for a caller to place in a view of its own.
 * Most lists come from FeedOf, which turns a feed type, an owner's id and a row template into a
 * FeedListWidget. Nothing is kept between calls: ids and the current player are read anew each
 * time.
 */
using Quillmoor.Profile.Settings;
using Quillmoor.Social;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Where players from everywhere talk, and what happens in the world.</summary>
    /// <param name="tab">"shoutbox" or "events"; anything else leads to the chat.</param>
    public static void ShowWorldChatWindow(string tab)
    {
        // Read once and given to both the list and the line for writing, so that a message lands
        // on the very wall that is shown.
        var wall = Items.instance.GetGameConfig("SHOUTBOX_UID", "") ?? "";
        // The chat list is put together by hand because it needs autoScrollUpOnAdd, which FeedOf
        // doesn't set. Its socketListen is the counterpart of socketPush in the line for writing.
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
                        // Each tab compares the parameter exactly, case included. "events" marks
                        // only the second tab; an unknown word such as "chat" marks neither, and
                        // the choice is then left to the tabs widget.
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
                        selected = tab == "events",
                        text = Term("worldchat/events_title"),
                        iconSprite = "gg_icon_global",
                        analyticsEvent = "tap_world",
                        analyticsId = "tap_events",
                        widgets = [FeedOf(FeedTypes.MiscEvents, "global_events", R.data.feed.EventItemGlobal)],
                    },
                ],
            },
        });
    }

    /// <summary>What others did that concerns the player, and what he has won.</summary>
    public static void ShowNotificationWindow()
    {
        // Runs at each opening, before the window is requested, so it depends neither on the list
        // having loaded nor on the player scrolling through it.
        User.instance.ReadNotifications();
        // The feed is the current player's own, and FeedOf's default keeps it listening, so
        // entries can arrive while the window is open.
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "notifications",
            title = Term("common/notifications"),
            widgets = [FeedOf(FeedTypes.Notifications, User.instance.userId, R.data.feed.NotificationItem)],
        });
    }

    /// <summary>What is new in the game, and where to tell its makers something.</summary>
    /// <param name="tab">"posts", "updates" or "wall".</param>
    public static void ShowDevsWindow(string tab)
    {
        // This wall is only read here: its tab gets a list but no line for writing, unlike the
        // feedback wall below.
        var notes = Items.instance.GetGameConfig("RELEASE_NOTES_UID", "") ?? "";
        var wall = Items.instance.GetGameConfig("DEV_WALL_UID", "") ?? "";
        // Both conditions must hold. The result is used twice, to correct the wanted tab and to
        // leave out the button, and the two must agree.
        var hasPosts = Util.CanDownloadExteranlLink() && __Config.fbPageUrl is not "";
        // Has to come before the tabs are built, because _Tab compares each id with this parameter
        // at that moment. With "posts" wanted but not available, "updates" is marked instead;
        // otherwise the only marked tab would be the one filtered out below, and none of the
        // remaining ones would be selected.
        if (tab == "posts" && !hasPosts) tab = "updates";
        // The order here is the order of the buttons. All three are built in any case, and "posts"
        // is dropped later. Only "wall" gets a line for writing, added to a copy by the with
        // expression, and it uses the same id as its list. None of these lists listens for news.
        TabsWidgetTabOptionsMultiContent[] tabs =
        [
            _Tab("updates", "common/updates_upper", "tap_releasenotes",
                FeedOf(FeedTypes.ProfileComments, notes, R.data.feed.CommentItemDevs, isLive: false)),
            _Tab("posts", "common/posts_upper", "tap_posts",
                FeedOf(FeedTypes.FacebookPosts, "fb_page", R.data.feed.FacebookPostItem, isLive: false)),
            _Tab("wall", "common/feedbacks_upper", "tap_wall",
                FeedOf(FeedTypes.ProfileComments, wall, R.data.feed.CommentItem, isLive: false)) with
            {
                widgetsMultiContent = [[new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
                {
                    feedType = FeedTypes.ProfileComments, feedId = wall, showEmojiHelper = true, placeholder = Term("common/dev_fb_wall"),
                })]],
            },
        ];
        // The filter goes by buttonId and keeps the order: three buttons with posts, otherwise
        // "updates" and "wall". The profile panel belongs to the window and not to a tab, so it is
        // given outside the tab options.
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
        {
            windowId = "devs",
            title = Term("common/support_upper"),
            widgetsStaticBottom = [new(R.data.profile.DevsProfilePanel, new DevsProfilePanelOptions())],
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons = [.. tabs.Where(one => hasPosts || one.buttonId != "posts")],
            },
        });

        // The id does three jobs: it names the button, decides against the captured parameter
        // whether the tab is selected, and is what the filter above looks for. Renaming one means
        // changing the callers' words and the checks for "posts" too.
        TabsWidgetTabOptionsMultiContent _Tab(string id, string term, string report, ClosableWindowOptionsWidget list) => new()
        {
            buttonId = id,
            text = Term(term),
            selected = id == tab,
            analyticsEvent = "tap_devs",
            analyticsId = report,
            widgets = [list],
        };
    }

    /// <summary>What a feed holds.</summary>
    /// <param name="type">One of <see cref="FeedTypes"/>.</param>
    /// <param name="id">Whose feed it is.</param>
    /// <param name="row">The look of its entries.</param>
    /// <param name="isLive">Whether what is new comes by itself.</param>
    public static ClosableWindowOptionsWidget FeedOf(string type, string id, IViewTemplate<DataListItemCtrl> row, bool isLive = true) =>
        new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
        {
            feedType = type, feedID = id, feedItemTemplate = row, socketListen = isLive,
        });

    /// <summary>What others write to a player, and the line to write to him.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> WallOf(UserBase user)
    {
        // Compares ids, not objects. The answer decides whether the list listens, whether the
        // release notes rule applies and which placeholder is shown.
        var isOwn = user.userId == User.instance.userId;
        ClosableWindowOptionsWidget label = new(R.data.metro.MetroInfoLabel, new MetroInfoLabelOptions
        {
            text = Term("profile_panel/public_profile_wall"), fontSize = 14,
        });
        // Only the player's own wall listens for news; somebody else's shows what was there when
        // it was loaded. Both returns below use this list.
        var list = FeedOf(FeedTypes.ProfileComments, user.userId, R.data.feed.CommentItem, isLive: isOwn);
        // On the release notes wall a visitor gets no line for writing. If that id were "77",
        // player "12" would get just the label and the list, while player "77" would get all four
        // widgets, since the own wall is exempt.
        if (!isOwn && user.userId == Items.instance.GetGameConfig("RELEASE_NOTES_UID", "")) return [label, list];
        // The order is part of the result: label, line for writing, a gap of 10, then the list, so
        // the line stands above the entries. It posts to the id whose feed the list shows.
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
        [FeedOf(feedType, feedId, R.data.feed.EventItemIcon)];

    /// <summary>What players say to each other in a contest, and the line to join in.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> TalkOf(string feedType, string feedId) =>
        [new(R.data.feed.FeedTalkWidget, new FeedTalkWidgetOptions(feedType, feedId))];

    /// <summary>What a player has achieved.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> CareerOf(UserBase user) =>
        [FeedOf(FeedTypes.ProfileEvents, user.userId, R.data.feed.EventItem_NoButton, isLive: false)];
}
