/*
 * Builds a gallery page with a button for each sample notice, which a click shows through
 * UIController.ShowNotice just as the game would. All supplies name, template and options, first
 * the samples with made-up data, then those that depend on the catalogue, the inventory or the
 * contests. The constructor runs through it once, so the page offers what could be found at that
 * moment.
 */
using Avalonia.Controls;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy.Inventory;
using Quillmoor.Qa;
using Quillmoor.Rewards.Badges;
using Quillmoor.Rewards.Tasks;
using Quillmoor.Social.Buddies;

namespace Quillmoor.Guidance.Notices;

/// <summary>Shows every kind of notice.</summary>
[GalleryPage("Windows", "Notices", Order = 11)]
public sealed class NoticesPage : WrapPanel
{
    public NoticesPage()
    {
        foreach (var (name, template, options) in All())
        {
            var button = new Button { Content = name };
            // The loop's variables are new in each round, so every button keeps its own template
            // and options. Repeated clicks pass the same options object again.
            button.Click += (_, _) => UIController.ShowNotice(template, options);
            Children.Add(button);
        }
    }

    /// <summary>All kinds, with something to show. What needs the catalogue is left out without it.</summary>
    internal static IEnumerable<(string Name, IViewTemplate<BaseComponent> Template, SlideInPanelItemOptions Options)> All()
    {
        // As this is an iterator, the lookups further down run only when the caller gets that far.
        var items = Items.instance;
        yield return ("Experience", R.data.coreUtil.SlideInPanelItemXpGain, new SlideInPanelItemXpGainOptions(1250));
        yield return ("Level", R.data.coreUtil.SlideInPanelItemLevelUp, new SlideInPanelItemLevelUpOptions(25));
        yield return ("Biggest win", R.data.coreUtil.SlideInPanelItemBiggestWin, new SlideInPanelItemBiggestWinOptions(640_000));
        yield return ("Table", R.data.coreUtil.SlideInPanelItemTableUnLock,
            new SlideInPanelItemTableUnLockOptions("Raven Hall", "#B23A55"));
        yield return ("Sit-n-go", R.data.coreUtil.SlideInPanelItemSitNGoReward,
            new SlideInPanelItemSitNGoOptions([new(2, "Isla Marsh", 30_000), new(3, "Noah Clarke", 0)]));
        // The arguments carry markup, as the real messages may, so the page also shows how it is
        // rendered.
        yield return ("Showdown prize", R.data.coreUtil.SlideInPanelItemShowdownReward,
            new SlideInPanelItemShowdownRewardOptions(
                Term("show_down/shdwrw_n", ("0", "<b>720,000</b> chips"), ("1", "<b>2</b>")), 2));
        yield return ("Showdown starts", R.data.coreUtil.SlideInPanelItemShowdownStart, new SlideInPanelItemShowdownStartOptions(""));
        yield return ("Showdown to join", R.data.coreUtil.SlideInPanelItemShowdownJoin, new SlideInPanelItemShowdownJoinOptions(""));
        yield return ("Next table", R.data.coreUtil.SlideInPanelItemShowdownMerge, new SlideInPanelItemShowdownMergeOptions());
        yield return ("Out of the showdown", R.data.coreUtil.SlideInPanelItemShowdownKickedOut,
            new SlideInPanelItemShowdownKickedOutOptions([new(11, "Noah Clarke"), new(12, "Leila Haddad")]));
        yield return ("Tournament", R.data.coreUtil.SlideInPanelItemTournamentDivision,
            new SlideInPanelItemTournamentDivisionOptions(
                Term("tournament/trnmdvrw", ("0", "<b>50,000</b> chips"), ("1", "<b>3</b>")), null));
        yield return ("Club level", R.data.coreUtil.SlideInPanelItemClanLevelUp,
            new SlideInPanelItemClanLevelUpOptions(13, "<b>20,000</b> chips"));
        // The player himself stands in as the sender, which spares a made-up user; the invitation
        // below does the same.
        yield return ("Chat", R.data.coreUtil.SlideInPanelItemDivisionChat,
            new SlideInPanelItemDivisionChatOptions(User.instance, "Who took my place at the top?"));
        yield return ("Message", R.data.coreUtil.SlideInPanelItemPushMessage,
            new SlideInPanelItemPushMessageOptions("Freya Lund wrote on your wall: Lantern Row at nine tonight?", 3));
        yield return ("Reminder", R.data.coreUtil.SlideInPanelItemLocalNotification, new SlideInPanelItemLocalNotificationOptions(new()
        {
            ["title"] = Term("notifications/dytwt"), ["message"] = Term("notifications/dailychallenges_active"),
        }));
        if (items.GetGroupItem("POKER_HANDS", "FULL_HOUSE") is { } hand)
        {
            // The cards are fixed numbers and don't come from the catalogue's hand, which gives
            // only its id, passed as text.
            var cards = new JsonArray(10, 23, 36, 46, 20);
            yield return ("Best hand", R.data.coreUtil.SlideInPanelItemBestHand,
                new SlideInPanelItemBestHandOptions(new() { ["h"] = $"{hand.itemId}", ["crds"] = cards }));
        }
        // Each name is looked up by itself, so one that is missing drops only its own button. The
        // raw name serves as the label, and 8 is a sample level.
        foreach (var name in new[] { "SPIN_MACHINE_1", "SLOT_MACHINE_1", "TABLE_2_P5_SITNGO", "TABLE_1_P5_SD", "CLMML" })
        {
            if (items.GetItemByName(name) is { } item)
                yield return (name, R.data.coreUtil.SlideInPanelUnlockItem, new SlideInPanelUnlockItemOptions(item.itemId, 8));
        }
        // Flattens the families into their steps and takes the first. A missing group makes the
        // whole chain null, and the entry is left out.
        if (items.GetGroup("ACHIEVEMENTS_LIST")?.items.SelectMany(BadgeFamily.StepsOf).FirstOrDefault() is { } badge)
            yield return ("Badge", R.data.coreUtil.SlideInPanelItemAchievement, new SlideInPanelItemAchievementOptions(badge));
        // An empty list gives no entry; otherwise the spread hands the notice a list of its own.
        if (TaskOfDay.Today is { Count: > 0 } tasks)
            yield return ("Tasks", R.data.coreUtil.SlideInPanelItemDailyTask, new SlideInPanelItemDailyTaskOptions([.. tasks]));
        // Entries without table info are skipped, since the invitation needs a table that can be
        // named by its id.
        if (items.GetGroup("5_PLAYER")?.items.FirstOrDefault(table => table.pokerTableInfo is not null) is { } room)
        {
            yield return ("Invitation", R.data.coreUtil.SlideInPanelRoomInvite,
                new SlideInPanelRoomInviteOptions(User.instance, $"1:{room.itemId}:1"));
        }
        // Both kinds take the same options type and differ only in their template. The sample is
        // the last item of that kind in the inventory's order; a player who owns none doesn't get
        // the button.
        foreach (var (kind, template) in new[]
        {
            ("dc", R.data.coreUtil.SlideInPanelItemDealerUnLock), ("pt", R.data.coreUtil.SlideInPanelItemNewTableUnLock),
        })
        {
            if (InventoryController.instance.GetAll(kind).LastOrDefault() is { } owned)
                yield return (kind, template, new SlideInPanelItemDealerUnLockOptions(owned.itemId));
        }
        // Only the first milestone is shown, and none if the tournament manager has none to give.
        if (TournamentManager.instance.GetMilestones().FirstOrDefault() is { } milestone)
        {
            yield return ("Milestone", R.data.coreUtil.SlideInPanelItemTournamentMilestone,
                new SlideInPanelItemTournamentMilestoneOptions(milestone.Item, milestone.Number));
        }
    }
}
