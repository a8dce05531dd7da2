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
}
