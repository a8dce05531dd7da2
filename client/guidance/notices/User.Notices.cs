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
        return new((item?.data["OLU"]?["dbup"] as JsonObject ?? [])
            .Select(amount => KeyValuePair.Create(amount.Key, (JsonNode?)(JsonFields.ToLong(amount.Value) ?? 0))));
    }

    /// <summary>Tells of a new level. Its reward is shown in the lobby.</summary>
    public static void ShowSideInPanelLevelUp(long newLevel) => _Show(SecondsBeforeNotice, R.data.coreUtil.SlideInPanelItemLevelUp, new SlideInPanelItemLevelUpOptions(newLevel));

    public static void ShowSideInPanelBiggestWin(long chipsGained) => _Show(SecondsBeforeNotice, R.data.coreUtil.SlideInPanelItemBiggestWin, new SlideInPanelItemBiggestWinOptions(chipsGained));

    public static void ShowSideInPanelBestHand(JsonObject handInfo) => _Show(SecondsBeforeNotice, R.data.coreUtil.SlideInPanelItemBestHand, new SlideInPanelItemBestHandOptions(handInfo));

    public static void ShowSideInWindowXpGained(long xpDelta) => _Show(SecondsBeforeNotice, R.data.coreUtil.SlideInPanelItemXpGain, new SlideInPanelItemXpGainOptions(xpDelta));

    /// <summary>Tells that a table is open to the player now.</summary>
    /// <param name="unlockedTableName">The table.</param>
    /// <param name="showDelay">Seconds.</param>
    /// <param name="felt">The colour of its cloth.</param>
    public static void ShowSideInPanelNewTableUnlock(string unlockedTableName, double showDelay, string? felt = null) =>
        _Show(showDelay, R.data.coreUtil.SlideInPanelItemTableUnLock, new SlideInPanelItemTableUnLockOptions(unlockedTableName, felt));

    static void _Show(double delay, IViewTemplate<BaseComponent> template, SlideInPanelItemOptions options) =>
        UIController.ShowSlideInPanel(new() { showDelay = delay, template = template, options = options });
}
