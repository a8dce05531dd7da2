namespace Quillmoor.Server.Poker;

/// <summary>Chips, and the seats that can win them.</summary>
public sealed record Pot(long Chips, IReadOnlyList<int> Seats)
{
    /// <summary>
    /// Shares what was put in among the main pot and the side pots: one ends at the bet of each player who is
    /// all-in, and holds as much from everybody else. What a player put in beyond all who are left, before he left
    /// the table, is in the last one.
    /// </summary>
    public static List<Pot> Share(IReadOnlyList<HandPlayer> players)
    {
        List<Pot> pots = [];
        HandPlayer[] live = [.. players.Where(p => !p.IsFolded)];
        var most = live.Max(p => p.Total);
        var floor = 0L;
        foreach (var level in live.Where(p => p.IsAllIn).Select(p => p.Total).Append(most).Distinct().Order())
        {
            var roof = level == most ? long.MaxValue : level;
            var chips = players.Sum(p => Math.Max(Math.Min(p.Total, roof) - floor, 0));
            if (chips > 0) pots.Add(new Pot(chips, [.. live.Where(p => p.Total >= level).Select(p => p.Seat)]));
            floor = level;
        }
        return pots;
    }
}
