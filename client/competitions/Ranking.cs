namespace Quillmoor.Competitions;

/// <summary>What all rankings have in common.</summary>
static class Ranking
{
    /// <summary>Whether all of a row can be seen in a list that is so high.</summary>
    public static bool IsInSight(DataListCtrl list, int row, double height) =>
        list.PlaceOf(row) is { Height: > 0, Top: >= 0 } place && place.Bottom <= height;
}

/// <summary>A prize pool of which each rank takes its part of what those above have left, but never less than the least prize.</summary>
struct RunningPool(long chips, long percent, long least)
{
    long _left = chips, _prize;
    int _rank;

    /// <summary>The prize of the next one in the ranking. Who shares a rank gets the same.</summary>
    /// <param name="rank">His rank.</param>
    /// <param name="part">The part of this rank in percent, where they differ.</param>
    public long Take(int rank, long? part = null)
    {
        if (rank != _rank) _prize = Math.Max(least, (part ?? percent) * _left / 100);
        _rank = rank;
        _left -= _prize;
        return _prize;
    }
}

/// <summary>Amounts by rank as the catalogue writes them: "r1=50,r3=20,rx=5". An entry is for all ranks after the one before it.</summary>
sealed class RankTable
{
    /// <summary>The rank of "rx", which is for all others.</summary>
    const int AllOthers = 999_999;

    readonly SortedList<int, Dictionary<string, long>> _entries = [];

    /// <param name="table">A text for each currency.</param>
    public RankTable(JsonObject? table)
    {
        foreach (var (currency, value) in table ?? [])
        {
            foreach (var entry in (JsonFields.ToText(value) ?? "").Split(','))
            {
                if (entry.Split('=') is not [var place, var amount]) continue;
                var rank = place == "rx" ? AllOthers : (int)CatalogueFields.ToNumber(place.TrimStart('r'), 0);
                if (!_entries.TryGetValue(rank, out var amounts)) _entries.Add(rank, amounts = []);
                amounts[currency] = CatalogueFields.ToNumber(amount, 0);
            }
        }
    }

    /// <summary>All amounts, each counted once.</summary>
    public long Sum() => _entries.Values.Sum(amounts => amounts.Values.Sum());

    public IReadOnlyDictionary<string, long> Of(long rank) => _entries.FirstOrDefault(entry => entry.Key >= rank).Value ?? [];
}
