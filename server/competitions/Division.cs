using System.Globalization;

namespace Quillmoor.Server.Competitions;

/// <summary>A group of players of one league who compete for a week.</summary>
readonly record struct Division(long Week, int League, int Index)
{
    /// <summary>Its place in the league follows the week and the league, as the game reads it.</summary>
    public string Id => string.Create(CultureInfo.InvariantCulture, $"{Week}_{League}_{Index}");

    /// <summary>Reads an id that the server has written.</summary>
    public static Division Of(string id)
    {
        long[] parts = [.. id.Split('_').Select(part => long.Parse(part, CultureInfo.InvariantCulture))];
        return new Division(parts[0], (int)parts[1], (int)parts[2]);
    }
}
