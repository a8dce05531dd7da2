/*
 * Seats players as they join, evens the tables out as others drop out, and rebuilds them after a
 * restart. _tables holds the open rooms, while each member's Room names his table or is empty.
 * Both must change together, since paying goes by that field and _SeatAgain groups the players by
 * it.
 */
using Quillmoor.Server.Poker;

namespace Quillmoor.Server.Competitions;

/// <summary>Who sits where. Players are moved between two hands only, and those of the house first.</summary>
sealed partial class Showdown
{
    readonly List<Room> _tables = [];
    /// <summary>
    /// Counts closed tables too. It comes back from the record, so _SeatAgain doesn't raise it.
    /// </summary>
    int _opened;

    public IReadOnlyList<Room> Tables => _tables;

    /// <summary>Takes away who is out, and sees that no table has many more players than another.</summary>
    public bool Prepare(Room room)
    {
        if (Status != Running || !_tables.Contains(room)) return false;
        foreach (var seat in room.Seats.Where(s => s.Chips == 0).ToArray())
        {
            room.Release(seat);
            _PutOut(_members[seat.User]);
        }
        // Also reaches those who left while rejoining was still possible, as their ranks are sure
        // only now.
        _PayWhoIsOut();
        if (_members.Values.Count(m => m.IsIn) < 2)
        {
            _End();
            return false;
        }
        Room[] others = [.. _tables.Where(t => t != room)];
        // The table closes only if the others can take all its players and none of them has fewer.
        if (room.Seats.Count <= others.Sum(t => t.FreeSeats().Count()) && others.All(t => t.Seats.Count >= room.Seats.Count))
        {
            foreach (var seat in room.Seats.ToArray()) _Move(room, seat, _Emptiest(others)!);
            _tables.Remove(room);
            room.Dissolve();
            _Tell("shdw_nep", new JsonObject { ["info"] = _InfoJson() });
            return false;
        }
        // With 5 here and 3 there one moves, with 5 and 4 nobody does. True sorts above false, so
        // house players go first, then the highest Joined.
        while (_Emptiest(others) is { } other && room.Seats.Count - other.Seats.Count > 1)
            _Move(room, room.Seats.MaxBy(s => (s.House is not null, s.Joined))!, other);
        return true;
    }

    void _PutOut(ShowdownMember member)
    {
        // Room must be empty before _PayWhoIsOut, which skips anyone still at a table; the message
        // needs the old id.
        var room = member.Room;
        member.Room = "";
        _PayWhoIsOut();
        _TellLeave(member, room);
    }

    /// <summary>
    /// Opens the tables of the server's last run again. A hand that was running has ended as if its guests had gone, or closing
    /// the game would bring lost bets back.
    /// </summary>
    void _SeatAgain()
    {
        // Of two who lose all in one hand, the one who had 300 before it gets an earlier Out than
        // the one with 800, and so the worse rank.
        var foreseen = _members.Values.Where(m => m is { IsIn: true, Foreseen: not null }).OrderBy(m => m.Chips).ToArray();
        foreach (var member in foreseen)
        {
            member.Chips = member.Foreseen!.Value;
            if (member.Chips == 0) (member.Out, member.State) = (_NextOut(), "ko_zc");
        }
        foreach (var member in _members.Values.ToArray())
        {
            member.Foreseen = null;
            if (member is { IsIn: false, Room: not "" }) _PutOut(member);
        }
        // The record doesn't hold this figure: with 10000 given and 9400 still held, 600 are
        // forfeited.
        Forfeited = ChipsGiven - _members.Values.Where(m => m.IsIn).Sum(m => m.Chips);
        foreach (var members in _members.Values.Where(m => m.IsIn).GroupBy(m => m.Room).ToArray())
        {
            var room = _server.Rooms.Open(Rules.Table, this, members.Key);
            _tables.Add(room);
            foreach (var member in members) _Sit(member, room, member.Chips);
        }
        if (Status == Running && _tables.Count == 0) _End(); // the last one had left as well
    }

    /// <summary>
    /// Null if there is no table or all are full.
    /// </summary>
    static Room? _Emptiest(IEnumerable<Room> tables) => tables.Where(t => t.FreeSeats().Any()).MinBy(t => t.Seats.Count);

    Room _SeatAnywhere(ShowdownMember member, long chips)
    {
        if (_tables.FirstOrDefault(t => t.SeatOf(member.User) is not null) is { } old)
            old.Release(old.SeatOf(member.User)!); // he is back before his lost seat was taken away
        // While seating, tables fill one after another; later a player goes where the fewest sit.
        var room = Status == Seating ? _tables.FirstOrDefault(t => t.FreeSeats().Any()) : _Emptiest(_tables);
        if (room is null)
        {
            _tables.Add(room = _server.Rooms.Open(Rules.Table, this));
            _opened++;
        }
        _Sit(member, room, chips);
        return room;
    }

    /// <summary>
    /// The room needs a free seat, or First throws.
    /// </summary>
    void _Sit(ShowdownMember member, Room room, long chips)
    {
        member.Room = room.Id;
        room.Sit(new Seat(room.FreeSeats().First(), member.User, chips, _server.Now)
        {
            House = member.IsHouse ? new HouseMind(member.User, Random.Shared) : null, OwesBlind = false,
        });
    }

    void _Move(Room from, Seat seat, Room to)
    {
        var member = _members[seat.User];
        // Release runs before _Sit and hands over the chips he takes along.
        _Sit(member, to, from.Release(seat));
        if (!member.IsHouse)
        {
            _server.Players.Set(member.User, Part.Info, "rmid", to.Id);
            _server.Events.ToPlayer(member.User, "user_update", new JsonObject { ["a"] = "room_shift", ["rmid"] = to.Id, ["shdwid"] = Id });
        }
        _TellMember("shdw_u", member);
    }

    /// <summary>
    /// Runs before the final status is told and saved, so both show no open tables.
    /// </summary>
    void _CloseTables()
    {
        foreach (var table in _tables) table.Dissolve();
        _tables.Clear();
        foreach (var member in _members.Values) member.Room = "";
    }
}
