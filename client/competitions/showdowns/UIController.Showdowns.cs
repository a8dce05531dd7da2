using Quillmoor.Competitions;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Social;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Who is invited reads it, opens the showdown, pays and takes his seat.</summary>
    const int SecondsToJoin = 20;

    /// <summary>The prizes that were shown last, and the lobby in which they were.</summary>
    static (object? Lobby, FeedEntry[] Prizes) _offered;

    /// <summary>The page of a showdown. The one that is open already stays as it is, but for its chat.</summary>
    public static void ShowShowdownWindow(string showdownId, string mainTab, string subTab)
    {
        if (ShowdownWindowCtrl.instance is { } open && open.GetShowdownId() == showdownId)
        {
            if (subTab == "chat") open.ShowTab(subTab);
            return;
        }
        if (ShowdownManager.instance.GetShowdown(showdownId) is not { } showdown) return;
        MetroOverlayManager.instance?.CloseActiveWindow();
        WindowOverlayBackManager.instance.CloseAllActiveWindows();
        if (WindowOverlayManager.instance.GetActiveWindowName() != "ShowdownGameResultWindow") WindowOverlayManager.instance.CloseActiveWindow();
        WindowOverlayBackManager.instance.ShowWindow(R.data.showdown.ShowdownWindow, new ShowdownWindowOptions
        {
            windowId = "ShowdownWindow", closableOnExitButton = true, showdownId = showdown.showdownId, subTab = subTab,
        });
    }

    /// <summary>How a showdown has ended for the player.</summary>
    public static void ShowShowdowReward(long rank, string showdownId) => SharedState.WhenSeen(() =>
        WindowOverlayManager.instance.ShowWindow(R.data.poker.ShowdownGameResultWindow, new ShowdownGameResultWindowOptions
        {
            Rank = rank, ShowdownID = showdownId, windowId = "ShowdownGameResultWindow", noQueue = true,
        }));

    /// <summary>A prize of a showdown that waits to be collected.</summary>
    public static void ShowShowdownRewardWindow(JsonObject feedDataItem, bool noQueue, Action<IOResponse>? callback) =>
        WindowOverlayManager.instance.ShowWindow(R.data.showdown.ShowdownRewardWindow, new ContestRewardWindowOptions
        {
            feedData = feedDataItem, claimRewardCallback = callback, noQueue = noQueue, closableOnExitButton = true,
        });

    /// <summary>Shows the prizes of showdowns that wait to be collected, one after the other.</summary>
    /// <param name="isAnswer">He comes for them: they are shown as soon as he is in the lobby, also while his hand moves.</param>
    /// <returns>False if there are none.</returns>
    public static bool OfferShowdownRewards(bool isAnswer = false)
    {
        if (User.instance.atomic.showdownRewardCount == 0) return false;
        MainSteps.Run(async _ =>
        {
            var reply = await IO.Call("feed/get_feeds", new() { ["type"] = FeedTypes.ShowdownRewards, ["touid"] = User.instance.userId });
            FeedEntry[] waiting = [.. (reply.json?[FeedTypes.ShowdownRewards] as JsonArray ?? []).Select(FeedEntry.Read).OfType<FeedEntry>().Where(entry => !entry.IsCollected)];
            _OpenWhenFree(() =>
            {
                if (IsTableOpen || User.instance.atomic.showdownRewardCount == 0) return false; // he may have taken them from the list meanwhile
                var lobby = GetScene(SceneKind.Lobby);
                if (!isAnswer && _offered.Lobby == lobby && _offered.Prizes != waiting) return false; // he has closed them here: they wait for him
                _offered = (lobby, waiting);
                foreach (var prize in waiting) ShowShowdownRewardWindow(new() { ["k"] = prize.Key, ["n"] = prize.Facts?.DeepClone() }, noQueue: false, null);
                return waiting.Length > 0;
            }, isUrgent: true, isAnswer, isForLobby: isAnswer);
        });
        return true;
    }

    /// <summary>What the player has won in showdowns.</summary>
    public static void ShowShowDownRewardMetroWindow() => ShowRewardList(FeedTypes.ShowdownRewards, Term("common/reward_txt_label"));

    /// <summary>The winners of the last showdowns.</summary>
    public static void ShowHallOfFameShowDownWindow() => MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
    {
        windowId = "showdown_hall_of_fame",
        title = Term("menu/hall_of_fame"),
        widgets = [new(R.data.showdown.HallOfFameShowdownWidget, new HallOfFameShowdownWidgetOptions())],
    });

    /// <summary>Tells that the tables of a showdown are open.</summary>
    public static void ShowSlideInPanelShowdownStart(string showdownId) =>
        _ShowOfShowdown(showdownId, 0, R.data.coreUtil.SlideInPanelItemShowdownStart, new SlideInPanelItemShowdownStartOptions(showdownId));

    /// <summary>Asks a player who has signed up to take his seat.</summary>
    public static void ShowSlideInPanelShowdownJoin(string showdownId, double delay) =>
        _ShowOfShowdown(showdownId, delay, R.data.coreUtil.SlideInPanelItemShowdownJoin, new SlideInPanelItemShowdownJoinOptions(showdownId) { autoHide = false });

    /// <summary>Tells a player why he sits at another table.</summary>
    public static void ShowSlideInPanelShowdownMerge(double delay) => ShowSlideInPanel(new SlideInPanelOptions
    {
        showDelay = delay, isUrgent = true, template = R.data.coreUtil.SlideInPanelItemShowdownMerge, options = new SlideInPanelItemShowdownMergeOptions { hideInterval = 7 },
    });

    static void _ShowOfShowdown(string showdownId, double delay, IViewTemplate<BaseComponent> template, SlideInPanelItemOptions options)
    {
        if (ShowdownWindowCtrl.instance?.GetShowdownId() == showdownId) return;
        ShowSlideInPanel(new SlideInPanelOptions
        {
            showDelay = delay,
            template = template,
            options = options,
            staysUntilClosed = !options.autoHide,
            isStillTrue = () => ShowdownManager.instance.GetShowdown(showdownId) is { viewer: not { HasJoined: true } } showdown && showdown.IsOpen()
                // who has signed up is called as long as he can come; others while there is time for it, and not at a table
                && showdown.ShowdownInfo.GetReJoinTimeLimit() is var left && (showdown.viewer is not null ? left > 0 : left >= SecondsToJoin && OpenTable.instance is null),
        });
    }
}
