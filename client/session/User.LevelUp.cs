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
        else for (var level = Math.Max(told, stats.level - 3) + 1; level <= stats.level; level++) _TellLevel(level);
    }

    static void _TellLevel(long level) => ShowSideInPanelLevelUp(level, () => LocalStore.instance.SetUserData(ToldLevelKey, level, true));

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
                _TellLevel(level);
                OnLevelReached?.Invoke(level);
            }
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 }); // nobody waits for it: the next gain asks again
    }
}
