using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

/// <summary>What a seat says of its player.</summary>
/// <param name="Label">The words, or null for none.</param>
/// <param name="State">"default", "satout", "fold", "allin", "blind", "call", "raise", "check", "hand_stats" or "winner".</param>
/// <param name="IsGrey">True while the player takes no part; null leaves his face as it is.</param>
/// <param name="Chips">The chips of the move, 0 for none.</param>
public sealed record SeatStatus(string? Label, string State, bool? IsGrey = null, long Chips = 0)
{
    const int SecondsUntilSeenAway = 15;

    /// <param name="room">The table.</param>
    /// <param name="seatId">The seat.</param>
    /// <param name="isViewer">True for the viewer's own seat.</param>
    /// <param name="sitOutSeconds">How long a player may sit out before he is seated again.</param>
    /// <param name="now">The present second of the server.</param>
    /// <param name="seenHand">What the viewer's cards make with those on the table, as far as he has seen them; 0 for nothing yet.</param>
    public static SeatStatus Of(PokerRoom room, int seatId, bool isViewer, long sitOutSeconds, long now, int seenHand = 0)
    {
        var game = room.data.game;
        var seat = room.data.seats.list.GetValueOrDefault(seatId);
        var isSittingIn = seat is null || seat.sitOutTime is 0 or -1;
        var isAwayShort = seat is not null && seat.sitOutTime + sitOutSeconds - now > 0;

        if (!game.players.list.TryGetValue(seatId, out var player))
        {
            if (seat is null) return new SeatStatus(null, "default", false);
            return isSittingIn ? _Waiting(false) : isAwayShort ? _SatOut() : _Waiting(true);
        }
        if (isViewer && !isSittingIn) return isAwayShort ? _SatOut() : _Waiting(true);

        var wasHandLongAgo = game.timeEnd is not (0 or -1) && game.timeEnd + SecondsUntilSeenAway < now;
        if (!isViewer && !isSittingIn && wasHandLongAgo) return _SatOut();

        var last = game.moves.list.GetValueOrDefault(seatId)?.LastOrDefault();
        var chips = last?.cash ?? 0;
        return (player.status, last?.blind, last?.action) switch
        {
            (PokerRoom.PlayerInfo.Folded, _, _) => new(Term("room/did_fold"), "fold", true),
            (PokerRoom.PlayerInfo.AllIn, _, null) when isViewer => new(_HandName(seenHand) ?? Term("room/all_in"), "allin"),
            (PokerRoom.PlayerInfo.AllIn, _, _) => new(Term("room/all_in"), "allin", null, chips),
            (_, BlindKind.Small, _) => new(Term("room/small_blind"), "blind", null, chips),
            (_, BlindKind.Big, _) => new(Term("room/big_blind"), "blind", null, chips),
            (_, BlindKind.Join, _) => new(Term("room/join_blind"), "blind", null, chips),
            (_, BlindKind.Ante, _) => new(Term("show_down/current_ante"), "blind", null, chips),
            (_, _, MoveKind.Call) => new(Term("room/did_call"), "call", null, chips),
            (_, _, MoveKind.Raise or MoveKind.AllIn) => new(Term("room/did_raise"), "raise", null, chips),
            (_, _, MoveKind.Check) => new(Term("room/did_check"), "check"),
            _ => new(null, "default", false),
        };
    }

    static string? _HandName(int handId) =>
        handId > 0 && Items.instance.GetItem(handId) is { } hand ? LocalizationHandler.GetLocaleDynaConf(hand, "n", null) : null;

    static SeatStatus _SatOut() => new(Term("room/sat_out"), "satout", true);

    static SeatStatus _Waiting(bool isGrey) => new(Term("common/waiting"), "default", isGrey);
}
