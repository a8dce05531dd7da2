using Quillmoor.Lobby;

namespace Quillmoor.Table;

// How events reach the table, and what it does when it has missed some.
partial class PokerRoomCtrl
{
    const double LongestResyncPause = 16;

    readonly EventOrder _events = new();
    bool _isAnswerAwaited;

    /// <summary>The table is being loaded anew; events wait until then.</summary>
    public bool _reSyncingActive { get; private set; }

    /// <summary>Loads the whole room again: after a gap in its events, or when the line was lost.</summary>
    public void ReSyncRoomData(string reason)
    {
        if (_reSyncingActive || room is null || IsReplay) return;
        _reSyncingActive = true;
        Util.LogError($"The table is loaded anew: {reason}.");
        ShowMessage(Term("splash/connecting"));
        OnDataResync?.Invoke(true);
        OpenTable.TellDataResync(true);
        _TrackResync(reason);
        _RequestResync(reason, pause: 1);
    }

    /// <summary>
    /// Holds the events back while the player asks for a seat: the answer tells how the whole room was, and may arrive
    /// after events that are newer.
    /// </summary>
    internal void HoldEvents() => _isAnswerAwaited = true;

    /// <param name="isLoaded">True when the answer has brought the room.</param>
    internal void ReleaseEvents(bool isLoaded)
    {
        _isAnswerAwaited = false;
        if (room is null || _reSyncingActive) return;
        if (isLoaded) room.data.seats.UpdateViewerSeatId();
        _ContinueFrom(isLoaded ? room.stats.eventCount : _events.LastCount);
    }

    /// <summary>Applies nothing that comes from now on: another table is about to take this one's place.</summary>
    internal void StopUpdates() => _reSyncingActive = true;

    void _RequestResync(string reason, double pause)
    {
        var options = new PokerRoomOptions { roomId = room!.roomId, tableId = tableConf?.itemId ?? -1, src = $"resync_{reason}" };
        PokerRoomManager.instance.Join(options, (joined, reply) =>
        {
            if (IsDestroyed || IsWindowCloseCalled()) return;
            if (joined is null && reply.json is null)
            {
                // no answer: what is shown is out of date, so the table keeps trying
                Run(async () =>
                {
                    await Wait(pause);
                    _RequestResync(reason, Math.Min(pause * 2, LongestResyncPause));
                });
                return;
            }
            if (joined is null)
            {
                // the table is gone: while it still counts as loading, nobody is asked whether to leave it
                UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
                return;
            }
            _reSyncingActive = false;
            _isJustLoaded = true;
            HideMessage();
            OnDataResync?.Invoke(false);
            OpenTable.TellDataResync(false);
            _ShowResynced(joined);
        });
    }

    void _ShowResynced(PokerRoom joined)
    {
        room = joined;
        _JoinPokerRoomSocket(joined.roomId);
        winners.Cancel();
        chips.Clear();
        cards.Clear();
        _BeginViewerTurn();
        _JoinPokerRoomCallbackDone(null);
    }

    void _AskAgain()
    {
        if (_joinedSocketRoom is not null) ReSyncRoomData("socket_connected");
    }

    void _OnRoomUpdate(SocketResponse response)
    {
        if (response.json is { } data) _Receive(data);
    }

    void _Receive(JsonObject data)
    {
        if (IsDestroyed || IsWindowCloseCalled()) return;
        if (room is null || _reSyncingActive || _isAnswerAwaited)
        {
            _events.Hold(data);
            return;
        }
        if (JsonFields.ToText(data["__emit_id"]) is { } receiver && receiver != room.roomId && receiver != SocketController.instance?.GetUserSignature()) return;
        data.Remove("__emit_id"); // it may hold the player's key: nobody needs it from here on
        switch (_events.Next(data))
        {
            case EventOrder.Step.Apply: _TryApply(data); break;
            case EventOrder.Step.LoadAnew: ReSyncRoomData("event_count_out_of_sync"); break;
        }
    }

    void _TryApply(JsonObject data)
    {
        try
        {
            _OnRoomUpdateJson(data);
        }
        catch (Exception e)
        {
            ErrorTrace.Report("An event of the table", e);
            ReSyncRoomData("event_failed"); // who knows how much of it was applied
        }
    }

    /// <summary>Goes on from the room as it was loaded, with what has happened since.</summary>
    void _ContinueFrom(long eventCount)
    {
        foreach (var data in _events.Load(eventCount)) _Receive(data);
    }
}
