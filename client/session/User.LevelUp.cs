namespace Quillmoor.Session;

// The server decides on levels. The game asks for them when the player's experience has come far enough.
public sealed partial class User
{
    const string ToldLevelKey = "_told_level";

    bool _isCheckingLevel;

    /// <summary>The player has reached a level, and its reward is his.</summary>
    public event Action<long>? OnLevelReached;

    /// <summary>Tells of levels whose reward the player hasn't seen: he may have closed the game at the table.</summary>
    public void TellMissedLevels()
    {
        var told = LocalStore.instance.GetUserData(ToldLevelKey, 0);
        if (told == 0) LocalStore.instance.SetUserData(ToldLevelKey, stats.level, true);
        else for (var level = Math.Max(told, stats.level - 3) + 1; level <= stats.level; level++) ShowSideInPanelLevelUp(level);
    }

    /// <summary>Tells of a new level. Its reward is shown in the lobby.</summary>
    public static void ShowSideInPanelLevelUp(long newLevel)
    {
        var level = Items.instance.GetGroupItem("LEVELS", $"{newLevel}") ?? Items.instance.GetGroupItem("LEVELS", $"LEVEL_{newLevel}");
        JsonObject reward = new((level?.data["OLU"]?["dbup"] as JsonObject ?? [])
            .Select(amount => KeyValuePair.Create(amount.Key, (JsonNode?)(JsonFields.ToLong(amount.Value) ?? 0))));
        var text = Term("lobby/user_level", ("userLevel", newLevel));
        _Tell(0, reward.Count == 0 ? text : $"{text}. {_Notice("level_up_message", Util.SerializeRewards(reward, formatNumber: true))}");
        if (reward.Count > 0) UIController.ShowStatsCollectWindow(new StatsCollectReward(_Notice("level_up_bonus_title", $"{newLevel}"), null, reward), Told);
        else Told();

        void Told() => LocalStore.instance.SetUserData(ToldLevelKey, newLevel, true);
    }

    /// <summary>Tells that a table is open to the player now.</summary>
    public static void ShowSideInPanelNewTableUnlock(string unlockedTableName, double showDelay) =>
        _Tell(showDelay, _Notice("table_unlocked_message", unlockedTableName));

    static string _Notice(string term, string word) =>
        Term("notifications/" + term, ("0", word));

    static void _Tell(double delay, string text) => MainSteps.Run(async life =>
    {
        await GameClock.Main.Real.Wait(delay, life);
        UIController.Flier(text);
    });

    void _CheckLevelUp(JsonObject? gains)
    {
        if (_isCheckingLevel || gains?.ContainsKey("xp") != true || GetLevelProgress() < 1) return;
        _isCheckingLevel = true;
        var before = stats.level;
        IO.Api("user/check_level_update", null, reply =>
        {
            _isCheckingLevel = false;
            long[] reached = reply.json?["_lvu"] is JsonArray levels ? [.. levels.Select(level => JsonFields.ToLong(level) ?? 0)]
                : stats.level > before ? [stats.level]
                : [];
            foreach (var level in reached)
            {
                ShowSideInPanelLevelUp(level);
                OnLevelReached?.Invoke(level);
            }
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 }); // nobody waits for it: the next gain asks again
    }
}
