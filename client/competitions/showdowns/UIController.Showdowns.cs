using Quillmoor.Competitions.Showdowns;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The page of a showdown. One that is open already turns to that tab.</summary>
    public static void ShowShowdownWindow(string showdownId, string subTab = "players")
    {
        if (_IsPageOpen(showdownId))
        {
            ShowdownWindowCtrl.instance!.ShowTab(subTab);
            return;
        }
        if (ShowdownManager.instance.GetShowdown(showdownId) is not { } showdown) return;
        MetroOverlayManager.instance.CloseActiveWindow();
        WindowOverlayBackManager.instance.CloseAllActiveWindows();
        var windows = WindowOverlayManager.instance;
        if (windows.GetActiveWindowName() != "ShowdownGameResultWindow") windows.CloseActiveWindow();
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
        _ShowFeedReward(R.data.showdown.ShowdownRewardWindow, feedDataItem, noQueue, callback);

    /// <summary>What the player has won in showdowns.</summary>
    public static void ShowShowDownRewardMetroWindow() => ShowRewardList(FeedTypes.ShowdownRewards, Term("common/reward_txt_label"));

    /// <summary>The winners of the last showdowns.</summary>
    public static void ShowHallOfFameShowDownWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "showdown_hall_of_fame",
            title = Term("menu/hall_of_fame"),
            widgets = [new(R.data.showdown.HallOfFameShowdownWidget, new HallOfFameShowdownWidgetOptions())],
        });

    /// <summary>Tells that the tables of a showdown are open.</summary>
    public static void ShowSlideInPanelShowdownStart(string showdownId)
    {
        if (_IsPageOpen(showdownId)) return;
        ShowNotice(R.data.coreUtil.SlideInPanelItemShowdownStart, new SlideInPanelItemShowdownStartOptions(showdownId));
    }

    /// <summary>Asks a player who has signed up to take his seat.</summary>
    public static void ShowSlideInPanelShowdownJoin(string showdownId, double delay)
    {
        if (_IsPageOpen(showdownId)) return;
        var call = new SlideInPanelItemShowdownJoinOptions(showdownId) { autoHide = false };
        ShowNotice(R.data.coreUtil.SlideInPanelItemShowdownJoin, call, delay);
    }

    /// <summary>Tells a player why he sits at another table.</summary>
    public static void ShowSlideInPanelShowdownMerge(double delay) =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemShowdownMerge, new SlideInPanelItemShowdownMergeOptions { hideInterval = 7 }, delay);

    static bool _IsPageOpen(string showdownId) => ShowdownWindowCtrl.instance?.GetShowdownId() == showdownId;
}
