namespace Quillmoor.Table.Seats;

/// <summary>
/// Where each seat is drawn: the viewer sits at position 0, the others follow clockwise.
/// A watcher sees the seats as the server numbers them.
/// </summary>
public sealed class SeatMap(int maxPlayerCount, int viewerSeatId)
{
    /// <summary>The positions of a table with five seats among the nine of a full one.</summary>
    public static readonly int[] SeatMap5Seats = [0, 2, 3, 6, 7];

    public int Count { get; } = Math.Clamp(maxPlayerCount, 1, 9);

    public int PositionOf(int seatId)
    {
        if (seatId < 0 || seatId >= Count) return -1;
        var place = viewerSeatId < 0 ? seatId : (seatId - viewerSeatId % Count + Count) % Count;
        return Count == 5 ? SeatMap5Seats[place] : place;
    }
}
