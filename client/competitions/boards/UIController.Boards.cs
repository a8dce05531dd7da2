using Quillmoor.Competitions.Boards;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The rankings of the world and of each country.</summary>
    /// <param name="mainTab">"global", "country" or "rewards".</param>
    /// <param name="statsTab">"wc", "bw" or "l".</param>
    /// <param name="durationTab">"today", "month" or "lifetime".</param>
    public static void ShowLeaderboardWindowNew(string mainTab, string statsTab, string durationTab)
    {
        MetroOverlayManager.instance.CloseActiveWindow();
        if (WorldLeaderboardWindowCtrl.instance is { } open)
        {
            open.ShowTab(mainTab, statsTab, durationTab);
            return;
        }
        WindowOverlayBackManager.instance.CloseAllActiveWindows(); // it would wait behind them
        WindowOverlayBackManager.instance.ShowWindow(R.data.leaderboard.WorldLeaderboardWindow, new WorldLeaderboardWindowOptions
        {
            mainTabSelected = mainTab, statsTabSelected = statsTab, durationTabSelected = durationTab,
            windowId = "leaderboard", closableOnExitButton = true,
        });
    }
}
