/*
 * Sends the events that tell when the game was installed, updated, loaded and played, and keeps
 * the marks that stop one-time events from going out again. Init needs Analytics.instance and
 * User.instance to exist, and makes the checks that don't depend on who plays. Begin then sets the
 * player and starts two endless loops: one pings the session, the other adds up play time. Marks
 * and counters live in LocalStore to outlast a restart; the developer flag and the running play
 * time sit on Analytics.instance.
 */
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Telemetry;

/// <summary>
/// Who plays since when: a new installation or version, the player's first start of a day, his time of play, and a sign of
/// life every two minutes. The next start within half an hour continues the session.
/// </summary>
public static class PlaySessions
{
    const double Ping = 120, Count = 30;
    const long LongestBreak = 1800, SecondsPerDay = 86_400;
    const string Installed = "_a_app_install_time", Updated = "_a_app_update_time_";
    const string FirstOfDay = "_a_data_load_daily_unique_time", PlayTime = "_game_play_time";
    const string SessionStart = "_a_session_start_time", PingCount = "_a_session_ping_count", LastPing = "_a_last_session_ping_time";

    static long _Now => (long)User.Now;

    /// <summary>The game has been loaded.</summary>
    public static void Init()
    {
        // The install check goes first because it sets _isNewAppInstall, which the update check
        // reads to stay silent on a new installation.
        _CheckForNewAppInstall();
        _CheckForNewAppUpdate();
        // Nothing takes this handler off again, so a second Init would send each property twice.
        User.instance.OnStatsUpdate += _OnUserStatsUpdate;
    }

    /// <summary>The server has told who plays.</summary>
    internal static void Begin(bool isNewUserInstall)
    {
        if (Analytics.instance is not { _userId: null, _isDevUser: false } analytics) return; // it has told before
        var user = User.instance.userId;
        analytics._isDevUser = Items.instance.GetGameConfig("DEVUIDS", "")!.Split(',').Contains(user);
        // For a developer nothing below happens: no user is set, no event is sent and neither loop
        // starts. The flag just set also makes later calls return at the guard.
        if (analytics._isDevUser) return;
        analytics.SetUser(user);
        if (isNewUserInstall)
            Analytics.TrackCustom("new_user_install", includePlatform: true, includeLocalisaion: true, includeUserdata: true);

        var (loaded, login) = (Analytics.GetTimeSinceAppLoad(), Login.instance.GetTotalLoginTime());
        Analytics.TrackCustom("user_data_load", null,
            new() { ["time_since_app_load"] = loaded, ["time_for_login"] = login, ["time_since_app_load_normalized"] = loaded - login },
            includeVersion: true, includePlatform: true, includeLocalisaion: true,
            includeMonetisation: true, includeUserdata: true, includeLoginType: true, includeGamePlayTime: true);
        // Whole days: 86,399 gives day 0 and 86,400 gives day 1. The stored day must be smaller,
        // so a clock that goes back sends nothing a second time.
        var day = _Now / SecondsPerDay;
        if (LocalStore.instance.GetUserData(FirstOfDay, 0) < day)
        {
            Analytics.TrackCustom("user_data_load_daily_unique", new() { ["atlas_type"] = "hd" },
                includeVersion: true, includePlatform: true, includeLocalisaion: true,
                includeMonetisation: true, includeUserdata: true, includeLoginType: true);
            LocalStore.instance.SetUserData(FirstOfDay, day, true);
        }
        MainSteps.Run(_SessionCounter);
        MainSteps.Run(_StartGamePlayTimer);
    }

    static void _CheckForNewAppInstall()
    {
        if (LocalStore.instance.GetLocalSetting(Installed, 0) == 0)
        {
            Analytics.TrackCustom("new_app_install", includeVersion: true, includePlatform: true, includeLocalisaion: true);
            LocalStore.instance.SetLocalSetting(Installed, _DeviceTime, true);
            Analytics.instance!._isNewAppInstall = true;
        }
        Analytics.TrackCustom("app_load", includePlatform: true, includeLocalisaion: true);
    }

    static void _CheckForNewAppUpdate()
    {
        // Each version has a mark of its own: version code 57 is kept under _a_app_update_time_57,
        // so going back to a version already marked reports nothing.
        var key = Updated + __Config.versionCode;
        if (Analytics.instance!._isNewAppInstall || LocalStore.instance.GetLocalSetting(key, 0) != 0) return;
        Analytics.TrackCustom("new_app_update", includeVersion: true, includePlatform: true, includeLocalisaion: true);
        LocalStore.instance.SetLocalSetting(key, _DeviceTime, true);
    }

    static double _DeviceTime => (GameClock.Main.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;

    static async Task _SessionCounter(CancellationToken life)
    {
        // Read before the first wait, so a new session starts at the load and not two minutes
        // later. A game closed during that wait leaves the stored session as it was.
        var (store, loaded) = (LocalStore.instance, _Now);
        var (start, count) = (store.GetUserData(SessionStart, 0), store.GetUserData(PingCount, 0));
        await GameClock.Main.Game.Wait(Ping, life);
        // Measured from the stored start: start 1,000 and load 2,800 differ by 1,800, which still
        // continues the session with its old count; 2,801 opens a new one.
        if (loaded - start > LongestBreak)
        {
            (start, count) = (loaded, 0);
            store.SetUserData(SessionStart, start, true);
            Analytics.TrackCustom("user_session_start", includeVersion: true, includePlatform: true);
            // LastPing still holds the last ping of an earlier run here, as the loop below hasn't
            // overwritten it yet. Zero means there was none.
            if (store.GetUserData(LastPing, 0) is > 0 and var last) _TrackIdle(start, loaded - last);
        }
        // The wait stands in the step of the loop, so the first ping follows at once and also
        // stores the count that a new session has reset.
        for (; ; await GameClock.Main.Game.Wait(Ping, life))
        {
            _TrackPing(start, ++count);
            store.SetUserData(LastPing, _Now, true);
            store.SetUserData(PingCount, count, true);
        }
    }

    static void _TrackIdle(long start, long seconds) => Analytics.TrackCustom("user_session_idle",
        new() { ["session_id"] = _Session(start) }, new() { ["duration"] = seconds }, includeVersion: true, includePlatform: true);

    /// <summary>
    /// The third ping reports duration 120 and duration_total 360; the total counts on after a
    /// restart that continues the session.
    /// </summary>
    static void _TrackPing(long start, long count)
    {
        var texts = new Dictionary<string, string?> { ["session_id"] = _Session(start), ["fpsc"] = Analytics.GetActiveContext() };
        if (Analytics.GetActiveWindowName() is { Length: > 0 } window) texts["active_window_name"] = window;
        Analytics.TrackCustom("user_session_duration", texts, new()
        {
            ["duration"] = Ping,
            ["duration_total"] = Ping * count,
            ["time_since_app_load"] = Analytics.GetTimeSinceAppLoad(),
            ["fps"] = FPSOptimizationManager.instance.GetFramesPerSeconds(),
            ["pl"] = FPSOptimizationManager.instance.GetPerformanceLevel(),
        }, includeVersion: true, includePlatform: true);
    }

    static string _Session(long start) => $"{User.instance.userId}_{start}";

    static async Task _StartGamePlayTimer(CancellationToken life)
    {
        var analytics = Analytics.instance!;
        analytics._gamePlayTime = LocalStore.instance.GetUserData(PlayTime, 0);
        while (true)
        {
            // Time is added only after a full wait, so 75 seconds of play count as 60.
            await GameClock.Main.Game.Wait(Count, life);
            analytics._gamePlayTime += (long)Count;
            LocalStore.instance.SetUserData(PlayTime, analytics._gamePlayTime, true);
        }
    }

    static void _OnUserStatsUpdate()
    {
        var stats = User.instance.stats;
        Analytics.PeopleSetProperty("l", $"{stats.level}");
        Analytics.PeopleSetProperty("c", $"{stats.cash}");
        Analytics.PeopleSetProperty("sc", $"{stats.specialCash}");
        Analytics.PeopleSetProperty("pdc", $"{stats.playDayCount}");
        Analytics.PeopleSetProperty("hpc", $"{stats.handsPlayed}");
        Analytics.PeopleSetProperty("wc", $"{stats.handsWon}");
    }
}
