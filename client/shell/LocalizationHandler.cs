using System.Text.RegularExpressions;

namespace Quillmoor.Shell;

/// <summary>Every text that the player reads, in his language.</summary>
public sealed partial class LocalizationHandler
{
    public const string DefaultLanguageCode = "en";
    const string DefaultLanguage = "English";

    static readonly TextLibrary _english = new(DefaultLanguageCode);
    static readonly HashSet<string> _missingTerms = [];
    static TextLibrary _texts = _english;

    public static LocalizationHandler instance { get; } = new();

    public static IReadOnlyDictionary<string, LanguageOptions> AvailableLanguages { get; } = new LanguageOptions[]
    {
        new("en", DefaultLanguage, ["UK", "US"]),
        new("es", "Spanish", ["US", "MX", "ES", "AR", "CO", "UY", "AD"]),
        new("de", "German", ["DE", "AT", "BE", "LI", "LU", "CH"]),
        new("it", "Italian", ["IT", "HR"]),
        new("fi", "Finnish", ["FI", "NO"]),
        new("nl", "Dutch", ["NL"]),
        new("fr", "French", ["FR"]),
        new("fr-CA", "Canadian French", ["CA"]),
        new("pt-BR", "Portuguese", ["BR"]),
    }.ToDictionary(language => language.code);

    /// <summary>The name of the language that the game speaks now.</summary>
    public static string CurrentLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Raised after the language has changed: texts on screen are written anew.</summary>
    public static event Action? OnLanguageChanged;

    /// <summary>Takes a text that has been looked up already.</summary>
    public static string GetLocale(string text) => text;

    /// <summary>The text of a term such as "common/yes"; the term itself when nobody wrote it.</summary>
    public static string GetLocaleByKey(string term) => _Find(term) ?? _Miss(term);

    /// <summary>The text of a term with its named places, such as {0} or {name}, filled in.</summary>
    public static string GetLocaleWithParams(string term, IReadOnlyDictionary<string, string?>? parameters = null, object? source = null) =>
        _Fill(GetLocaleByKey(term), parameters);

    /// <summary>Speaks another language from now on, if there is one of that name.</summary>
    public static void SetLanguage(string name)
    {
        if (AvailableLanguages.Values.FirstOrDefault(language => language.name == name) is not { } found) return;
        if (name == CurrentLanguage || !TextLibrary.Exists(found.code)) return;
        _texts = new TextLibrary(found.code);
        CurrentLanguage = name;
        OnLanguageChanged?.Invoke();
    }

    static string? _Find(string term) => _texts.Find(term) ?? _english.Find(term);

    static string _Miss(string term)
    {
        if (_missingTerms.Add(term)) System.Diagnostics.Trace.WriteLine($"Missing text: {term}");
        return term;
    }

    static string _Fill(string text, IReadOnlyDictionary<string, string?>? parameters) => parameters is null
        ? text
        : _Place().Replace(text, place => parameters.GetValueOrDefault(place.Groups[1].Value) ?? place.Value);

    [GeneratedRegex(@"\{([^{}]+)\}")]
    private static partial Regex _Place();
}
