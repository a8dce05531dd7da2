using Quillmoor.Lobby;

namespace Quillmoor.Table;

// what the rest of the game may know of the open table
partial class PokerRoomCtrl : IOpenTable
{
    string? IOpenTable.RoomId => room?.roomId;

    string? IOpenTable.ReplayId => room?.info.replayId;

    bool IOpenTable.IsLoaded => room is not null && tableConf is not null;

    bool IOpenTable.IsSeated => room?.data.seats.viewerSeatId >= 0;

    bool IOpenTable.IsSyncing => _reSyncingActive;

    Dictionary<string, string?>? IOpenTable.LastMove => LastMoveRequestParams;

    IEnumerable<string> IOpenTable.LeaveWarnings => room?.info.IsSitNGoActive() == true ? [LocalizationHandler.GetLocaleByKey("room/leave_confirm_tourn")] : [];

    void IOpenTable.LeaveToLobby() => UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
}
