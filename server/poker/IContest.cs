namespace Quillmoor.Server.Poker;

/// <summary>An event that is played at several tables. It says who sits where; the chips on its tables are only points.</summary>
interface IContest
{
    string Id { get; }

    /// <summary>How many times the table's blinds are paid now.</summary>
    long BlindFactor { get; }

    /// <summary>What everybody puts in before a hand now.</summary>
    long Ante { get; }

    /// <summary>Called between two hands: players may be out by then, or be moved. True when the next hand can start.</summary>
    bool Prepare(Room room);

    /// <summary>A hand has ended; the seats hold their new chips. The table has named all who win after so many seconds.</summary>
    void EndHand(Room room, double called);

    /// <summary>Tells what each player would have if the server ended now, null for who isn't in the hand.</summary>
    void Foresee(IEnumerable<(string User, long? Chips)> players);

    /// <summary>A player leaves by his own will.</summary>
    void GiveUp(Room room, Seat seat);

    /// <summary>Chips that nobody plays with any more.</summary>
    void Forfeit(long chips);
}
