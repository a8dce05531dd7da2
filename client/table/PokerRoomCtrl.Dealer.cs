using Avalonia;
using Quillmoor.Dealer;

namespace Quillmoor.Table;

// Whom the dealer looks at.
partial class PokerRoomCtrl
{
    /// <summary>From where he looks over the table.</summary>
    static readonly Point _dealerEyes = new(550, -60);

    internal DealerCtrl dealer { get; private set; } = null!;

    /// <summary>The dealer turns to a player.</summary>
    internal void TurnDealerTo(int seatId)
    {
        if (seats.PositionOf(seatId) < 0) return;
        var way = seats.FaceOf(seatId) - _dealerEyes;
        dealer.Turn(Math.Atan2(way.X, way.Y));
    }
}
