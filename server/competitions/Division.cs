using System.Globalization;

namespace Quillmoor.Server.Competitions;

/// <summary>A group of players of one league who compete for a week.</summary>
/// <param name="Week">The tournament's <see cref="TournamentWeek.Key"/>.</param>
/// <param name="League">The league, the lowest is 0.</param>
/// <param name="Index">Its place in the league, from 0.</param>
readonly record struct Division(string Week, int League, int Index)
{
    public string Id => string.Create(CultureInfo.InvariantCulture, $"{Week}_{League}_{Index}");

    /// <summary>Reads an id that the server has written.</summary>
    public static Division Of(string id)
    {
        var parts = id.Split('_');
        return new Division(parts[0], int.Parse(parts[1], CultureInfo.InvariantCulture), int.Parse(parts[2], CultureInfo.InvariantCulture));
    }
}
