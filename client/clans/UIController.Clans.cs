using Quillmoor.Clans;
using Quillmoor.Guidance.Notices;

namespace Quillmoor.Scene;

// Clubs: where to find them, and the page of each.
partial class UIController
{
    /// <summary>In place of an id: the player's own club, whichever that is.</summary>
    public const string OwnClan = "myclan";

    const string ClanWindow = "ClanWiondow";

    /// <summary>The player's own club, or all clubs while he is in none.</summary>
    public static void ShowClans() =>
        ShowClanWindowTabs(User.instance.info.clanId is null ? "hood" : OwnClan, OwnClan, "members", ClanWindow);

    /// <summary>Opens the page of a club.</summary>
    /// <param name="clanId">The club.</param>
    /// <param name="tab">What the page begins with: "members", "chat", "wall", "events", "games" or "stats".</param>
    public static void ShowClanPage(string clanId, string tab = "members") => ShowClanWindowTabs("hidden", clanId, tab, ClanWindow);

    /// <summary>What the player's clubs have won for him.</summary>
    public static void ShowClanStakes() => ShowRewardList(FeedTypes.ClanRewards, Term("clubs/stakes_title"));

    /// <summary>Opens the clubs at one of their places.</summary>
    /// <param name="tab">
    /// "hood" for all clubs, "myclan" for the player's own, "hidden" for the one of that id, "stakes" for rewards.
    /// </param>
    /// <param name="clanId">The club; "myclan" is the player's own.</param>
    /// <param name="defaultSubTab">What its page begins with: "members", "chat", "wall", "events" or "stats".</param>
    /// <param name="windowId">The same one isn't opened twice.</param>
    public static void ShowClanWindowTabs(string tab, string clanId, string defaultSubTab, string windowId)
    {
        if (tab != OwnClan && clanId == User.instance.info.clanId) tab = OwnClan;
        switch (tab)
        {
            case OwnClan: _ShowClanPage(OwnClan, defaultSubTab, windowId); break;
            case "hidden": _ShowClanPage(clanId, defaultSubTab, windowId); break;
            case "stakes": ShowClanStakes(); break;
            default: ShowClanListWindow("respect"); break;
        }
    }

    /// <summary>Opens the page of a club.</summary>
    /// <param name="clanId">The club.</param>
    /// <param name="windowId">The same one isn't opened twice; without it there is one for each club.</param>
    public static void ShowClanWindowSingle(string clanId, string? windowId = null) =>
        _ShowClanPage(clanId == User.instance.info.clanId ? OwnClan : clanId, "members", windowId ?? "clan_" + clanId);

    /// <summary>All clubs: "respect" begins with the best ones, "latest" with the new ones.</summary>
    public static void ShowClanListWindow(string tab) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowPlace, new MetroWindowOptions
        {
            windowId = "clans",
            title = Term("clubs/clubs_title"),
            widgets = [new(R.data.clan.ClanHomeWidget, new ClanHomeWidgetOptions { defaultSubTab = tab })],
        });

    /// <summary>Tells that the player's club has reached a level.</summary>
    public static void ShowSideInPanelClanLevelUp(long newLevel, string rewards, double delay) =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemClanLevelUp, new SlideInPanelItemClanLevelUpOptions(newLevel, rewards), delay);

    /// <summary>Tells what the player's club has won for him.</summary>
    public static void ShowSideInPanelClanReward(string message, double delay) =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemClanLevelUp, new SlideInPanelItemClanRewardOptions(message), delay);

    /// <summary>A prize of the player's club that waits for him.</summary>
    public static void ShowClubRewardCollectWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.clan.ClanRewardCollectWindow, feedData, noQueue, callback);

    /// <summary>What a member is in the player's club, and whether he stays in it.</summary>
    public static void ShowClanMemberEditWindow(ClanBase.MemberItem member)
    {
        var options = new ClanMembersEditItemOptions { user = member.user, clan = User.instance.info.clan };
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Whole, new MetroWindowOptions
        {
            windowId = "edit_clan_member",
            title = Term("clubs/edit_club_member"),
            widgets = [new(R.data.clan.ClanMembersEditItem, options)],
        });
    }

    /// <summary>What the player has won of one kind: all that he can collect, and what he has had.</summary>
    public static void ShowRewardList(string feedType, string title)
    {
        var hasClubRewards = feedType == FeedTypes.TournamentRewards && User.instance.info.clanId is not null;
        var rewards = FeedOf(feedType, User.instance.userId, R.data.feed.FeedCollectItem);
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = feedType,
            title = title,
            widgets = hasClubRewards ? [new(R.data.clan.ClanRewardPanel, new ClanRewardPanelOptions()), rewards] : [rewards],
        });
    }

    static void _ShowClanPage(string clanId, string defaultSubTab, string windowId) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowPlace, new MetroWindowOptions
        {
            windowId = windowId,
            title = Term(clanId == OwnClan ? "clubs/my_club_title" : "tournament/trnmt_subtab_club_label"),
            widgets = [new(R.data.clan.ClanViewContainer, new ClanViewContainerOptions { clanId = clanId, defaultSubTab = defaultSubTab })],
        });
}
