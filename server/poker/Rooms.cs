using System.Globalization;
using System.Security.Cryptography;
using Quillmoor.Server.Competitions;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Poker;

/// <summary>All tables that are open.</summary>
public sealed class Rooms
{
    const string Prefix = "room:", ChatPrefix = $"{FeedRules.TableChats}:";

    readonly GameServer _server;
    readonly Dictionary<string, Room> _rooms = [];

    internal Rooms(GameServer server)
    {
        _server = server;
        server.Run(_ClearTables);
        server.After(TimeSpan.FromMinutes(1), _ForgetOldHands);
        server.Events.OpenChannels(Prefix, _MayHear);
        server.Events.OpenChannels(ChatPrefix + Prefix, (user, channel) => _MayHear(user, channel[ChatPrefix.Length..]));
        server.Events.Gone += user => _rooms.Values.Where(r => r.SeatOf(user) is null).ToList().ForEach(r => r.Leave(user));
        server.On<PlayerErased>(erased => server.Database.Execute("DELETE FROM table_chips WHERE player = ?1", erased.User));
        Dealt = new DealtCards(server);
        Reputations = new Reputations(() => server.Now);
        _ = new RoomsApi(server, this);
        _ = new ReplaysApi(server);
        _ = new PrivateTablesApi(server, this);
        _ = new TableGiftsApi(server, this);
    }

    void _ForgetOldHands()
    {
        HandRecord.ForgetOld(_server);
        _server.After(TimeSpan.FromHours(1), _ForgetOldHands);
    }

    /// <summary>Whoever plays has to know that the server closes: his moves count no more.</summary>
    internal void TellClosing()
    {
        foreach (var room in _rooms.Values) room.Tell(new JsonObject { ["a"] = "_mntc", ["__v"] = int.MaxValue });
    }

    /// <summary>The server ends: who has won or lost by then finds it counted when he is back.</summary>
    internal void PlayOut()
    {
        foreach (var room in _rooms.Values.Where(room => room.HasGuests)) room.PlayOut();
    }

    /// <summary>Takes the price of an emoji or a gift from what a player has on the table.</summary>
    /// <returns>His seat and what he has left there, or null if he can't pay it.</returns>
    public (int Seat, long Chips)? Spend(string user, long chips) =>
        OfPlayer(user) is { } room && room.SeatOf(user) is { } seat && room.Spend(seat, chips) ? (seat.Id, seat.Chips) : null;

    internal DealtCards Dealt { get; }

    internal Reputations Reputations { get; }

    internal IReadOnlyCollection<Room> All => _rooms.Values;

    internal Room? Find(string id) => _rooms.GetValueOrDefault(id);

    internal Room? OfPlayer(string user) => _rooms.Values.FirstOrDefault(r => r.SeatOf(user) is not null);

    /// <summary>A public room with a free seat for a newcomer: one with people if possible, else a new one.</summary>
    internal Room Choose(TableItem table, Room? except = null) =>
        _rooms.Values.Where(r => r.Table == table && r != except && r.FreeSeats().Any()).MaxBy(r => r.Humans.Count()) ?? Open(table);

    internal Room Open(TableItem table, string host = "")
    {
        var id = _NewId(table);
        var room = new Room(_server, table, id, host);
        _rooms.Add(id, room);
        room.Open();
        return room;
    }

    /// <summary>Opens an empty table of an event, which brings its players itself.</summary>
    /// <param name="table">What is played.</param>
    /// <param name="contest">The event.</param>
    /// <param name="id">The one that it had before the server's last end, if it isn't new.</param>
    internal Room Open(TableItem table, IContest contest, string? id = null)
    {
        var room = new Room(_server, table, id ?? _NewId(table), host: "", contest);
        _rooms.Add(room.Id, room);
        return room;
    }

    static string _NewId(TableItem table) =>
        string.Create(CultureInfo.InvariantCulture, $"{Prefix}{table.Item.Id}:{RandomNumberGenerator.GetHexString(12, lowercase: true)}");

    internal void Close(Room room)
    {
        _rooms.Remove(room.Id);
        _server.Feeds.Clear(FeedRules.TableChats, room.Id);
    }

    /// <summary>Who says something at a table is there.</summary>
    internal void Hear(string feed, string id, JsonObject entry)
    {
        if (feed == FeedRules.TableChats && Find(id) is { } room && room.SeatOf(entry["f"]!.ToString()) is { House: null } seat)
            seat.Greet();
    }

    /// <summary>A house player who has time for a table: if none is free, one whose table nobody looks at.</summary>
    internal string? Invite(Room to)
    {
        HashSet<string> faces = [.. to.Seats.Select(seat => _FaceOf(seat.User))];
        bool IsNewFace(string id) => !faces.Contains(_FaceOf(id));
        bool HasLevel(string id) => _server.Players.LevelOf(id) >= to.Table.Level;
        bool Suits(string id) => IsNewFace(id) && !to.HasJustLeft(id);
        string? Free(Func<string, bool> suits) => _server.HousePlayers.Pick(id => OfPlayer(id) is null && suits(id));
        if ((Free(id => Suits(id) && HasLevel(id)) ?? Free(Suits) ?? Free(IsNewFace) ?? Free(_ => true)) is { } free) return free;
        var idle = _server.HousePlayers.Pick(id => to.SeatOf(id) is null && !OfPlayer(id)!.IsAwake);
        if (idle is not null) OfPlayer(idle)!.Leave(idle);
        return idle;
    }

    string _FaceOf(string user) => _server.Players.Info(user, "avh");

    /// <summary>One player asks another one to his table. A house player answers by himself, and nobody is asked again at once.</summary>
    /// <param name="host">Who asks.</param>
    /// <param name="guest">Who is asked.</param>
    /// <param name="to">The table.</param>
    /// <param name="tell">Brings him the invitation.</param>
    internal Reply Invite(string host, string guest, Room to, Action tell)
    {
        if (FeedRules.WhyNot(_server, host, FeedRules.Walls, guest) is { } refusal) return Reply.Error(refusal);
        if (!_server.HousePlayers.Answer(guest, () => _Bring(guest, to)) && to.TryInvite(guest, host)) tell();
        return Reply.Ok();
    }

    /// <summary>A house player follows an invitation if he is about. Only people could keep him at another table.</summary>
    void _Bring(string guest, Room to)
    {
        var other = OfPlayer(guest);
        if (Find(to.Id) == to && other != to && other?.IsAwake != true && _server.HousePlayers.IsAbout(guest))
        {
            other?.Leave(guest);
            to.Welcome(guest);
        }
    }

    bool _MayHear(string user, string room) => user != "" && Find(room)?.MayEnter(user) == true;

    /// <summary>After a restart nobody sits anywhere, and all have their chips back. Only events go on.</summary>
    void _ClearTables()
    {
        TableChips.GiveAllBack(_server, room => !room.StartsWith(Showdowns.Prefix, StringComparison.Ordinal));

        // The private tables are closed; who knew one has to hear that.
        _server.Database.Execute("UPDATE records SET value = '\"\"' WHERE key IN ('lptinvccr', 'lptinvcjn')");
        foreach (var player in _server.Database.List(
            """SELECT player FROM records WHERE key = 'rmid' AND value <> '""' """, row => row.GetString(0)))
        {
            _server.Players.Set(player, Part.Info, "rmid", "");
        }
    }
}
