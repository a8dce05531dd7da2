namespace Quillmoor.Table.Panels;

/// <summary>A room that a player may go to.</summary>
/// <param name="roomID">Its id.</param>
/// <param name="tableID">Its table type.</param>
/// <param name="playerCount">Who sits there.</param>
public sealed record SuggestedTablesItemOptions(string roomID, int tableID, int playerCount) : BaseComponentOptions;

/// <summary>Chooses among the rooms with a free seat.</summary>
public static class SuggestedTables
{
    /// <param name="rooms">The rooms that the server tells of.</param>
    /// <param name="wanted">How many rooms of each table type this table likes to suggest; none for any.</param>
    /// <param name="least">How many rooms there should be at least.</param>
    public static IReadOnlyList<SuggestedTablesItemOptions> Choose(
        IReadOnlyList<SuggestedTablesItemOptions> rooms, IReadOnlyList<(int TableId, int Count)> wanted, int least)
    {
        if (wanted.Count == 0) return [.. rooms.Take(least)];
        List<SuggestedTablesItemOptions> chosen = [];
        foreach (var (table, count) in wanted)
        {
            var others = rooms.Where(room => room.tableID == table && !chosen.Contains(room));
            chosen.AddRange(others.Take(Math.Max(1, count)));
        }
        var rest = wanted
            .SelectMany(table => rooms.Where(room => room.tableID == table.TableId))
            .Distinct()
            .Where(room => !chosen.Contains(room));
        chosen.AddRange(rest.Take(Math.Max(0, least - chosen.Count)).ToArray());
        return [.. chosen.OrderByDescending(room => room.tableID)];
    }
}
