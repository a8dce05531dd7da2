namespace Quillmoor.Server.Poker;

/// <summary>What an event does with the seats of its tables.</summary>
sealed partial class Room
{
    long _blindFactor;

    /// <summary>The event that this table belongs to, or null.</summary>
    public IContest? Contest { get; }

    /// <summary>What a player had before the last hand: of two who are out at once, the richer one is placed higher.</summary>
    public long ChipsBefore(Seat seat) => _lastHand?.Player(seat.Id)?.StartChips ?? 0;

    /// <summary>All chips on the table, those in the pots included.</summary>
    public long ChipsInPlay => _seats.Values.Where(s => s.InHand == null).Sum(s => s.Chips)
        + (_hand?.Players.Sum(p => p.Chips + (_hand.Result == null ? p.Total : 0)) ?? 0);

    /// <summary>In an event the blinds rise with time, but never in the middle of a hand.</summary>
    void TellBlinds()
    {
        if (Contest != null && _blindFactor != Contest.BlindFactor)
        {
            _blindFactor = Contest.BlindFactor;
            TellChange("_lrs", StatsJson(isInEvent: true));
        }
    }

    /// <summary>Frees a seat between two hands, or when its player gives up.</summary>
    /// <returns>The chips that he had there and not in a pot.</returns>
    public long Release(Seat seat)
    {
        long chips = seat.Worth;
        TakeAway(seat);
        return chips;
    }

    /// <summary>Takes the table away when the event needs it no more.</summary>
    public void Dissolve()
    {
        foreach (Seat seat in _seats.Values.ToArray())
        {
            TakeAway(seat);
        }

        StopWaiting();
        _server.Rooms.Close(this);
    }
}
