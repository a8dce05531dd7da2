using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

/// <summary>What a player has in a pot.</summary>
/// <param name="Seat">Where he sat when the hand began.</param>
/// <param name="User">Who he is; he may have left.</param>
/// <param name="Chips">What he has put in.</param>
/// <param name="Note">The term that says why he puts in no more; none while he may.</param>
/// <param name="TimeLeft">The part of his time that is left, 0 when it isn't his turn.</param>
/// <param name="Blind">The blind that he has posted in this hand.</param>
public sealed record PotShare(
    int Seat, string? User, long Chips, string? Note = null, double TimeLeft = 0, BlindKind Blind = BlindKind.None)
{
    /// <param name="data">The table.</param>
    /// <param name="pot">One of its live pots.</param>
    /// <param name="moveSeconds">How long a player may think.</param>
    /// <param name="now">The second of the table's clock.</param>
    public static PotShare[] Of(PokerRoom.Data data, PokerRoom.PotInfo pot, double moveSeconds, double now) =>
        [.. pot.playersAllStakeHolders.Distinct().Select(seat => _Of(data, pot, seat, moveSeconds, now))];

    static PotShare _Of(PokerRoom.Data data, PokerRoom.PotInfo pot, int seat, double moveSeconds, double now)
    {
        var user = data.handPlayers.list.GetValueOrDefault(seat)?.userId ?? data.seats.list.GetValueOrDefault(seat)?.userId;
        var seatNow = user is null ? -1 : data.seats.GetUserSeatId(user);
        var player = data.game.players.list.GetValueOrDefault(seatNow);
        var isInNextPot = data.game.livePots.GetPot(pot.potIndex + 1)?.playerCash.GetValueOrDefault(seatNow) > 0;
        var note = (isInNextPot, player?.status) switch
        {
            (true, _) => null,
            (_, PokerRoom.PlayerInfo.Folded) => "room/did_fold",
            (_, PokerRoom.PlayerInfo.AllIn) => "room/all_in",
            (_, null) when seatNow != -1 => "common/waiting",
            _ => null,
        };
        var isToAct = player is { status: PokerRoom.PlayerInfo.ToAct } && pot.players.Contains(seat);
        var timeLeft = isToAct ? Math.Clamp((player!.options.timeStart + moveSeconds - now) / moveSeconds, 0, 1) : 0;
        return new PotShare(seat, user, pot.playerCash.GetValueOrDefault(seat), note, timeLeft, data.game.BlindOf(seat));
    }
}
