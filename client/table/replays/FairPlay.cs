namespace Quillmoor.Table.Replays;

/// <summary>How often a hand or a card came on a day.</summary>
/// <param name="Id">The catalogue id of the hand, or the number of the card.</param>
/// <param name="Count">How often.</param>
/// <param name="Share">Its part of all, 0 to 1.</param>
/// <param name="OfMost">Compared to the most frequent one, 0 to 1.</param>
public sealed record FairPlayItemOptions(int Id, long Count, double Share, double OfMost) : BaseComponentOptions;

/// <summary>The counts of the real deals, day by day.</summary>
public static class FairPlay
{
    const int SecondsOfDay = 86400, CardCount = 52;

    static readonly Dictionary<long, JsonObject> _appRecords = [];

    public static long Today => (long)User.Now / SecondsOfDay;

    public static DateTime DateOf(long day) => DateTime.UnixEpoch.AddDays(day);

    /// <summary>The hands that were made, the most frequent first; none when nothing was counted.</summary>
    /// <param name="record">The record of a day.</param>
    /// <param name="hands">The ids of all kinds of hands.</param>
    public static IReadOnlyList<FairPlayItemOptions> Hands(JsonObject record, IEnumerable<int> hands) =>
        [.. _Count(record["hand"] as JsonObject, hands).OrderByDescending(hand => hand.Count)];

    /// <summary>All cards and how often each was dealt; none when nothing was counted.</summary>
    public static IReadOnlyList<FairPlayItemOptions> Cards(JsonObject record) =>
        _Count(record["card"] as JsonObject, Enumerable.Range(1, CardCount));

    /// <summary>
    /// The record of a day; none when the server can't be asked. Only days that are over are kept: the others still grow.
    /// </summary>
    public static async Task<JsonObject?> GetOrFetchAppRecords(BaseComponent view, long day)
    {
        if (_appRecords.TryGetValue(day, out var known)) return known;
        var isOver = day < Today;
        var reply = await view.Ask("apprecords/get", new() { ["day"] = $"{day}" });
        if (reply?["apprecord"] is not JsonObject record) return reply is null ? null : [];
        if (isOver) _appRecords[day] = record;
        return record;
    }

    static FairPlayItemOptions[] _Count(JsonObject? counts, IEnumerable<int> ids)
    {
        (int Id, long Count)[] known = [.. ids.Select(id => (id, counts.Long($"{id}", 0)))];
        double sum = known.Sum(entry => entry.Count), most = known.Max(entry => entry.Count);
        if (sum <= 0) return [];
        return [.. known.Select(entry => new FairPlayItemOptions(entry.Id, entry.Count, entry.Count / sum, entry.Count / most))];
    }
}
