using Quillmoor.Guidance.Notices;

namespace Quillmoor.Session;

// What the player is told about his own progress.
public sealed partial class User
{
    /// <summary>He sees first how his hand ends.</summary>
    const double SecondsBeforeNotice = 10;

    /// <summary>What a level brings, by the keys of the amounts.</summary>
    public static JsonObject RewardOfLevel(long level)
    {
        var item = Items.instance.GetGroupItem("LEVELS", $"{level}") ?? Items.instance.GetGroupItem("LEVELS", $"LEVEL_{level}");
        var reward = new JsonObject();
        foreach (var (currency, amount) in item?.data["OLU"]?["dbup"] as JsonObject ?? [])
            reward[currency] = JsonFields.ToLong(amount) ?? 0;
        return reward;
    }

    /// <summary>Tells of a new level. Its reward is shown in the lobby.</summary>
    public static void ShowSideInPanelLevelUp(long newLevel) => UIController.ShowNotice(
        R.data.coreUtil.SlideInPanelItemLevelUp, new SlideInPanelItemLevelUpOptions(newLevel), SecondsBeforeNotice);

    public static void ShowSideInPanelBiggestWin(long chipsGained) => UIController.ShowNotice(
        R.data.coreUtil.SlideInPanelItemBiggestWin, new SlideInPanelItemBiggestWinOptions(chipsGained), SecondsBeforeNotice);

    public static void ShowSideInPanelBestHand(JsonObject handInfo) => UIController.ShowNotice(
        R.data.coreUtil.SlideInPanelItemBestHand, new SlideInPanelItemBestHandOptions(handInfo), SecondsBeforeNotice);

    public static void ShowSideInWindowXpGained(long xpDelta) => UIController.ShowNotice(
        R.data.coreUtil.SlideInPanelItemXpGain, new SlideInPanelItemXpGainOptions(xpDelta), SecondsBeforeNotice);

    /// <summary>Tells that a table is open to the player now.</summary>
    /// <param name="unlockedTableName">The table.</param>
    /// <param name="showDelay">Seconds.</param>
    /// <param name="felt">The colour of its cloth.</param>
    public static void ShowSideInPanelNewTableUnlock(string unlockedTableName, double showDelay, string? felt = null) =>
        UIController.ShowNotice(
            R.data.coreUtil.SlideInPanelItemTableUnLock, new SlideInPanelItemTableUnLockOptions(unlockedTableName, felt), showDelay);
}
