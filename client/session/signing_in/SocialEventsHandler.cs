/*
 * Reports scores and achievements to the platform's games service. The constructor listens to
 * server responses, and _OnIOResponse takes new statistics and achievements from them, while
 * UpdateAchievementProgress catches up on earlier ones. Both do nothing unless the player signed
 * in through a GCLoginHandler or GPGLoginHandler, and reports go out only while the service is
 * signed in.
 */
namespace Quillmoor.Session.SigningIn;

/// <summary>Who has signed in with the platform's games account finds his scores and achievements there, too.</summary>
public sealed class SocialEventsHandler
{
    long _level, _handsPlayed, _biggestWin;
    bool _achievementStateSynced;

    public SocialEventsHandler()
    {
        instance = this;
        IO.OnIOResponse.Listen(_OnIOResponse);
    }

    public static SocialEventsHandler? instance { get; private set; }

    /// <summary>
    /// Looked up anew at each use, so a service that signs in or out later is noticed.
    /// </summary>
    static ISocialService? _Service => PlatformServices.Social is { IsSignedIn: true } service ? service : null;

    /// <summary>"gc", "gpg", or else nothing is reported.</summary>
    static string? _AuthType => Login.instance.loginHandler is { } handler and (GCLoginHandler or GPGLoginHandler)
        ? handler.GetAuthType()
        : null;

    /// <summary>Once a run, what the player has earned elsewhere is reported.</summary>
    public void UpdateAchievementProgress()
    {
        // Without a signed-in service the flag stays unset, and a later call can try again. It is
        // set before loading starts, so a second call doesn't load twice.
        if (_achievementStateSynced || _Service is not { } service) return;
        _achievementStateSynced = true;
        if (_AuthType is null) return;
        service.LoadAchievements(known =>
        {
            var earned = User.instance.achievements.list.Select(_IdOf).OfType<string>();
            // An id that the service doesn't know counts as not achieved, and is reported like an
            // unfinished one.
            foreach (var id in earned.Where(id => !known.GetValueOrDefault(id))) _ReportAchievementProgress(id);
        });
    }

    void _OnIOResponse(IOResponse response)
    {
        if (_AuthType is null || response.json is not { } json) return;
        if (json["_ls"] is JsonObject stats)
        {
            _ReportIfHigher("l", stats, ref _level);
            _ReportIfHigher("hpc", stats, ref _handsPlayed);
            _ReportIfHigher("bw", stats, ref _biggestWin);
        }
        var earned = (json["_lna"] as JsonArray ?? []).Select(item => _IdOf(item?.ToString() ?? ""));
        foreach (var id in earned.OfType<string>()) _ReportAchievementProgress(id);
    }

    static void _ReportIfHigher(string property, JsonObject stats, ref long last)
    {
        // The last value starts at 0: a first level of 7 is reported, and another 7 after it is
        // not. A response without the property leaves the last value alone.
        if (stats.Long(property) is not { } value) return;
        if (value > last) _ReportLeaderBoardScore(property, value);
        last = value;
    }

    static void _ReportLeaderBoardScore(string property, long score)
    {
        var board = _AuthType == "gc" ? property : Items.instance.GetGroupItem("DB_USER", property)?.Settings.Text("gpgid");
        if (string.IsNullOrEmpty(board)) return;
        _Service?.ReportScore(board, score, isDone => Util.Log(isDone ? "Reported score successfully" : "Failed to report score"));
    }

    /// <summary>What the service calls an achievement of the game.</summary>
    static string? _IdOf(string item)
    {
        // For "gc" the game's own name is the id. Otherwise "12" is looked up as item 12 and gives
        // its "gpgid"; a text that is no number, or an item without that setting, gives null,
        // which callers drop.
        if (_AuthType == "gc") return item;
        if (!int.TryParse(item, out var id)) return null;
        return Items.instance.GetItem(id)?.Settings.Text("gpgid") is { Length: > 0 } known ? known : null;
    }

    static void _ReportAchievementProgress(string id) =>
        _Service?.ReportProgress(id, 100, isDone => Util.Log(isDone ? "Progress Success" : "Progress Fail"));
}
