using Avalonia;
using Quillmoor.Dealer;

namespace Quillmoor.Table;

// Whom the dealer looks at.
partial class PokerRoomCtrl
{
    /// <summary>From where he looks over the table.</summary>
    static readonly Point _dealerEyes = new(550, -60);

    internal DealerCtrl dealer { get; private set; } = null!;

    /// <summary>Whether the player wants to see the dealer from nearer; before he has said so, the game's settings decide.</summary>
    public static bool IsDealerNear
    {
        get
        {
            var chosen = User.instance.settings.gameCameraViewMode;
            return (chosen >= 0 ? chosen : Items.instance.GetGameConfig("dcgv", 0)) == 1;
        }
    }

    internal void UpdateDealerView() => dealer.View = IsDealerNear ? DealerView.Near : DealerView.FromSeat;

    /// <summary>The dealer turns to a player.</summary>
    internal void TurnDealerTo(int seatId)
    {
        if (seats.PositionOf(seatId) < 0) return;
        var way = seats.FaceOf(seatId) - _dealerEyes;
        dealer.Turn(Math.Atan2(way.X, way.Y));
    }
}
