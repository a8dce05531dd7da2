using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Quillmoor.Language;

/// <summary>Every text that the player reads, in his language.</summary>
public static partial class LocalizationHandler
{
    public const string DefaultLanguageCode = "en";

    const string DefaultLanguage = "English";
    const string LanguageSetting = "user_len";

    static readonly CultureInfo _device = CultureInfo.CurrentUICulture;
    static readonly TextLibrary _english = new(DefaultLanguageCode);
    static readonly ConcurrentDictionary<string, bool> _missingTerms = new();
    static TextLibrary _texts = _english;

    /// <summary>Raised after the language has changed. Texts in templates are written anew by themselves.</summary>
    public static event Action? OnLanguageChanged;

    /// <summary>The game's languages by their codes.</summary>
    public static IReadOnlyDictionary<string, LanguageOptions> AvailableLanguages { get; } = new OrderedDictionary<string, LanguageOptions>(
        new LanguageOptions[]
        {
            new("en", DefaultLanguage, DefaultLanguage, "GB", ["UK", "US"]),
            new("es", "Spanish", "Español", "ES", ["US", "MX", "ES", "AR", "CO", "UY", "AD"]),
            new("de", "German", "Deutsch", "DE", ["DE", "AT", "BE", "LI", "LU", "CH"]),
            new("it", "Italian", "Italiano", "IT", ["IT", "HR"]),
            new("fi", "Finnish", "Suomi", "FI", ["FI", "NO"]),
            new("nl", "Dutch", "Nederlands", "NL", ["NL"]),
            new("fr", "French", "Français", "FR", ["FR"]),
            new("fr-CA", "Canadian French", "Français (Canada)", "CA", ["CA"]),
            new("pt-BR", "Portuguese", "Português", "BR", ["BR"]),
        }.Select(language => KeyValuePair.Create(language.code, language)));

    /// <summary>The name of the language that the game speaks now.</summary>
    public static string CurrentLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Writes days and times as the player's language does; numbers are the same everywhere.</summary>
    public static CultureInfo Calendar => CultureInfo.GetCultureInfo(
        AvailableLanguages.Values.FirstOrDefault(language => language.name == CurrentLanguage)?.code ?? DefaultLanguageCode);

    /// <summary>Chooses the language at the start: the player's own, or else the device's.</summary>
    public static void Init()
    {
        if (_FindLanguage(User.instance.settings.userLanguage) is { } chosen) SetLanguage(chosen.name);
        else SetDeviceLanguage();
    }

    /// <summary>Takes a text that has been looked up already.</summary>
    public static string GetLocale(string text) => text;

    /// <summary>The text of a term such as "common/yes", or the English one; the term itself when nobody wrote it.</summary>
    public static string GetLocaleByKey(string term) => _Find(term) ?? _Miss(term);

    /// <summary>The text of a term with its named places, such as {0} or {name}, filled in. Those without a value stay.</summary>
    public static string GetLocaleWithParams(string term, IReadOnlyDictionary<string, string?>? parameters) =>
        _Fill(GetLocaleByKey(term), parameters);

    /// <summary>A text that the catalogue holds by itself, such as what is written to invited friends; "" when it isn't there.</summary>
    public static string GetLanguage(string name) =>
        Items.instance.GetLanguageItem(name) is { } text ? GetLocaleDynaConf(text, "v").Replace("\\n", "\n") : "";

    /// <summary>A text of a catalogue item: its name ("n"), description ("d"), button text ("bt") or another one.</summary>
    public static string GetLocaleDynaConf(Items.ItemConf item, string property, IReadOnlyDictionary<string, string?>? parameters = null)
    {
        if (_Find($"DynaConf/{item.group.groupName}/{item.name}/{property}") is { Length: > 0 } text) return _Fill(text, parameters);
        return _Fill(property switch
        {
            "n" => item.locale.name,
            "d" => item.locale.description,
            "v" or "stn" or "bt" => item.data["LEN"].Text(property, ""),
            _ => "",
        }, parameters);
    }

    /// <summary>Speaks another language from now on, if there is one of that name.</summary>
    public static void SetLanguage(string name)
    {
        if (name == CurrentLanguage || _FindLanguage(name) is not { } language) return;
        _texts = language.code == DefaultLanguageCode ? _english : new TextLibrary(language.code);
        CurrentLanguage = name;
        OnLanguageChanged?.Invoke();
    }

    public static void SetDeviceLanguage() => SetLanguage(GetDeviceLanguage());

    /// <summary>The name of the device's language, or English when the game doesn't speak it.</summary>
    public static string GetDeviceLanguage()
    {
        var spoken = AvailableLanguages.Values.Where(language => TextLibrary.Exists(language.code)).ToArray();
        var found = spoken.FirstOrDefault(language => language.code == _device.Name)
            ?? spoken.FirstOrDefault(language => language.code.Split('-')[0] == _device.TwoLetterISOLanguageName);
        return found?.name ?? DefaultLanguage;
    }

    /// <summary>Stores the player's choice.</summary>
    public static void UpdateLocalisationSettings(string name, bool force = false)
    {
        if (!force && _FindLanguage(name) is null) return;
        LocalStore.instance.SetLocalSetting(LanguageSetting, name, deferredCommit: false);
        User.instance.settings.userLanguage = name;
    }

    /// <summary>Offers another language once to a player whose device or country suggests it.</summary>
    public static void CheckAndShowLanguageSelectionWindow()
    {
        if (LocalStore.instance.GetLocalSetting(LanguageSetting, "") is not (null or "")) return;
        var (device, country) = (GetDeviceLanguage(), User.instance.info.countryCodeReal);
        var isSuggested = AvailableLanguages.Values
            .Where(language => language.code != DefaultLanguageCode && TextLibrary.Exists(language.code))
            .Any(language => language.name == device || language.countryCodes.Contains(country));
        if (isSuggested) Util.LazyExec("ShowSwitchLanguageWindow", 0.1, UIController.ShowSwitchLanguageWindow);
    }

    static LanguageOptions? _FindLanguage(string name) =>
        AvailableLanguages.Values.FirstOrDefault(language => language.name == name && TextLibrary.Exists(language.code));

    static string? _Find(string term) => _texts.Find(term) ?? (_texts == _english ? null : _english.Find(term));

    static string _Miss(string term)
    {
        if (_missingTerms.TryAdd(term, true)) Util.LogWarning($"Missing text: {term}");
        return term;
    }

    static string _Fill(string text, IReadOnlyDictionary<string, string?>? parameters) =>
        _Place().Replace(text, place => _GetValue(place.Groups[1].Value, parameters) ?? place.Value);

    static string? _GetValue(string name, IReadOnlyDictionary<string, string?>? parameters) =>
        parameters?.GetValueOrDefault(name) ?? name switch
        {
            "user.level" => $"{User.instance.stats.level}",
            "club.level" => $"{ClanRights.FirstLevel}",
            _ => null,
        };

    [GeneratedRegex(@"\{([^{}]+)\}")]
    private static partial Regex _Place();
}
