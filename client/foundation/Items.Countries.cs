using System.Globalization;

namespace Quillmoor.Foundation;

partial class Items
{
    static readonly Lazy<List<(string Code, string Name)>> _countryNamesSorted = new(() => [.. Countries.All
        .Select(country => (country.Code, country.Name))
        .OrderBy(country => country.Name, StringComparer.Create(CultureInfo.GetCultureInfo("en-US"), ignoreCase: false))]);

    /// <summary>The name of a country, or its code when it is unknown.</summary>
    public string GetCountryNameFromCode(string? code) =>
        string.IsNullOrEmpty(code) ? "" : Countries.Find(code)?.Name ?? code;

    /// <summary>All countries, ordered by name.</summary>
    public IReadOnlyList<(string Code, string Name)> GetCountryNamesListSoretd() => _countryNamesSorted.Value;
}
