/*
 * Reads the countries from a text file beside the program at the first use of All or Find, and
 * keeps them until the game ends.
 */
using System.Globalization;

namespace Quillmoor.Foundation;

/// <summary>A country with its time zone, when one zone stands for it.</summary>
public sealed record Country(string Code, string Name, string? Zone, float HoursFromUtc);

/// <summary>The countries of assets/countries.txt.</summary>
public static class Countries
{
    static readonly Lazy<IReadOnlyList<Country>> _all = new(_Read);

    /// <summary>
    /// Codes must be unique: a repeated one makes ToDictionary throw, so Find fails while All still
    /// works.
    /// </summary>
    static readonly Lazy<Dictionary<string, Country>> _byCode = new(() => All.ToDictionary(country => country.Code));

    public static IReadOnlyList<Country> All => _all.Value;

    /// <param name="code">The code in capitals.</param>
    public static Country? Find(string code) => _byCode.Value.GetValueOrDefault(code);

    static IReadOnlyList<Country> _Read()
    {
        var path = Path.Combine(AppContext.BaseDirectory, "assets", "countries.txt");
        if (!File.Exists(path))
        {
            Util.LogError("The list of countries is missing");
            // The empty list is kept too, so Find then gives null until the next start.
            return [];
        }
        return [.. File.ReadLines(path).Where(line => line.Length > 0 && line[0] != '#').Select(_ReadLine)];
    }

    // FR CET +1 France
    static Country _ReadLine(string line)
    {
        // Four parts at most keep a name's spaces: "XX - +5.5 Two Words" gives no zone, 5.5 hours
        // and "Two Words".
        var fields = line.Split(' ', 4);
        return new Country(fields[0], fields[3], fields[1] == "-" ? null : fields[1],
            float.Parse(fields[2], NumberStyles.Float, CultureInfo.InvariantCulture));
    }
}
