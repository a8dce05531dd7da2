using System.Globalization;

namespace Quillmoor.Server.Competitions;

/// <summary>
/// What each rank gets, as the catalogue writes it: "r1=50,r3=20,rx=5". An entry is for all ranks after the one before it.
/// </summary>
readonly struct RankTable(string table)
{
    readonly (long Last, long Value)[] _entries =
        [.. table.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(entry => _Read(entry.Split('=')))];

    /// <summary>0 for a rank that gets nothing.</summary>
    public long Of(long rank) => _entries.FirstOrDefault(entry => entry.Last >= rank).Value;

    static (long Last, long Value) _Read(string[] entry) => (
        entry[0] == "rx" ? long.MaxValue : long.Parse(entry[0].AsSpan(1), CultureInfo.InvariantCulture),
        long.Parse(entry[1], CultureInfo.InvariantCulture));
}
