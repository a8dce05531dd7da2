using System.Globalization;

namespace Quillmoor.Foundation.Content;

partial class Items
{
    (string Language, IReadOnlyList<(string Code, string Name)> Names) _countryNamesSorted = ("", []);

    /// <summary>The name of a country in the player's language, or its code when it is unknown.</summary>
    public string GetCountryNameFromCode(string? code) =>
        string.IsNullOrEmpty(code) ? "" : Countries.Find(code) is null ? code : Term("countries/" + code);

    /// <summary>All countries, in the order of the player's language.</summary>
    public IReadOnlyList<(string Code, string Name)> GetCountryNamesListSoretd()
    {
        var language = LocalizationHandler.CurrentLanguage;
        if (_countryNamesSorted.Language != language)
        {
            var order = StringComparer.Create(LocalizationHandler.Calendar, ignoreCase: false);
            var countries = Countries.All.Select(country => (country.Code, Name: GetCountryNameFromCode(country.Code)));
            _countryNamesSorted = (language, [.. countries.OrderBy(country => country.Name, order)]);
        }
        return _countryNamesSorted.Names;
    }

    /// <summary>The countries whose name contains a text, however it is written: "aland" finds Åland.</summary>
    public IEnumerable<(string Code, string Name)> FindCountries(string text)
    {
        const CompareOptions anyForm = CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace;
        var (wanted, letters) = (text.Trim(), CultureInfo.InvariantCulture.CompareInfo);
        return GetCountryNamesListSoretd().Where(country => letters.IndexOf(country.Name, wanted, anyForm) >= 0);
    }
}
