using System.Globalization;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Live;

/// <summary>Keeps every room that the server has told of, and asks the server to let the player join, leave, sit out and sit in.</summary>
public sealed class PokerRoomManager
{
    readonly Dictionary<string, PokerRoom> _roomsIndex = [];

    public PokerRoomManager() => instance = this;

    public static PokerRoomManager instance { get; private set; } = new();

    /// <summary>Why the player left his last table.</summary>
    public string LeaveRoomSource { get; private set; } = "Default";

    public void Init()
    {
        SharedState.On("_rooms", rooms => _InitRooms(rooms as JsonArray));
        SharedState.On("_lrupdates", updates => ProcessRoomDataUpdates(updates as JsonObject));
        SharedState.On("_ronline", counts => ProcessRoomPlayerCountData(counts as JsonObject));
        SocketController.OnUserUpdate.Listen(_OnUserUpdate);
        Analytics.GetLeaveRoomSource = () => LeaveRoomSource;
    }

    public PokerRoom? GetRoomInstance(string? roomId) => roomId is null ? null : _roomsIndex.GetValueOrDefault(roomId);

    /// <summary>What the player has at his table besides a purse. Chips of a contest are only points.</summary>
    /// <param name="ofBuddies">Whether it is the purse of his buddy chips.</param>
    public static string DescribeChips(bool ofBuddies)
    {
        var user = User.instance;
        if (!user.info.HasRoomId()) return "";
        if (Items.instance.GetItem(PokerRoom.TableIdOf(user.info.roomId))?.pokerTableInfo is { } table)
        {
            var isOfPurse = table.isPrivateTable == ofBuddies && table.GetGameMode() == PokerLobbyGameTypes.TexasHoldem;
            if (!isOfPurse) return "";
        }
        if (instance.GetRoomInstance(user.info.roomId) is not { } room)
            return $"+ {user.stats.lastBuyInCash:N0} {Term("room/last_buy_in")}";
        return room.data.seats.GetViewerSeatInfo() is { } seat ? $"+ {seat.cash:N0} {Term("room/on_table")}" : "";
    }

    /// <summary>Takes over changes of known rooms; all others are ignored.</summary>
    public void ProcessRoomDataUpdates(JsonObject? updates)
    {
        foreach (var (roomId, update) in updates ?? [])
        {
            if (GetRoomInstance(roomId) is not { } room || update is not JsonObject fields) continue;
            if (fields["_lri"] is JsonObject info) room.info.UpdateData(info);
            if (fields["_lrs"] is JsonObject stats) room.stats.UpdateData(stats);
            if (fields["_lrst"] is JsonObject settings) room.settings.UpdateData(settings);
        }
    }

    public void ProcessRoomPlayerCountData(JsonObject? counts)
    {
        foreach (var roomId in counts?.Select(count => count.Key) ?? [])
        {
            if (GetRoomInstance(roomId) is { } room) room.info.onlineCount = counts!.Long(roomId, room.info.onlineCount);
        }
    }

    /// <summary>Joins a table, or loads the state of the joined one anew. The callback gets null when it failed.</summary>
    public void Join(PokerRoomOptions options, Action<PokerRoom?, IOResponse>? callback)
    {
        SceneOverlayManager.instance.ClearWindowsQueue();
        var parameters = new Dictionary<string, string?>
        {
            ["tbid"] = _Text(options.tableId),
            ["buyin"] = _Text(options.buyInAmount),
            ["rmid"] = options.roomId,
            ["src"] = options.src,
            ["jar"] = _Text(options.joinAnotherRoom),
            ["invcd"] = options.roomInviteCode,
        };
        if (options.preferredSelected) parameters["prefSeatId"] = _Text(options.preferredSeatId);
        if (options.showdownId.Length > 0) parameters["shdwid"] = options.showdownId;
        _Send("rooms/join", parameters, response => _OnJoin(options, callback, response));
    }

    /// <param name="callback">Gets the reply.</param>
    /// <param name="source">Why he leaves.</param>
    /// <param name="roomId">The only table that is meant; none for wherever he sits.</param>
    public void Leave(Action<IOResponse>? callback, string source, string? roomId = null)
    {
        LeaveRoomSource = source;
        _Send("rooms/leave", new() { ["source"] = source, ["rmid"] = roomId }, response =>
        {
            if (response is { IsDone: false, Error: { } error })
            {
                if (error == "shdw_wa")
                    UIController.Flier(Term("flier/shdw_wa"));
                else
                    Util.LogError(Term("common/unknown_error_text"));
            }
            callback?.Invoke(response);
        });
    }

    /// <summary>
    /// Gives up the seat that a player has got after he had gone elsewhere: he would sit there unseen. Where he isn't let in for it, he
    /// is asked.
    /// </summary>
    /// <param name="room">Where he has been let in; null when he wasn't.</param>
    public void LeaveUnlessOpen(PokerRoom? room)
    {
        // he may come back to a contest, and would lose it
        if (room is null || room.info.showdownId != "" || room.info.IsSitNGoActive()) return;
        GameClock.Main.Run(async () =>
        {
            while (UIController.IsChangingScene) await GameClock.Main.Real.Wait(0.1);
            var table = PokerRoomCtrl.instance;
            while (table is { room: null, IsDestroyed: false }) await GameClock.Main.Real.Wait(0.1);
            var isElsewhere = table is null || table.room is { } shown && (shown != room || table.IsWindowCloseCalled());
            if (isElsewhere) Leave(null, "user_back", room.roomId);
        });
    }

    public void SitOut(Action<IOResponse>? callback) => _Send("rooms/sit_out", new() { ["uid"] = User.instance.userId }, response =>
    {
        callback?.Invoke(response);
        if (response.IsDone)
            SitBack();
        else
            IOErrors.ShowError(response);
    });

    /// <param name="callback">Gets the reply.</param>
    /// <param name="autoCall">True when the time away is over and nobody has pressed a button.</param>
    public void SitIn(Action<IOResponse>? callback, bool autoCall) =>
        _Send("rooms/sit_in", new() { ["uid"] = User.instance.userId, ["auto"] = autoCall ? "1" : "0" }, response =>
        {
            callback?.Invoke(response);
            if (!response.IsDone) IOErrors.ShowError(response);
        });

    /// <summary>Lets the player sit in again by himself when his time away is over.</summary>
    public void SitBack()
    {
        if (PokerRoomCtrl.instance is not { gameMode: PokerLobbyGameTypes.TexasHoldem } table) return;
        if (table.IsPlayerSitOnTable(User.instance.userId)) return;

        var now = (long)User.Now;
        var sitOutTime = table.GetSitOutTime(User.instance.userId);
        if (sitOutTime <= 0) sitOutTime = now;
        Util.LazyExec("SitBack", sitOutTime + Items.instance.GetGameConfig("SITD", 10) - now, () =>
        {
            if (instance != this || PokerRoomCtrl.instance is not { } open || open.IsPlayerSitOnTable(User.instance.userId)) return;
            open.UpdatePokerSeatItemStatusLabel();
            SitIn(null, autoCall: true);
        });
    }

    void _InitRooms(JsonArray? rooms)
    {
        foreach (var room in (rooms ?? []).OfType<JsonObject>()) _InitRoom(room);
    }

    void _InitRoom(JsonObject data)
    {
        var room = GetRoomInstance(data.Text("id")) ?? new PokerRoom();
        if (room.InitData(data))
            _roomsIndex[room.roomId] = room;
        else
            Util.LogError("A room without id, stats or info was ignored.");
    }

    void _OnJoin(PokerRoomOptions options, Action<PokerRoom?, IOResponse>? callback, IOResponse response)
    {
        if (response.IsDone)
        {
            if (response.json!["pl_rel"] is JsonObject relations) User.instance.playerRelation.UpdateData(relations);
            if (callback is not null)
            {
                callback(GetRoomInstance(response.json.Text("rmid")), response);
                SitBack();
            }
            if (options.src != "rejoin_next_hand") PokerRoomCtrl.instance?.RemoveAllGiftsOnSelfJoin();
            return;
        }
        if (response.Error is { } error) _OnJoinRefused(error, options, callback, response);
        callback?.Invoke(null, response);
    }

    void _OnJoinRefused(string error, PokerRoomOptions options, Action<PokerRoom?, IOResponse>? callback, IOResponse response)
    {
        switch (error)
        {
            case "rmjn_dbue":
                var table = Items.instance.GetItem(options.tableId > 0 ? options.tableId : PokerRoom.TableIdOf(options.roomId));
                if (table?.pokerTableInfo?.isPrivateTable != true) break;
                PokerRejoinWindowCtrl.ShowBuyChipOption(options.buyInAmount - User.instance.stats.privateTableCash, isBought =>
                {
                    if (isBought) _JoinAgain(options, callback);
                });
                break;
            case "rmide":
                MainSteps.Run(_ => _AskWhichTable(response.json.Text("errrmid"), options, callback));
                break;
            case "sidnf":
                MainSteps.Run(_ => _OfferAnotherTable());
                break;
            case "rmcl" when options.src?.StartsWith("resync_", StringComparison.Ordinal) == true
                && GetRoomInstance(options.roomId) is { info.showdownId: not "" } room
                && (room.data.seats.viewerSeatId >= 0 || ShowdownGameResultWindowCtrl.instance is not null):
                break; // his showdown has ended for him: the window with his place says so, or is about to
            default:
                IOErrors.ShowError(response);
                break;
        }
    }

    /// <summary>Somebody else has taken the seat just before him.</summary>
    static async Task _OfferAnotherTable()
    {
        var (message, yes, no) = (Term("alert/sidnf"), Term("confirm/find_another_table"), Term("common/ok_text"));
        if (await UIController.Confirm(message, "", yes, no: no)) PokerTableLeaveOptionsCtrl.TriggerJoinAnotherTable("join_another", null);
    }

    /// <summary>The player sits at another table: back to that one, or leave it for the new one?</summary>
    async Task _AskWhichTable(string? currentRoomId, PokerRoomOptions options, Action<PokerRoom?, IOResponse>? callback)
    {
        string[] answers = [Term("common/cancel"), Term("confirm/leave_table_continue"), Term("confirm/goto_current_table")];
        var answer = await UIController.Choose(Term("common/confirm"), Term("confirm/already_playing_another_table"), answers, loss: 1);
        if (answer == 2)
            UIController.ShowPokerRoom(new PokerRoomOptions { roomId = currentRoomId, tableId = -1 }, forceQuitRoom: false);
        else if (answer == 1)
        {
            if (PokerRoomCtrl.instance is { } table && table.room?.roomId == currentRoomId) table.LeaveRoomRequest = true;
            Leave(reply =>
            {
                if (reply.IsDone)
                    _JoinAgain(options, callback);
                else if (PokerRoomCtrl.instance is { } still)
                    still.LeaveRoomRequest = false;
            }, "in_another_table", currentRoomId);
        }
    }

    /// <summary>
    /// Repeats a join that was refused. The table that asked for it may have given way to the lobby by now: the server has let the
    /// player in, so it is opened for him.
    /// </summary>
    void _JoinAgain(PokerRoomOptions options, Action<PokerRoom?, IOResponse>? callback) => Join(options, (room, response) =>
    {
        var isTableGone = PokerRoomCtrl.instance is not { } open || open.IsWindowCloseCalled() || open.room is { } old && old != room;
        if (room is not null && isTableGone)
            GameClock.Main.Run(() => OpenTable(room, options.src));
        else
            callback?.Invoke(room, response);
    });

    /// <summary>
    /// Leads to the table that the player has just joined, as soon as the way is free: the screen may still be on its way to the
    /// lobby. Perhaps he has watched there, or sits elsewhere by now.
    /// </summary>
    internal static async Task OpenTable(PokerRoom room, string? source)
    {
        while (UIController.IsChangingScene) await GameClock.Main.Real.Wait(0.1);
        if (User.instance.info.HasRoomId() && User.instance.info.roomId != room.roomId) return;
        if (PokerRoomCtrl.instance is { } table && table.room == room)
        {
            UIController.ShowTableAgain(table);
            return;
        }
        var options = new PokerRoomOptions { roomId = room.roomId, tableId = room.info.tableId, src = source };
        UIController.ShowPokerRoom(options, forceQuitRoom: false);
    }

    void _OnUserUpdate(SocketResponse response)
    {
        if (response.json is not { } json || json.Text("rmid") is not { Length: > 0 } roomId) return;
        switch (json.Text("a"))
        {
            case "room_shift" when json.Text("shdwid") is { } showdownId: // it goes on at another table
                User.instance.info.roomId = roomId;
                var next = new PokerRoomOptions { roomId = roomId, showdownId = showdownId, tableId = -1, src = "room_shif" };
                GameClock.Main.Run(async () =>
                {
                    while (UIController.IsChangingScene) await GameClock.Main.Real.Wait(0.1); // he may be asked whether he leaves
                    if (User.instance.info.roomId != roomId || PokerRoomCtrl.instance?.room?.roomId == roomId) return; // he is there
                    UIController.ShowSlideInPanelShowdownMerge(0);
                    if (PokerRoomCtrl.instance is { } old) old.LeaveRoomRequest = true;
                    UIController.ShowPokerRoom(next, forceQuitRoom: true);
                });
                break;
            case "sim_game_join": // the server has seated the player
                User.instance.info.roomId = roomId;
                if (PokerRoomCtrl.instance?.live is { } table) table.ReSyncRoomData("sim_game_join");
                else UIController.ShowPokerRoom(new PokerRoomOptions { roomId = roomId, tableId = -1 }, forceQuitRoom: false);
                break;
        }
    }

    static void _Send(string path, Dictionary<string, string?> parameters, Action<IOResponse> callback) =>
        IO.Api(path, parameters, callback, User.Signed);

    static string _Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
