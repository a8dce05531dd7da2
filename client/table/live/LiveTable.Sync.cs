using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Live;

// How events reach the table, and what happens when it has missed some.
partial class LiveTable
{
    const double LongestResyncPause = 16;

    readonly EventOrder _events = new();
    bool _isAnswerAwaited;

    /// <summary>The table is being loaded anew; events wait until then.</summary>
    public bool IsSyncing { get; private set; }

    /// <summary>Loads the whole room again: after a gap in its events, or when the line was lost.</summary>
    public void ReSyncRoomData(string reason)
    {
        if (IsSyncing || _Room is null) return;
        IsSyncing = true;
        Util.LogError($"The table is loaded anew: {reason}.");
        table.ShowMessage(Term("splash/connecting"), isSpoken: false);
        PokerRoomCtrl.OnDataResync.Tell(true);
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
        if (_Room is not { } room || IsSyncing) return;
        if (isLoaded) room.data.seats.UpdateViewerSeatId();
        _ContinueFrom(isLoaded ? room.stats.eventCount : _events.LastCount);
    }

    /// <summary>Applies nothing that comes from now on: another table is about to take this one's place.</summary>
    internal void StopUpdates() => IsSyncing = true;

    void _RequestResync(string reason, double pause)
    {
        var (former, wasSeated, wasSitNGoOn) = (_Room!.roomId, _Room.data.seats.viewerSeatId >= 0, _Room.info.IsSitNGoActive());
        var options = new PokerRoomOptions { roomId = former, tableId = table.tableConf?.itemId ?? -1, src = $"resync_{reason}" };
        PokerRoomManager.instance.Join(options, (joined, reply) =>
        {
            if (_IsGone) return;
            if (joined is null && reply.json is null)
            {
                // no answer: what is shown is out of date, so the table keeps trying
                table.Run(async () =>
                {
                    await table.Wait(pause);
                    _RequestResync(reason, Math.Min(pause * 2, LongestResyncPause));
                });
                return;
            }
            if (joined is null)
            {
                // the table is gone: while it still counts as loading, nobody is asked whether to leave it, but he may have been before
                table.Run(async () =>
                {
                    while (UIController.IsChangingScene) await table.Wait(0.1);
                    UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
                    if (wasSeated && !LeaveRoomRequest) ShowdownTables.TellMissedEnd(_Room.info.showdownId);
                });
                return;
            }
            IsSyncing = false;
            table.HideMessage();
            PokerRoomCtrl.OnDataResync.Tell(false);
            _JoinPokerRoomSocket(joined.roomId);
            ForgetMove();
            table.ShowRoomAnew(joined);
            if (joined.roomId != former) UIController.ShowSlideInPanelShowdownMerge(0);
            if (!wasSeated || LeaveRoomRequest || joined.data.seats.viewerSeatId >= 0) return;
            ShowdownTables.TellMissedEnd(joined.info.showdownId);
            if (wasSitNGoOn) _TellMissedPlace();
        });
    }

    /// <summary>A lost line is back, and nobody knows what was missed.</summary>
    internal void AskAgain()
    {
        if (_joinedSocketRoom is not null) ReSyncRoomData("socket_connected");
    }

    void _OnRoomUpdate(SocketResponse response)
    {
        if (response.json is { } data) _Receive(data);
    }

    void _Receive(JsonObject data)
    {
        if (_IsGone) return;
        if (_Room is not { } room || IsSyncing || _isAnswerAwaited)
        {
            _events.Hold(data);
            return;
        }
        var receiver = data.Text("__emit_id");
        var isMeant = receiver is null || receiver == room.roomId || receiver == SocketController.instance?.GetUserSignature();
        if (!isMeant) return;
        data.Remove("__emit_id"); // it may hold the player's key: nobody needs it from here on
        switch (_events.Next(data))
        {
            case EventOrder.Step.Apply: _TryApply(room, data); break;
            case EventOrder.Step.LoadAnew: ReSyncRoomData("event_count_out_of_sync"); break;
        }
    }

    void _TryApply(PokerRoom room, JsonObject data)
    {
        try
        {
            _Apply(room, data);
        }
        catch (Exception e)
        {
            ErrorTrace.Report("An event of the table", e);
            ReSyncRoomData("event_failed"); // who knows how much of it was applied
        }
    }

    void _Apply(PokerRoom room, JsonObject data)
    {
        room.stats.eventCount = data.Long("evc", room.stats.eventCount);
        SharedState.TakeFromRoom(data);
        if (!data.ContainsKey("a")) return;
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);
        if (TableEvents.IsTurnWithoutCards(room, data))
        {
            ReSyncRoomData("viewer_play_no_cards");
            return;
        }
        var happened = table.Apply(data);
        Follow(happened);
        if (data.ContainsKey("_ronline")) table.controls.UpdateOnlinePlayerCount(hasChanged: happened is Joined or Left);
        _WatchServer(happened);
    }

    /// <summary>Goes on from the room as it was loaded, with what has happened since.</summary>
    void _ContinueFrom(long eventCount)
    {
        foreach (var data in _events.Load(eventCount)) _Receive(data);
    }
}
