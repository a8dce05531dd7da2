namespace Quillmoor.Server.Poker;

/// <summary>What a contest asks of its table.</summary>
sealed partial class Room
{
    /// <summary>How many times the blinds are paid at a showdown, as the games know it.</summary>
    long _blindFactor;

    /// <summary>The sit-n-go or the showdown that is played here; null where people always come and go with their chips.</summary>
    public IContest? Contest { get; }

    public SitNGo? SitNGo => Contest as SitNGo;

    public bool IsShowdown => Table.Mode == GameMode.Showdown;

    /// <inheritdoc cref="IContest.IsOn"/>
    public bool IsForPoints => Contest is { IsOn: true };

    /// <summary>The small blind as it is paid now.</summary>
    long SmallBlind => Table.SmallBlind * BlindFactor;

    /// <summary>The big blind as it is paid now.</summary>
    public long BigBlind => Table.BigBlind * BlindFactor;

    long BlindFactor => SitNGo?.BlindFactor ?? _blindFactor;

    /// <summary>What a player had before the last hand: of two who are out at once, the richer one is placed higher.</summary>
    public long ChipsBefore(Seat seat) => _lastHand?.Player(seat.Id)?.StartChips ?? 0;

    /// <summary>True for who has taken a part of a pot in the last hand.</summary>
    public bool HasWon(Seat seat) => _WasDealt(seat) && _lastHand?.Result?.WonBy(seat.Id) > 0;

    /// <summary>All chips on the table, those in the pots included.</summary>
    public long ChipsInPlay => _seats.Values.Where(s => s.InHand is null).Sum(s => s.Chips)
        + (_hand?.Players.Sum(p => p.Chips + (_hand.Result is null ? p.Total : 0)) ?? 0);

    /// <summary>In a showdown the blinds rise with time, but never in the middle of a hand.</summary>
    void _TellBlinds()
    {
        if (IsShowdown && _blindFactor != Contest!.BlindFactor)
        {
            _blindFactor = Contest.BlindFactor;
            _TellChange("_lrs", _StatsJson(isInEvent: true));
        }
    }

    /// <summary>In a sit-n-go they rise with each hand.</summary>
    public void TellNextBlinds() => Tell(new JsonObject
    {
        ["a"] = "stats",
        ["next_blinds"] = new JsonArray(SmallBlind, BigBlind),
        ["_lrupdates"] = _ChangeJson("_lrs", _StatsJson(isInEvent: true)),
    });

    public void TellInfo() => _TellChange("_lri", _InfoJson());

    /// <summary>All begin together, and nobody owes a blind.</summary>
    public void BeginAnew() => _blinds.Reset();

    /// <summary>Frees a seat between two hands, or when its player gives up.</summary>
    /// <returns>The chips that he had there and not in a pot.</returns>
    public long Release(Seat seat)
    {
        var chips = seat.Worth;
        _TakeAway(seat);
        return chips;
    }

    /// <summary>Takes the table away when the showdown needs it no more.</summary>
    public void Dissolve()
    {
        foreach (var seat in _seats.Values.ToArray()) _TakeAway(seat);
        _StopWaiting();
        _server.Rooms.Close(this);
    }
}
