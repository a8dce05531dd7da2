namespace Quillmoor.Session;

// The server decides on levels. The game asks for them when the player's experience has come far enough.
public sealed partial class User
{
    bool _isCheckingLevel;

    /// <summary>The player has reached a level, and its reward is his.</summary>
    public event Action<long>? OnLevelReached;

    void _CheckLevelUp(JsonObject? gains)
    {
        if (_isCheckingLevel || gains?.ContainsKey("xp") != true || GetLevelProgress() < 1) return;
        _isCheckingLevel = true;
        var before = stats.level;

        // nobody waits for it: after a failure the next gain asks again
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
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 });
    }
}
