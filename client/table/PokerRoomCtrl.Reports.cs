/*
 * Sends analytics on waiting, leaving and reloading at the table. _StartWaitingTime opens a wait,
 * and the first trigger to pass the guard reports and closes it.
 */
namespace Quillmoor.Table;

// What is reported of the time at the table.
partial class PokerRoomCtrl
{
    /// <summary>
    /// Negative while no wait runs.
    /// </summary>
    double _playerJoinedTime = -1;
    int _playerJoinedPosition = -1;

    void _StartWaitingTime(int seatId)
    {
        _playerJoinedPosition = seatId;
        _playerJoinedTime = Math.Floor(User.Now);
    }

    void _TriggerWaitingTimeEvent(string action)
    {
        if (IsReplay || tableConf is null || _playerJoinedTime < 0) return;
        // Both ends are floored: from 100.7 to 130.2 counts as 130 - 100 = 30.
        var idleTime = Math.Floor(User.Now) - _playerJoinedTime;
        // Without this reset, a later "leave" would report the same wait again.
        _playerJoinedTime = -1;
        Analytics.TrackCustom("table_waiting_time", new() { ["action"] = action }, new() { ["idle_time"] = idleTime, ["joined_position"] = _playerJoinedPosition },
            includeABTests: true, includeUserdata: true, includeActiveTournamentData: true, tableItemConf: tableConf);
    }

    void _TrackLeave(JsonArray? moneyLog)
    {
        Analytics.TriggerLeaveRoomEvent(tableConf);
        _TriggerWaitingTimeEvent("leave");
        Analytics.TrackSourceSinkUserLogData(moneyLog, tableConf?.name);
    }

    /// <summary>
    /// ReSyncRoomData calls this before its first request; retries go through _RequestResync and
    /// add no event.
    /// </summary>
    void _TrackResync(string reason) => Analytics.TrackCustom("resync_room_data", new() { ["src"] = reason }, new()
    {
        ["time_since_app_focus"] = Main.instance?.GetTimeSinceLastApplicatinFocus() ?? 0,
        ["time_since_app_start"] = GameClock.Main.Real.Now.TotalSeconds,
    }, includeVersion: true, includePlatform: true, includeLocalisaion: true, includeABTests: true, includeUserdata: true, includeGamePlayTime: true);
}
