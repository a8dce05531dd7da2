using Avalonia.Controls;

namespace Quillmoor.Table;

// How many people look on. Asking for it also tells the server that the viewer is still there: a table without people sleeps.
partial class PokerRoomCtrl
{
    const double SecondsBetweenCounts = 30, SecondsAfterChange = 5;

    [Part] readonly TextBlock _spectators = null!;

    /// <param name="pause">The seconds until they are counted again.</param>
    void _UpdateOnlinePlayerCount(double pause)
    {
        if (room is null || IsReplay) return;
        var watching = room.info.onlineCount - room.data.GetRealPlayersCount();
        _spectators.Text = watching > 0 ? $"{LocalizationHandler.GetLocaleByKey("room/spectators")} {watching:N0}" : null;
        _spectators.IsVisible = watching > 0;
        _CountIn(pause);
    }

    void _RefreshRoomOnlinePlayerCount()
    {
        _CountIn(SecondsBetweenCounts); // also when this one gets no answer
        IO.Api("rooms/get_live_info", new() { ["rmid"] = room!.roomId }, _ =>
        {
            if (!IsDestroyed) _UpdateOnlinePlayerCount(SecondsBetweenCounts);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, skipRetryOnError = true });
    }

    void _CountIn(double seconds) => Util.LazyExec("LiveInfo", seconds, _RefreshRoomOnlinePlayerCount, this);
}
