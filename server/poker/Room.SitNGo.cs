namespace Quillmoor.Server.Poker;

/// <summary>
/// A sit-n-go: all pay the same, nobody buys more, the blinds rise with each hand, and the last ones win prizes.
/// The chips on the table are only points then.
/// </summary>
sealed partial class Room
{
    double _contestStart;

    bool IsSitNGo => Table.Mode == GameMode.SitNGo;

    /// <summary>True from the first hand of a sit-n-go to its last, and always at the tables of an event.</summary>
    public bool IsContestOn { get => field || Contest != null; private set; }

    /// <summary>The hands that this sit-n-go has had, the running one included.</summary>
    public long ContestHands { get; private set; }

    /// <summary>How many times the table's blinds are paid now.</summary>
    long BlindFactor => Contest == null && IsSitNGo
        ? Math.Max(1, Table.Item.Number("C", "mblm")) * Math.Max(1, ContestHands)
        : _blindFactor;

    /// <summary>The small blind as it is paid now.</summary>
    long SmallBlind => Table.SmallBlind * BlindFactor;

    /// <summary>The big blind as it is paid now.</summary>
    public long BigBlind => Table.BigBlind * BlindFactor;

    /// <summary>Sees who is out, who has won, and whether the next hand can start.</summary>
    bool PrepareContest()
    {
        if (IsContestOn)
        {
            if (IsContestWon())
            {
                IsContestOn = false;
                TellChange("_lri", InfoJson());
                After(5, StartHand);
                return false;
            }
        }
        else if (_seats.Count < Table.Seats)
        {
            // The house's players take the seats one by one, and leave the last to a guest.
            if (IsAwake && !Table.IsPrivate && (Humans.Any() || _seats.Count < Table.Seats - 1))
            {
                _guests.Come();
                After(1 + (2 * Random.Shared.NextDouble()), StartHand);
            }

            return false;
        }
        else
        {
            IsContestOn = true;
            _contestStart = _server.Now;
            ContestHands = 0;
            _blinds.Reset(); // all begin together
            TellChange("_lri", InfoJson());
        }

        ContestHands++;
        Tell(new JsonObject
        {
            ["a"] = "stats",
            ["next_blinds"] = new JsonArray(SmallBlind, BigBlind),
            ["_lrupdates"] = ChangeJson("_lrs", StatsJson(isInEvent: true)),
        });
        return true;
    }

    /// <summary>Takes out who has lost all his chips, and with them the winner when he is the last one.</summary>
    bool IsContestWon()
    {
        Exit([.. _seats.Values.Where(s => s.Chips == 0).OrderBy(ChipsBefore)]);
        if (_seats.Count < 2)
        {
            Exit([.. _seats.Values]);
        }

        return _seats.Count == 0;
    }

    /// <summary>Ends a sit-n-go in which nobody has won yet: whoever is still in it has his share of the prizes before him.</summary>
    void BreakOff()
    {
        if (!IsSitNGo || !IsContestOn)
        {
            return;
        }

        (Seat Seat, long Share)[] shares = IsContestWon() ? [] : [.. Shares()];
        IsContestOn = false;
        foreach (var (seat, share) in shares)
        {
            seat.Chips = share;
        }
    }

    /// <summary>Takes players out of the contest, the worst first, and pays their prizes.</summary>
    void Exit(Seat[] seats)
    {
        if (seats.Length == 0)
        {
            return;
        }

        var exits = new JsonObject();
        foreach (var (i, seat) in seats.Index())
        {
            int place = _seats.Count - i;
            long prize = PrizeOf(place);
            exits[Key(i)] = new JsonObject
            {
                ["uid"] = seat.User, ["r"] = place, ["dbup"] = new JsonObject { [_chips.Purse] = prize },
            };
            if (seat.House == null)
            {
                Reward(seat.User, place, prize);
            }

            _server.Tell(new SitNGoOver(seat.User, Table, place, prize));
        }

        Tell(new JsonObject { ["a"] = "sitngorw", ["exits"] = exits });
        foreach (Seat seat in seats)
        {
            TakeAway(seat);
        }

        NoteShares();
    }

    long PrizeOf(int place) => place <= Table.Prizes.Count ? (long)(Table.Prizes[place - 1] * Table.MostBuyIn) : 0;

    /// <summary>Writes down what each guest gets if the server ends now: his share of the prizes that are still to be won.</summary>
    /// <param name="end">How the running hand would end then.</param>
    void NoteShares(Hand? end = null)
    {
        if (!IsContestOn || Contest != null)
        {
            return;
        }

        foreach (var (seat, share) in Shares(end).Where(entry => entry.Seat.House == null))
        {
            _chips.Note(seat.User, share);
        }
    }

    /// <summary>What each player could expect of the prizes that are still to be won.</summary>
    IEnumerable<(Seat Seat, long Share)> Shares(Hand? end = null)
    {
        Seat[] left = [.. _seats.Values];
        long[] chips = [.. left.Select(seat => end?.Player(seat.Id)?.Chips ?? seat.Chips)];
        long[] prizes = [.. Enumerable.Range(1, Table.Prizes.Count).Select(PrizeOf)];

        // The house keeps its part of the fees only once somebody is out.
        long back = chips.Count(has => has > 0) == Table.Seats ? Table.MostBuyIn - (prizes.Sum() / Table.Seats) : 0;
        return left.Zip(PrizeShares.Of(chips, prizes), (seat, share) => (seat, share + back));
    }

    void Reward(string user, int place, long prize)
    {
        Players players = _server.Players;
        players.Add(user, "sng_c", 1);
        _server.DailyTasks.Count(user, "sitngo");
        if (prize > 0)
        {
            players.Add(user, _chips.Purse, prize);
            if (place == 1)
            {
                players.Add(user, "sng_wc", 1);
                _server.DailyTasks.Count(user, "sitngo:win");
            }

            if (place < 3)
            {
                players.Add(user, "sng_wc_r" + Key(place), 1);
            }
        }

        players.Set(user, Part.Info, "_lsngrw", new JsonObject
        {
            ["dbup"] = new JsonObject { ["c"] = 0, ["ptc"] = 0, [_chips.Purse] = prize }, ["r"] = place,
        });
    }
}
