using Quillmoor.Competitions;
using Quillmoor.Rewards;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The prize of a leaderboard that waits for the player.</summary>
    public static void ShowLeaderboardRewardCollectWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.popups.LBRewardCollectWindow, feedData, noQueue, callback);

    /// <summary>The prize of a badge that waits for the player.</summary>
    public static void ShowAchievementRewardCollectWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.popups.AchievementRewardCollectWindow, feedData, noQueue, callback);

    /// <summary>Chips that are counted from one number to another; -1 stands for what the player has.</summary>
    public static void ShowCollectChipsWindow(string title, long chips, long chipsAfter, Action? callback = null)
    {
        var won = chipsAfter - (chips == -1 ? User.instance.stats.cash : Math.Max(0, chips));
        EffectsOverlayManager.instance.ShowWindow(R.data.popups.CollectChipsWindow, new CollectChipsWindowOptions
        {
            chips = chips, chipsAfter = chipsAfter, callback = callback, hasMask = false, noQueue = true, soundEffect = false,
            rewards = [new(title, null, chipsAfter >= 0 && won != 0 ? new JsonObject { ["c"] = won } : [])],
        });
    }

    static void _ShowFeedReward(
        IViewTemplate<ContestRewardWindowCtrl> window, JsonObject feedData, bool noQueue, Action<IOResponse>? callback) =>
        WindowOverlayManager.instance.ShowWindow(window, new ContestRewardWindowOptions
        {
            feedData = feedData, claimRewardCallback = callback, noQueue = noQueue, closableOnExitButton = true,
        });
}
