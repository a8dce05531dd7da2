using Avalonia.Controls;

namespace Quillmoor.Table;

// How many people look on. Asking for it also tells the server that the viewer is still there: a table without people sleeps.
partial class PokerRoomControlsCtrl
{
    const double SecondsBetweenCounts = 30, SecondsAfterChange = 5;

    [Part] readonly TextBlock _spectators = null!;

    /// <param name="hasChanged">True when somebody has come or gone; then they are counted again soon.</param>
    public void UpdateOnlinePlayerCount(bool hasChanged)
    {
        if (_Table?.room is not { } room) return;
        var watching = room.info.onlineCount - room.data.GetRealPlayersCount();
        _spectators.Text = watching > 0 ? $"{Term("room/spectators")} {watching:N0}" : null;
        _spectators.IsVisible = watching > 0;
        _CountIn(hasChanged ? SecondsAfterChange : SecondsBetweenCounts);
    }

    void _RefreshRoomOnlinePlayerCount()
    {
        _CountIn(SecondsBetweenCounts); // also when this one gets no answer
        IO.Api("rooms/get_live_info", new() { ["rmid"] = _Table?.room?.roomId }, reply =>
        {
            if (IsDestroyed) return;
            if (reply.Error == "noormf") _Table?.live?.ReSyncRoomData("room_gone"); // it has closed just as he came
            UpdateOnlinePlayerCount(hasChanged: false);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, skipRetryOnError = true });
    }

    void _CountIn(double seconds) => Util.LazyExec("LiveInfo", seconds, _RefreshRoomOnlinePlayerCount, this);
}
