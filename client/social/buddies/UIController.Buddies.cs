/*
 * Opens the windows and notices around buddies, invitations and blocked players. Most methods only
 * assemble an options record, including the widgets that go inside, and hand it to an overlay
 * manager or to ShowNotice; the widgets then get their own data. ShowBuddiesWindow does more: it
 * closes the active metro window, then either switches the tab of a buddies window that is already
 * open or builds a new one with three tabs.
 */
using Quillmoor.Social.Buddies;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Tells the player that a buddy waits for him at a table.</summary>
    public static void ShowSideInWindowRoomInvite(UserBase sender, string roomId) => ShowNotice(
        R.data.coreUtil.SlideInPanelRoomInvite, new SlideInPanelRoomInviteOptions(sender, roomId) { hideInterval = 20 }, delay: 1);

    /// <summary>Asks the player to bring his friends into the game.</summary>
    public static void ShowFriendInviteOfferWindow(bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.FriendInviteOfferWindow, new FriendInviteOfferWindowOptions
        {
            windowId = "FriendInviteOffer", title = Term("lobby/invite_friends"), noQueue = noQueue, closableOnExitButton = true,
        });

    /// <summary>The players who may not write on a wall.</summary>
    public static void ShowManageBlocksWindow(string feedType, string feedId) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "ManageBlocks",
            title = Term(feedType == FeedTypes.ClanComments ? "clubs/manage_club_wall_bloc_list" : "profile_panel/manage_block_list"),
            widgets = [new(R.data.feed.BlockListWidget, new BlockListWidgetOptions { feedType = feedType, feedId = feedId })],
        });

    /// <summary>Suggests players whom the player has met at tables as buddies.</summary>
    /// <param name="src">What has opened it, for the statistics.</param>
    /// <param name="suggestions">The players.</param>
    public static void ShowBuddyRecommendationWindow(string src, IReadOnlyList<BuddySuggestion> suggestions) =>
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.DealerMessageWindow, new DealerMessageWindowOptions
        {
            windowId = "BuddyRecommendation",
            title = Term("buddy/met_at_table"),
            characterPosition = "full_height_cards",
            showCloseButton = true,
            closableOnExitButton = true,
            widgets = [new(R.data.pokerBuddies.BuddyRecommendPanel, new BuddyRecommendWidgetOptions
            {
                src = src, suggestions = suggestions,
            })],
        });

    /// <summary>Opens the list of players who could take a free seat at the open table.</summary>
    public static void ShowRoomInvites() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "RoomInvites",
            title = Term("privatetable/invite_text"),
            widgets = [new(R.data.mob.RoomInviteWidget, new RoomInviteWidgetOptions())],
        });

    /// <summary>Opens the player's buddies.</summary>
    /// <param name="tab">"buddies", "gifts", or "invite" to add one.</param>
    public static void ShowBuddiesWindow(string tab = "invite")
    {
        // This comes first because the call can start from inside a metro window: the button in
        // RoomInviteWidgetCtrl sits in the one that ShowRoomInvites opens. Closing it here covers
        // both ways on, the reused window and the new one.
        MetroOverlayManager.instance.CloseActiveWindow();
        // A window whose close has been called still counts as an instance but is on its way out,
        // so switching its tab would leave the player with nothing. In that case the code goes on
        // and builds a new window.
        if (PokerBuddiesWindowCtrl.instance is { } open && !open.IsWindowCloseCalled())
        {
            open.ShowTab(tab);
            return;
        }
        // The mask is only there when no table is open. The requested tab takes effect through
        // _Tab, which compares each id with the argument, so a new tab here needs an id that
        // callers can pass and that ShowTab knows as well.
        SceneTopOverlayManager.instance.ShowWindow(R.data.pokerBuddies.PokerBuddiesWindow, new PokerBuddiesWindowOptions
        {
            windowId = "PokerBuddies",
            title = Term("buddy/buddies_title"),
            noQueue = true,
            closableOnExitButton = true,
            closeOnMaskClick = true,
            hasMask = !IsTableOpen,
            tabsWidgetOptions = new TabsWidgetOptions
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_Flat,
                buttons =
                [
                    _Tab("buddies", "buddy/buddies_title",
                        [new(R.data.mob.MobListWidget, new MobListWidgetOptions { tabSelected = BuddyOrder.Active })]),
                    _Tab("gifts", "buddy/gifts_title",
                        new(R.data.mob.MobGiftWidget, new MobGiftWidgetOptions()),
                        new(R.data.mob.MobGiftListWidget, new MobGiftListWidgetOptions())),
                    _Tab("invite", "buddy/add_title",
                        new(R.data.mob.MobCodePanel, new MobCodePanelOptions()),
                        new(R.data.mob.MobAddWidget, new MobAddWidgetOptions()),
                        new(R.data.mob.ReferralPanel, new ReferralPanelOptions()),
                        new(R.data.pokerBuddies.BuddyRecommendWidget, new BuddyRecommendWidgetOptions { src = "buddy_window" })),
                ],
            },
        });

        // Reads the outer method's tab argument to decide which button starts selected: "gifts"
        // gives false, true, false for the three tabs. An id that matches none of them leaves all
        // three unselected.
        TabsWidgetTabOptions _Tab(string id, string term, params ClosableWindowOptionsWidget[] widgets) =>
            new() { buttonId = id, text = Term(term), selected = id == tab, widgets = widgets };
    }
}
