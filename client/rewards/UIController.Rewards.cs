using Quillmoor.Competitions;

namespace Quillmoor.Shell;

partial class UIController
{
    /// <summary>The prize of a leaderboard that waits for the player.</summary>
    public static void ShowLeaderboardRewardCollectWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.popups.LBRewardCollectWindow, feedData, noQueue, callback);

    /// <summary>The prize of a badge that waits for the player.</summary>
    public static void ShowAchievementRewardCollectWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.popups.AchievementRewardCollectWindow, feedData, noQueue, callback);

    static void _ShowFeedReward(IViewTemplate<ContestRewardWindowCtrl> window, JsonObject feedData, bool noQueue, Action<IOResponse>? callback) =>
        WindowOverlayManager.instance.ShowWindow(window, new ContestRewardWindowOptions { feedData = feedData, claimRewardCallback = callback, noQueue = noQueue, closableOnExitButton = true });
}
