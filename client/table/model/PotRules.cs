namespace Quillmoor.Table.Model;

/// <summary>How bets become pots. The server tells the pots of a live hand; a recorded one holds only the moves.</summary>
public static class PotRules
{
    /// <summary>
    /// The highest bet goes back as far as nobody has called it. A lone blind stays, its player wins it; so does the bet of
    /// one who has left the hand.
    /// </summary>
    public static (int Seat, long Chips)? FindReturn(IReadOnlyDictionary<int, long> bets, Func<int, bool> isInHand)
    {
        var highest = bets.OrderByDescending(bet => bet.Value).Take(2).ToArray();
        return highest is [var most, { Value: > 0 } second] && most.Value > second.Value && isInHand(most.Key)
            ? (most.Key, most.Value - second.Value)
            : null;
    }

    /// <summary>
    /// The pots with those who can win them, the main pot first. What somebody has put in beyond all who are left, before he
    /// folded, is in the last one.
    /// </summary>
    public static List<(long Chips, int[] Seats)> Share(IReadOnlyDictionary<int, long> bets, Func<int, bool> isInHand)
    {
        List<(long Chips, int[] Seats)> pots = [];
        KeyValuePair<int, long>[] inHand = [.. bets.Where(bet => isInHand(bet.Key))];
        long[] levels = [.. inHand.Select(bet => bet.Value).Distinct().Order()];
        var floor = 0L;
        foreach (var level in levels)
        {
            var roof = level == levels[^1] ? long.MaxValue : level;
            var chips = bets.Values.Sum(bet => Math.Max(0, Math.Min(bet, roof) - floor));
            if (chips > 0) pots.Add((chips, [.. inHand.Where(bet => bet.Value >= level).Select(bet => bet.Key)]));
            floor = level;
        }
        return pots;
    }
}
