namespace Quillmoor.Server.Poker;

/// <summary>Counts a finished hand in the records of those who played it, and tells of it.</summary>
sealed class HandStats(GameServer server, Room room, Hand hand, IReadOnlyDictionary<int, Seat> dealt)
{
    const long PlayedXp = 5, WonXp = 10;
    readonly Players _players = server.Players;

    /// <summary>
    /// The players hear of it when the table has called out who wins: a new record would tell it before, and would disturb the
    /// next hand after.
    /// </summary>
    /// <param name="called">When that is, in seconds.</param>
    /// <returns>What the end of the hand says about each of them.</returns>
    public JsonObject Count(double called)
    {
        var show = TimeSpan.FromSeconds(called);
        var told = new JsonObject();
        var result = hand.Result!;
        var best = dealt.Keys.MaxBy(result.WonBy);
        foreach (var (id, seat) in dealt)
        {
            if (!_players.IsThere(seat.User)) continue; // he has left the hand and deleted his account
            var earned = _Count(seat, show);
            long? kind = result.Shown.GetValueOrDefault(id)?.Value.ItemId;
            server.Tell(new HandPlayed(seat.User, room.Table, room.Id, room.LastReplay, result.WonBy(id), id == best, kind, show)
            {
                BigBlind = room.BigBlind,
                Mode = room.Table.Mode,
                IsForPoints = room.IsForPoints,
                Experience = earned,
                Paid = hand.Player(id)!.Total,
                Others = dealt.Values
                    .Where(other => other != seat)
                    .ToDictionary(other => other.User, other => hand.Player(other.Id)!.Total),
            });
            if (seat.House is not null)
            {
                _players.NoteSeen(seat.User);
                _players.TakeChanges(seat.User); // nobody waits for them
                continue;
            }
            told[seat.User] = new JsonObject { ["_ls_delta"] = new JsonObject { ["xp"] = earned } };
            var changes = _players.TakeChanges(seat.User);
            changes["_ls_delta"] = new JsonObject { ["xp"] = earned };
            server.After(show, () =>
            {
                _players.Refresh(seat.User, changes); // he may have collected something meanwhile
                server.Events.ToPlayer(seat.User, "user_update", _players.Changes(seat.User, changes));
            });
        }
        return told;
    }

    /// <summary>Counts a hand that somebody has won with unseen, and shown of his own will.</summary>
    public void CountShown(Seat seat)
    {
        int[] cards = [.. hand.Player(seat.Id)!.Cards, .. hand.Board];
        var value = HandValue.Of(cards);
        server.DailyTasks.Count(seat.User, $"win:{value.Kind}");
        if (hand.Board.Count > 0)
            _KeepIfBest(seat.User, hand.Result!.WonBy(seat.Id), new ShownHand(value, HandValue.BestFive(cards)), TimeSpan.Zero);
    }

    long _Count(Seat seat, TimeSpan show)
    {
        var user = seat.User;
        var hasRaised = false;
        foreach (var (round, moves) in hand.AllRounds.Index())
        {
            foreach (var move in moves.Where(m => m.Seat == seat.Id && m.Blind == BlindKind.None))
            {
                if (move.Kind == MoveKind.Raise && hasRaised) continue; // his profile tells in how many of his hands he has raised
                hasRaised |= move.Kind == MoveKind.Raise;
                _players.Add(user, "mv_" + HandJson.Code(move.Kind) + (move.Kind == MoveKind.Fold ? "_" + Json.Key(round) : ""), 1);
            }
        }
        var won = hand.Result!.WonBy(seat.Id);
        _players.Add(user, "hpc", 1);
        if (seat.House is null)
        {
            _players.CountDay(user);
            _CountDeeds(seat, won > 0);
        }
        _players.Set(user, Part.Stats, "wstr", won > 0 ? _players.Stat(user, "wstr") + 1 : 0);
        var shown = hand.Result!.Shown.GetValueOrDefault(seat.Id);
        if (won > 0)
        {
            _players.Add(user, "wc", 1);
            if (won > _players.Stat(user, "bw") && !room.IsForPoints) // there the chips are only points
            {
                _players.Set(user, Part.Stats, "bw", won);
                _Keep(user, "bw", won, shown, show);
            }
        }
        if (shown is not null) _KeepIfBest(user, won, shown, show);

        // Who lets the time run out learns nothing, and the house knows the game. Clubs have their points from everybody.
        var earned = seat.HasMissed ? 0 : PlayedXp + (won > 0 ? WonXp : 0);
        _players.Add(user, "xp", seat.House is not null ? 0 : earned);
        return earned;
    }

    /// <summary>What the tasks of the day may ask for.</summary>
    void _CountDeeds(Seat seat, bool hasWon)
    {
        server.DailyTasks.Count(seat.User, "hand");
        if (room.IsShowdown) server.DailyTasks.Count(seat.User, "showdown"); // also for who has joined before midnight
        if (!hasWon) return;
        var kind = hand.Result!.Shown.TryGetValue(seat.Id, out var shown) ? shown.Value.Kind.ToString() : "unseen";
        server.DailyTasks.Count(seat.User, "win");
        server.DailyTasks.Count(seat.User, "win:" + kind);
        if (hand.AllRounds.Any(round => round.Any(move => move.Seat == seat.Id && move.Kind == MoveKind.AllIn)))
            server.DailyTasks.Count(seat.User, "win:all-in");
    }

    void _KeepIfBest(string user, long won, ShownHand shown, TimeSpan show)
    {
        if (shown.Value.Score > _BestScore(user)) _Keep(user, "bh", won, shown, show);
    }

    int _BestScore(string user) => _players.Get(user, Part.Info, "bh")?["crds"] is JsonArray cards
        ? HandValue.Of([.. cards.Select(c => (int)c!)]).Score
        : -1;

    void _Keep(string user, string key, long won, ShownHand? shown, TimeSpan show)
    {
        var record = new JsonObject
        {
            ["h"] = shown is null ? "-1" : Json.Key(shown.Value.ItemId),
            ["c"] = room.IsForPoints ? 0 : won, // his profile tells of chips
            ["crds"] = Json.Numbers(shown?.Cards ?? []),
            ["tbid"] = room.Table.Item.IdText,
        };
        _players.Set(user, Part.Info, key, record);
        server.Tell(new RecordSet(user, key, record, show));
        HandRecord.KeepAs(server, room.LastReplay, $"{user}_{key}");
    }
}
