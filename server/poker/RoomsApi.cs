/*
 * Turns the calls of a player at the tables into steps on Rooms and Room, and their outcome into a
 * reply with an error code or the state of the room. A join settles first which room is meant, and
 * then goes to _Return for somebody who has a seat there or to _Sit for a newcomer. The chips and
 * the seats are kept by Room, so the handlers hold no state of their own. _rooms.OfPlayer tells
 * where somebody sits, and several handlers compare it with the room that the call names, because
 * a call can come late.
 */
namespace Quillmoor.Server.Poker;

/// <summary>What players ask of the tables.</summary>
sealed class RoomsApi
{
    const int MostSuggestions = 8;

    readonly GameServer _server;
    readonly Rooms _rooms;

    public RoomsApi(GameServer server, Rooms rooms)
    {
        _server = server;
        _rooms = rooms;
        server.Api.Add("rooms/join", _Join);
        server.Api.Add("rooms/leave", _Leave);
        server.Api.Add("rooms/sit_out", _SitOut);
        server.Api.Add("rooms/sit_in", _SitIn);
        server.Api.Add("rooms/player_move", _Move);
        server.Api.Add("rooms/tip_dealer", _Tip);
        server.Api.Add("rooms/show_cards", _ShowCards);
        server.Api.Add("rooms/get_live_info", _LiveInfo);
        server.Api.Add("rooms/get_rooms_active", _Suggest);
        server.Api.Add("friend/send_room_invite", _Invite);
        server.Api.Add("sitngo/mark_reward_collected", call =>
        {
            // The prize was paid when he went out; this only empties the result that a resync
            // would otherwise bring up again.
            server.Players.Set(call.User, Part.Info, "_lsngrw", new JsonObject());
            return Reply.Ok();
        });
    }

    Reply _Join(Call call)
    {
        // The order matters: a resync only shows and never seats, a showdown has its own way in,
        // and only then do seats and chips count.
        var source = call.Text("src");
        var room = _rooms.Find(call.Text("rmid"));
        if (source.StartsWith("resync_", StringComparison.Ordinal))
        {
            if (_rooms.OfPlayer(call.User) is { IsShowdown: true } next) room = next; // he was put there while he had no line
            if (room?.MayEnter(call.User) != true) return Reply.Error("rmcl");
            room.Watch(call.User);
            var result = _server.Players.Get(call.User, Part.Info, "_lsngrw"); // his sit-n-go may have ended then, too
            return Show(room, call.User).With("_lui", new JsonObject { ["_lsngrw"] = result });
        }
        // A room that was found decides the table, and "tbid" counts only without one.
        var table = room?.Table ?? _server.Catalogue.Table(call.Number("tbid") ?? 0);
        if (table is { Mode: GameMode.Showdown }) return _server.Showdowns.Join(call, room);
        // A rejoin needs the room that he had; without this check he would be put into any other
        // room of the table.
        if (table is null || room is null && source.StartsWith("rejoin", StringComparison.Ordinal)) return Reply.Error("rmcl");

        var own = _rooms.OfPlayer(call.User);
        Room? former = null;
        if (call.Text("jar") == "1") // he wants another table, and has been asked whether he gives up his seat
        {
            if (_HasMoved(call, own)) return Show(own!, call.User); // he has pressed twice, and stays at the one that he has paid for
            (former, room) = (room ?? own, null);
        }
        else
        {
            // Without a room in the call, he goes back to the one where he sits, if it is of the
            // same table.
            if (own?.Table == table) room ??= own;
            // One seat at a time: the reply names the room that he is still in. A suggested table
            // passes, since _Sit gives up the old seat.
            if (own is not null && own != room && source != "join_suggested") return Reply.Error("rmide").With("errrmid", own.Id);
        }
        // To be read before the next two lines, which may both fill in the room.
        var isNew = room is null;
        if (table.IsPrivate && PrivateTablesApi.Enter(_server, _rooms, call, table, ref room) is { } closed) return closed;
        // The room that he wants to get away from is left out, or he could land in it again.
        room ??= _rooms.Choose(table, except: former);
        room.CatchUp();
        // The seat in this very room decides, so a call with a buy-in from somebody who sits here
        // never takes a second seat.
        var reply = room.SeatOf(call.User) is { } seat ? _Return(call, room, seat) : _Sit(call, room, own);
        if (isNew && table.IsPrivate && !reply.IsOk) room.Close(); // nobody would know of it, and he couldn't open another one
        return reply;
    }

    /// <summary>A player who has a seat here already.</summary>
    Reply _Return(Call call, Room room, Seat seat)
    {
        seat.Greet();
        var buyIn = call.Number("buyin") ?? 0;
        // Somebody who is all-in can show 0 chips too, so he must also be out of the running hand
        // before he buys again.
        if (seat.Chips == 0 && buyIn > 0 && !room.IsPlaying(seat))
        {
            return room.IsForPoints ? Reply.Error("sidnf") // he is out, and all have paid the same
                : !_IsAllowed(room.Table, buyIn) ? Reply.Error("inbi")
                : room.TryBuyAgain(seat, buyIn) ? Show(room, call.User).With("at", "rbi")
                : Reply.Error("rmjn_dbue");
        }
        // Coming back in time revokes the loss of his seat that was due before the next hand.
        if (seat.IsToGo && call.Text("src").StartsWith("rejoin", StringComparison.Ordinal))
        {
            room.Stay(seat);
            return Show(room, call.User).With("at", "hcu");
        }
        // He changes seats only when the call has no buy-in. With one, and chips still before him,
        // he just gets the room as it is.
        if (buyIn == 0 && call.Number("prefSeatId") is { } wanted && wanted != seat.Id && !room.TryMove(seat, (int)wanted))
            return Reply.Error("sidnf");
        return Show(room, call.User);
    }

    /// <summary>A newcomer, who watches until he buys chips. His seat at another table is given up when this one is sure.</summary>
    Reply _Sit(Call call, Room room, Room? old)
    {
        var buyIn = call.Number("buyin") ?? 0;
        if (buyIn <= 0)
        {
            old?.Leave(call.User);
            room.Watch(call.User);
            return Show(room, call.User);
        }
        var table = room.Table;
        if ((!table.IsPrivate || room.Host == call.User) && _Refusal(table, call.User) is { } refusal)
            return refusal; // whom a host has let in may play there at any level
        // What he could pay with once he has left the old table. With 300 in his account and 700
        // at the old table, a buy-in of 1000 is within reach.
        var owned = _server.Players.Stat(call.User, "c") + (table.IsPrivate ? _server.Players.Stat(call.User, "ptc") : 0)
            + (old?.WorthOf(call.User, table) ?? 0);
        // The amount is fitted, not refused: with 1234 owned and a small blind of 50, a wish for
        // 5000 becomes 1200. If the least buy-in is 2000 it is raised to that, and the check of
        // what he owns then turns him down.
        if (call.Text("jar") == "1")
        {
            // The game asks for as much as he bought last, at whatever table that was.
            buyIn = Math.Clamp(Math.Min(buyIn, owned / table.SmallBlind * table.SmallBlind), table.LeastBuyIn, table.MostBuyIn);
        }
        if (!_IsAllowed(table, buyIn)) return Reply.Error("inbi");
        if (owned < buyIn) return Reply.Error("rmjn_dbue");
        // Clamped before the cast, because a large number would wrap: 4294967297 would become seat
        // 1.
        if (call.Number("prefSeatId") is { } wanted && !room.IsFree((int)Math.Clamp(wanted, -1, 99))) return Reply.Error("sidnf");
        if (!room.FreeSeats().Any() && !room.MakeRoom()) return Reply.Error("rmfull");
        // Only after the checks above, so that their refusals cost him nothing at the old table.
        // It must come before TrySit, as the chips from there were counted as his.
        old?.Leave(call.User);
        var seat = (int)(call.Number("prefSeatId") ?? room.SeatForGuest());
        return room.TrySit(seat, call.User, buyIn) ? Show(room, call.User) : Reply.Error("rmjn_dbue");
    }

    /// <summary>
    /// Null means that he may play. The level is checked before the league, so who lacks both hears
    /// of the level. _Suggest uses it to leave out tables that would refuse him.
    /// </summary>
    Reply? _Refusal(TableItem table, string user) =>
        _server.Players.LevelOf(user) < table.Level ? Reply.Error("rmjn_lrq")
        : _server.Players.LeagueOf(user) < table.League ? Reply.Error("lg_rq")
        : null;

    /// <summary>
    /// Both limits are allowed themselves.
    /// </summary>
    static bool _IsAllowed(TableItem table, long buyIn) => buyIn >= table.LeastBuyIn && buyIn <= table.MostBuyIn;

    /// <summary>
    /// The relations and the room are made for this one player, so a reply must not be reused for
    /// another.
    /// </summary>
    internal static Reply Show(Room room, string user) => Reply.Ok()
        .With("rmid", room.Id)
        .With("pl_rel", room.RelationsOf(user))
        .With("_lsui", room.PeopleJson())
        .With("_rooms", new JsonArray(room.ToJson(user)))
        .With("_ronline", room.OnlineJson());

    /// <summary>He sits at another table by now than the one that the call is about.</summary>
    static bool _HasMoved(Call call, Room? own) => own is not null && call.Text("rmid") is { Length: > 0 } meant && meant != own.Id;

    Reply _Leave(Call call)
    {
        // Read before the loop, since afterwards he has no seat by which to find the room where he
        // stood up.
        var own = _rooms.OfPlayer(call.User);
        if (_HasMoved(call, own)) return Reply.Ok(); // what he has paid for since stays his
        var meant = call.Text("rmid");
        // An empty "rmid" means all rooms. The copy lets Leave change the list of rooms while the
        // loop runs.
        foreach (var room in _rooms.All.Where(room => meant is "" || meant == room.Id).ToArray()) room.Leave(call.User);
        if (call.Text("source") == "user_stand_up") own?.Watch(call.User);
        _server.Players.Set(call.User, Part.Info, "rmid", "");
        return Reply.Ok();
    }

    Reply _SitOut(Call call)
    {
        if (_rooms.OfPlayer(call.User) is not { } room) return Reply.Error("so_rmid");
        var seat = room.SeatOf(call.User)!;
        if (room.Table.Mode != GameMode.TexasHoldem) return Reply.Error("so_sng");
        if (seat.IsToGo) return Reply.Error("so_ko");
        // A second call keeps the time of the first, so he can't lengthen his absence by repeating
        // it.
        if (seat.SatOutAt == 0) room.SitOut(seat);
        return Reply.Ok();
    }

    Reply _SitIn(Call call)
    {
        if (_rooms.OfPlayer(call.User) is not { } room) return Reply.Error("si_rmid");
        var seat = room.SeatOf(call.User)!;
        // If he wasn't sitting out, the call still proves that he is there, and clears his missed
        // hands.
        if (seat.SatOutAt > 0) room.SitIn(seat);
        else seat.Greet();
        return Reply.Ok();
    }

    /// <summary>A move that comes too late is no mistake: the player has seen by then what the table did for him.</summary>
    Reply _Move(Call call)
    {
        // An unknown word becomes null and is passed over below like a late move.
        MoveKind? move = call.Text("e") switch
        {
            "fld" => MoveKind.Fold,
            "ch" => MoveKind.Check,
            "cl" => MoveKind.Call,
            "rs" => MoveKind.Raise,
            "ali" => MoveKind.AllIn,
            _ => null,
        };
        // Act comes last and runs only if the seat and the turn fit. So the block is reached just
        // when it is his turn and the move was refused: he is asked again instead of losing his
        // turn.
        if (move is not null && _rooms.Find(call.Text("rmid")) is { } room && room.SeatOf(call.User) is { } seat
            && call.Number("sid") == seat.Id
            && room.IsOfThisTurn(call.Number("ts"))
            && !room.Act(seat, move.Value, call.Number("c"), call.Text("_src")))
        {
            seat.Greet();
            room.AskAgain(seat);
        }
        return Reply.Ok();
    }

    Reply _Tip(Call call)
    {
        if (_rooms.Find(call.Text("rmid")) is not { Table.Mode: GameMode.TexasHoldem } room || room.SeatOf(call.User) is not { } seat)
            return Reply.Error("trej").With("error", "trej");
        // Null means that no tip was paid, so the daily task counts only those that were.
        if (room.Tip(seat) is not { } tip) return Reply.Error("nesc").With("error", "nesc");
        _server.DailyTasks.Count(call.User, "tip");
        return Reply.Ok().With("tip_amount", tip);
    }

    Reply _ShowCards(Call call)
    {
        if (_rooms.Find(call.Text("rmid")) is { } room && room.SeatOf(call.User) is { } seat)
        {
            seat.Greet();
            room.ShowCards(seat);
        }
        return Reply.Ok();
    }

    Reply _LiveInfo(Call call)
    {
        if (_rooms.Find(call.Text("rmid")) is not { } room || !room.MayEnter(call.User)) return Reply.Error("noormf");
        // Asking also makes him a watcher of the room.
        room.Watch(call.User);
        return Reply.Ok().With("_ronline", room.OnlineJson());
    }

    /// <summary>Other tables of about the same size, each with a free seat.</summary>
    Reply _Suggest(Call call)
    {
        if (_rooms.Find(call.Text("rmid")) is not { IsShowdown: false } room || !room.MayEnter(call.User)) return Reply.Error("noormf");
        // The logarithm compares ratios: from a big blind of 100, both 50 and 200 are equally far
        // (0.69), while the plain difference would prefer 50. Another room of the same table comes
        // first, with distance 0.
        var tables = _server.Catalogue.Tables
            .Where(t => !t.IsPrivate && t.Mode == room.Table.Mode && _Refusal(t, call.User) is null)
            .OrderBy(t => Math.Abs(Math.Log((double)t.BigBlind / room.Table.BigBlind)))
            .Take(MostSuggestions);
        // Rooms are chosen only when Json.Map runs through them, so at most MostSuggestions tables
        // are looked at.
        var others = tables.Select(t => _rooms.Choose(t, except: room));
        return Reply.Ok().With("roomsActiveInfo", Json.Map(
            others, other => other.Id, other => new JsonObject { ["tbid"] = other.Table.Item.Id, ["p"] = other.Seats.Count }));
    }

    /// <summary>A player asks another one to his public table.</summary>
    Reply _Invite(Call call)
    {
        if (_rooms.Find(call.Text("rmid")) is not { Table.IsPrivate: false, IsShowdown: false } room || room.SeatOf(call.User) is null)
            return Reply.Error("noormf");
        var guest = call.Text("oid");
        // Rooms.Invite gets the sending as a callback and makes the reply; the guest is told by a
        // notice in his feed and by an event.
        return _rooms.Invite(call.User, guest, room, () =>
        {
            _server.Feeds.Notices.Add(guest, call.User, new JsonObject { ["t"] = "rminv", ["rmid"] = room.Id });
            _server.Events.ToPlayer(guest, "user_update", new JsonObject
            {
                ["a"] = "rminv", ["_lsui"] = _server.Players.Public([call.User]), ["f"] = call.User, ["rmid"] = room.Id,
            });
        });
    }
}
