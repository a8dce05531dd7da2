namespace Quillmoor.Server.Poker;

/// <summary>
/// What is played over many hands until somebody has won it: a sit-n-go at its table, or a showdown at several ones. It says who
/// sits where.
/// </summary>
interface IContest
{
    /// <summary>The name of a showdown; "" for a sit-n-go.</summary>
    string Id => "";

    /// <summary>True while its chips are only points: they buy nothing, and nobody takes them along.</summary>
    bool IsOn { get; }

    /// <summary>How many times the table's blinds are paid now.</summary>
    long BlindFactor { get; }

    /// <summary>What everybody puts in before a hand now.</summary>
    long Ante => 0;

    /// <summary>Called between two hands: players may be out by then, or be moved. True when the next hand can start.</summary>
    bool Prepare(Room room);

    /// <summary>A hand has ended; the seats hold their new chips. The table has named all who win after so many seconds.</summary>
    void EndHand(Room room, double called)
    {
    }

    /// <summary>Writes down what each player would have if the server ended now.</summary>
    /// <param name="room">The table.</param>
    /// <param name="end">How the running hand would end then; null between two hands.</param>
    void Foresee(Room room, Hand? end);

    /// <summary>A player leaves it by his own will.</summary>
    void GiveUp(Room room, Seat seat);

    /// <summary>Chips that nobody plays with any more.</summary>
    void Forfeit(long chips)
    {
    }
}
