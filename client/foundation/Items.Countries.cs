using System.Globalization;

namespace Quillmoor.Foundation;

partial class Items
{
    static readonly Lazy<Dictionary<string, string>> _countryCodeToNameMap = new(() => Countries.All
        .ToDictionary(country => country.Code, country => country.Name));

    static readonly Lazy<List<(string Code, string Name)>> _countryNamesSorted = new(() => [.. Countries.All
        .Select(country => (country.Code, country.Name))
        .OrderBy(country => country.Name, StringComparer.Create(CultureInfo.GetCultureInfo("en-US"), ignoreCase: false))]);

    public static IReadOnlyDictionary<string, string> countryCodeToNameMap => _countryCodeToNameMap.Value;

    /// <summary>The name of a country, or its code when it is unknown.</summary>
    public string GetCountryNameFromCode(string? code) =>
        string.IsNullOrEmpty(code) ? "" : countryCodeToNameMap.GetValueOrDefault(code, code);

    /// <summary>All countries, ordered by name.</summary>
    public IReadOnlyList<(string Code, string Name)> GetCountryNamesListSoretd() => _countryNamesSorted.Value;
}
