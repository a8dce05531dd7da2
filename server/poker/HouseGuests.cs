namespace Quillmoor.Server.Poker;

/// <summary>
/// Lets the house's players come and go at a public table, so that a newcomer finds company and a full table has
/// a seat for him.
/// </summary>
sealed class HouseGuests(GameServer server, Room room)
{
    const int SecondsForHand = 40, MostHandsSettled = 20, SecondsAway = 900;

    static readonly Random _random = Random.Shared;
    readonly Dictionary<string, double> _left = [];
    int _wanted;

    TableItem Table => room.Table;

    /// <summary>Fills a new table, but for the newcomer who opens it.</summary>
    public void Open()
    {
        _ChangeMind();
        Fill();
    }

    /// <summary>Fills the seats of those who have gone to other tables meanwhile, but for the newcomer.</summary>
    public void Fill()
    {
        for (var missing = _wanted - 1 - room.Seats.Count; missing > 0 && !Table.IsPrivate; missing--) Come();
    }

    /// <summary>Between two hands at most one of them comes or goes, but nobody has to wait alone.</summary>
    public void ComeAndGo()
    {
        _BuyMore();
        if (Table.IsPrivate) return; // they come when they are invited
        if (_random.Next(12) == 0) _ChangeMind();
        var seated = room.Seats.Count;
        Seat[] guests = [.. room.Seats.Where(s => s.House is not null)];
        if (seated == Table.Seats || seated > _wanted && _random.Next(3) == 0 || guests.Length > 1 && _random.Next(25) == 0)
        {
            if (guests.Length > 0)
            {
                _random.Shuffle(guests);
                _Go(guests.Take(2).MinBy(s => s.Chips)!); // who has won the others' chips stays and plays on for them
            }
        }
        else if (room.Seats.Count(s => s.IsReady) < 2 || seated < _wanted)
        {
            Come();
        }
    }

    /// <summary>They come and go and win each other's chips, without a card being dealt.</summary>
    public void PlayOn(double seconds)
    {
        for (var hand = Math.Min(seconds / SecondsForHand, MostHandsSettled); hand >= 1; hand--)
        {
            ComeAndGo();
            Seat[] players = [.. room.Seats.Where(s => s.House is not null)];
            if (players.Length > 1)
            {
                _random.Shuffle(players);
                var lost = Math.Min(_random.Next(1, 30) * Table.BigBlind, players[0].Chips / 2 / Table.SmallBlind * Table.SmallBlind);
                players[0].Chips -= lost;
                players[1].Chips += lost;
            }
        }
    }

    /// <summary>Frees a seat for a player who wants to sit down at a full table.</summary>
    /// <param name="isHandLeft">Whether a hand may be given up for him.</param>
    public bool MakeRoom(bool isHandLeft = true)
    {
        var guest = room.Seats.Where(s => s.House is not null && (isHandLeft || !room.IsPlaying(s)))
            .MinBy(s => (room.IsPlaying(s), s.Chips));
        if (guest is null || room.IsForPoints) return false;
        _Go(guest);
        return room.IsFree(guest.Id);
    }

    /// <summary>Whether he was here a moment ago: he would be seen to have come back with other chips.</summary>
    public bool HasJustLeft(string user) => _left.TryGetValue(user, out var when) && server.Now - when < SecondsAway;

    void _Go(Seat guest)
    {
        _left[guest.User] = server.Now;
        room.Leave(guest.User);
    }

    /// <summary>Most seats are taken, and one or two are free.</summary>
    void _ChangeMind() => _wanted = Math.Max(2, Table.Seats - 1 - (Table.Seats > 5 ? _random.Next(2) : 0));

    /// <summary>Who has little left may buy more, as others do.</summary>
    void _BuyMore()
    {
        foreach (var guest in room.Seats.Where(s =>
            s.House is not null && s.Chips > 0 && s.Chips < Table.LeastBuyIn / 2 && _random.Next(3) == 0))
        {
            guest.Chips = Table.LeastBuyIn;
        }
    }

    /// <summary>One of them takes a seat, if somebody has time.</summary>
    public void Come()
    {
        if (room.FreeSeats().Any() && server.Rooms.Invite(room) is { } user) Sit(user);
    }

    /// <summary>A certain one takes a seat, if one is free.</summary>
    public void Sit(string user)
    {
        int[] seats = [.. room.FreeSeats()];
        if (seats.Length == 0) return;
        var steps = (Table.MostBuyIn - Table.LeastBuyIn) / Table.BigBlind;
        var chips = Table.LeastBuyIn + _random.NextInt64(steps / 2 + 1) * Table.BigBlind;
        server.Players.Set(user, Part.Stats, "wstr", 0); // two with a streak at one table: nobody would believe it
        room.Sit(new Seat(seats[0], user, chips, server.Now) { House = new HouseMind(user, _random) });
    }
}
