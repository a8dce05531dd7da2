namespace Quillmoor.Server.Poker;

/// <summary>All pay the same, nobody buys more, the blinds rise with each hand, and the last ones win prizes.</summary>
sealed class SitNGo(GameServer server, TableItem table, TableChips chips) : IContest
{
    /// <summary>From its first hand to the last. Before and after, people come and go with their chips.</summary>
    public bool IsOn { get; private set; }

    public double Start { get; private set; }

    /// <summary>The hands that it has had, the running one included.</summary>
    public long Hands { get; private set; }

    public long BlindFactor => Math.Max(1, table.Item.Number("C", "mblm")) * Math.Max(1, Hands);

    public bool Prepare(Room room)
    {
        if (IsOn)
        {
            if (_IsWon(room))
            {
                IsOn = false;
                room.TellInfo();
                room.PlaySoon(5);
                return false;
            }
        }
        else if (room.Seats.Count < table.Seats)
        {
            // The house's players take the seats one by one, and leave the last to a guest.
            if (room.IsAwake && !table.IsPrivate && (room.Humans.Any() || room.Seats.Count < table.Seats - 1))
            {
                room.PlaySoon(1 + 2 * Random.Shared.NextDouble());
                room.InviteHouse();
            }
            return false;
        }
        else
        {
            (IsOn, Start, Hands) = (true, server.Now, 0);
            room.BeginAnew();
            room.TellInfo();
        }
        Hands++;
        room.TellNextBlinds();
        return true;
    }

    /// <summary>Who has lost everything in the last hand was out before him, though the table hasn't shown it yet.</summary>
    public void GiveUp(Room room, Seat seat) => _TakeOut(room, [.. _Broke(room).Union([seat])]);

    /// <summary>Gives those their places whose last hand is over, though the table hasn't shown it yet.</summary>
    public void TakePlaces(Room room)
    {
        if (IsOn) _IsWon(room);
    }

    /// <summary>Ends one in which nobody has won yet: whoever is still in it has his share of the prizes before him.</summary>
    public void BreakOff(Room room)
    {
        if (!IsOn) return;
        (Seat Seat, long Share)[] shares = _IsWon(room) ? [] : [.. _Shares(room)];
        IsOn = false;
        foreach (var (seat, share) in shares) seat.Chips = share;
    }

    /// <summary>Each guest gets his share of the prizes that are still to be won.</summary>
    public void Foresee(Room room, Hand? end)
    {
        foreach (var (seat, share) in _Shares(room, end).Where(entry => entry.Seat.House is null)) chips.Note(seat.User, share);
    }

    /// <summary>Takes out who has lost all his chips, and with them the winner when he is the last one.</summary>
    bool _IsWon(Room room)
    {
        _TakeOut(room, [.. _Broke(room)]);
        if (room.Seats.Count < 2) _TakeOut(room, [.. room.Seats]);
        return room.Seats.Count == 0;
    }

    /// <summary>Who has lost all his chips by the end of a hand, the worst first. Who is all-in has lost nothing yet.</summary>
    static IEnumerable<Seat> _Broke(Room room) => room.Seats.Where(s => s is { Chips: 0, InHand: null }).OrderBy(room.ChipsBefore);

    /// <summary>Takes players out, the worst first, and pays their prizes.</summary>
    void _TakeOut(Room room, Seat[] seats)
    {
        if (seats.Length == 0) return;
        var exits = new JsonObject();
        foreach (var (i, seat) in seats.Index())
        {
            var place = room.Seats.Count - i;
            var prize = _PrizeOf(place);
            exits[Json.Key(i)] = new JsonObject
            {
                ["uid"] = seat.User, ["r"] = place, ["dbup"] = new JsonObject { [chips.Purse] = prize },
            };
            if (seat.House is null) _Reward(seat.User, place, prize);
            server.Tell(new SitNGoOver(seat.User, table, place, prize));
        }
        room.Tell(new JsonObject { ["a"] = "sitngorw", ["exits"] = exits });
        foreach (var seat in seats) room.Release(seat);
        Foresee(room, null);
    }

    long _PrizeOf(int place) => place <= table.Prizes.Count ? (long)(table.Prizes[place - 1] * table.MostBuyIn) : 0;

    /// <summary>What each player could expect of the prizes that are still to be won.</summary>
    /// <param name="room">Its table.</param>
    /// <param name="end">How the running hand would end.</param>
    IEnumerable<(Seat Seat, long Share)> _Shares(Room room, Hand? end = null)
    {
        long[] stacks = [.. room.Seats.Select(seat => end?.Player(seat.Id)?.Chips ?? seat.Chips)];
        long[] prizes = [.. Enumerable.Range(1, table.Prizes.Count).Select(_PrizeOf)];

        // The house keeps its part of the fees only once somebody is out.
        var back = stacks.Count(has => has > 0) == table.Seats ? table.MostBuyIn - prizes.Sum() / table.Seats : 0;
        return room.Seats.Zip(PrizeShares.Of(stacks, prizes), (seat, share) => (seat, share + back));
    }

    void _Reward(string user, int place, long prize)
    {
        var players = server.Players;
        players.Add(user, "sng_c", 1);
        server.DailyTasks.Count(user, "sitngo");
        if (prize > 0)
        {
            players.Add(user, chips.Purse, prize);
            if (place == 1)
            {
                players.Add(user, "sng_wc", 1);
                server.DailyTasks.Count(user, "sitngo:win");
            }
            if (place < 3) players.Add(user, "sng_wc_r" + Json.Key(place), 1);
        }
        players.Set(user, Part.Info, "_lsngrw", new JsonObject
        {
            ["dbup"] = new JsonObject { ["c"] = 0, ["ptc"] = 0, [chips.Purse] = prize }, ["r"] = place,
        });
    }
}
