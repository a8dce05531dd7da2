namespace Quillmoor.Table;

/// <summary>The places of a sit-n-go. They become known from the last to the first.</summary>
public static class ContestPlaces
{
    const int MostBeside = 3;

    /// <summary>The places with those that have just been taken, best first. A place that is taken again belongs to another contest.</summary>
    public static IReadOnlyList<PlaceTaken> Add(IReadOnlyList<PlaceTaken> known, IReadOnlyList<PlaceTaken> taken)
    {
        var isAnother = taken.Any(place => known.Any(other => other.Place == place.Place));
        return [.. (isAnother ? taken : known.Concat(taken)).OrderBy(place => place.Place)];
    }

    /// <summary>A player's own place among those next to it, best first.</summary>
    public static IReadOnlyList<PlaceTaken> Beside(IReadOnlyList<PlaceTaken> places, long own) =>
        [.. places.OrderBy(place => Math.Abs(place.Place - own)).ThenBy(place => place.Place).Take(MostBeside).OrderBy(place => place.Place)];
}
