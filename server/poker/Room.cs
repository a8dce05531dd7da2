namespace Quillmoor.Server.Poker;

/// <summary>
/// One table and the people at it. Everything happens in steps of the server, one at a time, so a room needs no
/// locks. This part has the seats; the hands are played in Room.Play.cs and told in Room.Events.cs.
/// </summary>
sealed partial class Room
{
    /// <summary>Who watches listens to the room's events, or asks for the number of people now and then.</summary>
    const double WatcherIsGoneAfter = 75;

    /// <summary>Who has missed an invitation can be asked again after this time.</summary>
    const double SecondsBetweenInvitations = 120;

    readonly GameServer _server;
    readonly TableChips _chips;
    readonly HouseGuests _guests;
    readonly double _opened;
    readonly SortedDictionary<int, Seat> _seats = [];
    readonly Dictionary<string, double> _watchers = [];
    readonly Dictionary<(string Guest, string Host), double> _invited = [];

    public Room(GameServer server, TableItem table, string id, string host, IContest? contest = null)
    {
        _server = server;
        _chips = new TableChips(server, id);
        _guests = new HouseGuests(server, this);
        Manners = new HouseManners(server, this);
        Table = table;
        Id = id;
        Host = host;
        Contest = contest ?? (table.Mode == GameMode.SitNGo ? new SitNGo(server, table, _chips) : null);
        _blindFactor = contest?.BlindFactor ?? 1;
        InviteCode = table.IsPrivate ? PrivateTablesApi.MakeCode() : "";
        _opened = server.Now;
    }

    public string Id { get; }

    public TableItem Table { get; }

    public HouseManners Manners { get; }

    public IReadOnlyCollection<Seat> Seats => _seats.Values;

    public IEnumerable<Seat> Humans => _seats.Values.Where(s => s.House is null);

    /// <summary>True while people sit here, or have a part in the last hand.</summary>
    public bool HasGuests => Humans.Any() || _dealt.Values.Any(s => s.House is null);

    /// <summary>The people in the room, on seats or watching. The house's players aren't among them.</summary>
    public int People => Humans.Count() + Watchers;

    /// <summary>A table without people sleeps until somebody comes.</summary>
    public bool IsAwake => IsShowdown || Humans.Any() || Watchers > 0;

    int Watchers => _watchers.Count(watcher => _server.Now - watcher.Value < WatcherIsGoneAfter || _server.Events.Hears(watcher.Key, Id));

    /// <summary>Brings the house's players to a new table.</summary>
    public void Open() => _guests.Open();

    /// <summary>Settles what the house's players would have done while the table slept: nobody finds them as he left them.</summary>
    public void CatchUp()
    {
        if (!IsAwake && Contest is null && _hand is null && _told.End > 0)
        {
            _guests.PlayOn(_server.Now - _told.End);
            _guests.Fill();
        }
    }

    /// <summary>Somebody of the house takes a seat, if one is free.</summary>
    public void InviteHouse() => _guests.Come();

    /// <summary>Gives a house player a seat, if one is free.</summary>
    public void Welcome(string guest) => _guests.Sit(guest);

    /// <inheritdoc cref="HouseGuests.HasJustLeft"/>
    public bool HasJustLeft(string guest) => _guests.HasJustLeft(guest);

    /// <summary>Notes that one player asks another one to this table.</summary>
    /// <returns>False when he has done so a moment ago: once is enough.</returns>
    public bool TryInvite(string guest, string host)
    {
        if (_server.Now - _invited.GetValueOrDefault((guest, host), double.NegativeInfinity) < SecondsBetweenInvitations) return false;
        _invited[(guest, host)] = _server.Now;
        return true;
    }

    /// <summary>Asks one of them to free his seat.</summary>
    public bool MakeRoom() => _guests.MakeRoom();

    public Seat? SeatOf(string user) => _seats.Values.FirstOrDefault(s => s.User == user);

    /// <summary>True for an empty seat, unless the cards of somebody who has left it still play.</summary>
    public bool IsFree(int seat) => seat >= 0 && seat < Table.Seats && !_seats.ContainsKey(seat)
        && SitNGo is not { IsOn: true }
        && _hand?.Player(seat) is null or { IsFolded: true };

    /// <summary>The free seats, best first: people take the dealer's button from nobody, and sit down far from each other.</summary>
    public IEnumerable<int> FreeSeats() => Enumerable.Range(0, Table.Seats).Where(IsFree)
        .OrderBy(_blinds.WouldTakeButton)
        .ThenByDescending(seat => _seats.Keys.Select(taken => _Distance(seat, taken)).DefaultIfEmpty().Min());

    /// <summary>
    /// A free seat for a newcomer. Before he takes the button from whose turn it is, somebody of the house who isn't playing
    /// goes.
    /// </summary>
    public int SeatForGuest()
    {
        if (!Table.IsPrivate && _blinds.WouldTakeButton(FreeSeats().First())) _guests.MakeRoom(isHandLeft: false);
        return FreeSeats().First();
    }

    /// <summary>Notes that somebody looks on, and wakes the table for him.</summary>
    public void Watch(string user)
    {
        if (SeatOf(user) is null)
        {
            _watchers[user] = _server.Now;
            PlaySoon();
        }
    }

    /// <summary>Buys chips for a player and puts him on a free seat.</summary>
    public bool TrySit(int seat, string user, long chips)
    {
        if (!_chips.TryBuy(user, chips)) return false;
        Sit(new Seat(seat, user, chips, _server.Now));
        Manners.Greet(user);
        return true;
    }

    public void Sit(Seat seat)
    {
        _watchers.Remove(seat.User);
        _seats.Add(seat.Id, seat);
        _server.Players.Set(seat.User, Part.Info, "rmid", Id);
        if (!IsShowdown) _TellRelations(_FellowsOf(seat.User));
        var told = _Event("j", seat);
        told["sd"] = _SeatJson(seat);
        told["_lsui"] = new JsonArray(_server.Players.Public(seat.User));
        _TellWithCounts(told);
        PlaySoon();
    }

    /// <summary>Buys chips for a player who has lost his.</summary>
    public bool TryBuyAgain(Seat seat, long chips)
    {
        if (seat.InHand is not null || !_chips.TryBuy(seat.User, chips)) return false;
        seat.Chips += chips;
        Stay(seat);
        return true;
    }

    /// <summary>A player who was to lose his seat after the hand keeps it, if he has chips.</summary>
    public void Stay(Seat seat)
    {
        seat.IsToGo = seat.Chips == 0;
        seat.Greet();
        PlaySoon();
    }

    /// <summary>Takes somebody from the room, on a seat or not.</summary>
    public void Leave(string user)
    {
        if (SeatOf(user) is { } seat) StandUp(seat);
        if (_watchers.Remove(user)) _CloseWhenEmpty();
    }

    /// <summary>
    /// Takes a player from his seat, and lets him watch. He folds and gets his chips back; when he has nothing to decide any more,
    /// his cards stay in the hand, and what they win goes to his account.
    /// </summary>
    public void StandUp(Seat seat)
    {
        if (IsForPoints && _hand?.Result is not null) _EndHand(); // who has lost everything in it was out before him
        _Fold(seat);
        if (Contest is { IsOn: true }) Contest.GiveUp(this, seat);
        else _TakeAway(seat);
        _Continue();
        _CloseWhenEmpty();
    }

    /// <summary>Clears a seat. The chips go back to the player, except in a contest.</summary>
    void _TakeAway(Seat seat)
    {
        var player = seat.InHand;
        var chips = IsForPoints ? 0 : seat.Worth;
        player?.Spend(player.Chips);
        seat.LeftAt = _server.Now;
        _seats.Remove(seat.Id);
        _told.Forget(seat.Id);
        if (seat.House is null)
        {
            _watchers[seat.User] = _server.Now;
            seat.LeftInPot = IsForPoints || _hand?.Result is not null ? 0 : player?.Total ?? 0;
            _chips.GiveBack(seat.User, chips);
        }
        else
        {
            _server.Players.Set(seat.User, Part.Info, "rmid", "");
        }
        _TellWithCounts(_Event("l", seat));
    }

    /// <summary>
    /// What a player would get back if he left now, and could play with at another table: buddy chips count at private ones
    /// only.
    /// </summary>
    public long WorthOf(string user, TableItem? next = null) => IsForPoints || SeatOf(user) is not { } seat ? 0
        : Table.IsPrivate && next is { IsPrivate: false } ? _chips.Unplayed(user)
        : seat.Worth;

    /// <summary>Moves a player who isn't in the hand to another seat.</summary>
    public bool TryMove(Seat seat, int to)
    {
        if (!IsFree(to) || seat.InHand is not null) return false;
        _seats.Remove(seat.Id);
        _told.Forget(seat.Id);
        Tell(_Event("l", seat));
        Sit(new Seat(to, seat.User, seat.Chips, seat.Joined)
        {
            Hands = seat.Hands, SatOutAt = seat.SatOutAt, IsToGo = seat.IsToGo, OwesBlind = true,
        });
        return true;
    }

    public void SitOut(Seat seat)
    {
        seat.Greet();
        _Fold(seat);
        seat.SatOutAt = Math.Floor(_server.Now);
        _TellSitting("sitout", seat);
        _Continue();
    }

    public void SitIn(Seat seat)
    {
        seat.SatOutAt = 0;
        seat.Greet();
        _TellSitting("sitin", seat);
        PlaySoon();
    }

    /// <summary>Gives the dealer a tip of one small blind.</summary>
    /// <returns>The tip, or null if the player hasn't that much behind.</returns>
    public long? Tip(Seat seat)
    {
        var tip = Table.SmallBlind;
        if (!Spend(seat, tip)) return null;
        var told = _Event("tip", seat);
        told.Remove("uid"); // the game adds this event to its record of the seat
        told["c"] = seat.Chips;
        told["tipc"] = tip;
        Tell(told);
        AskAgain(seat);
        return tip;
    }

    /// <summary>Takes chips from a seat for something that isn't a bet. The last one stays.</summary>
    public bool Spend(Seat seat, long chips)
    {
        if (chips < 0 || seat.Chips <= chips) return false;
        if (seat.InHand is not null) seat.InHand.Give(chips);
        else seat.Chips -= chips;
        _chips.Spend(seat.User, chips);
        return true;
    }

    int _Distance(int a, int b) => Math.Min(Math.Abs(a - b), Table.Seats - Math.Abs(a - b));
}
