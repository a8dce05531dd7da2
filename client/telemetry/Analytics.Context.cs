using System.Globalization;
using System.Runtime.InteropServices;

namespace Quillmoor.Telemetry;

// What each event tells of the player and his surroundings.
partial class Analytics
{
    // Set by what watches installation, play time and identity.
    internal bool _isDevUser { get; set; }
    internal bool _isNewAppInstall { get; set; }
    internal long _gamePlayTime { get; set; }
    internal string? _userId { get; set; }

    /// <summary>The dealer and the table at which the player plays; none while there is nobody to choose.</summary>
    public static Func<(string Dealer, string Table)?>? GetSelectedCostumes { get; set; }

    /// <summary>The tournament that runs now: its id, the name of its item and the second when it began.</summary>
    public static Func<(string Id, string Type, long StartTime)?>? GetActiveTournament { get; set; }

    /// <summary>How often the player has come back into a showdown, and its table; none for one that the game doesn't know.</summary>
    public static Func<string, (long Rejoins, Items.ItemConf? Table)?>? FindShowdown { get; set; }

    /// <summary>Where the player is.</summary>
    public static string GetActiveContext() => (OpenTable.instance is null ? "lobby" : "room") + (Tour.IsOn ? "_tut" : "");

    /// <summary>The window that lies above all others; empty when none is open.</summary>
    public static string GetActiveWindowName() => new BaseWindowManager?[]
    {
        EffectsOverlayManager.instance, NotificationOverlayManager.instance, TutorialOverlayManager.instance, WindowOverlayManager.instance,
        MetroOverlayManager.instance, WindowOverlayBackManager.instance, SceneTopOverlayManager.instance, SceneOverlayManager.instance,
    }.Select(layer => layer?.GetActiveWindowName()).FirstOrDefault(name => !string.IsNullOrEmpty(name)) ?? "";

    static void _AddTable(Dictionary<string, string?> texts, Items.ItemConf table)
    {
        texts.TryAdd("table_name", table.name);
        texts.TryAdd("is_private", (table.pokerTableInfo?.isPrivateTable == true).ToString());
        texts.TryAdd("game_mode", $"{table.pokerTableInfo?.gameMode}");
    }

    static void _AddVersion(Dictionary<string, string?> texts, Dictionary<string, double> numbers)
    {
        texts["app_version"] = __Config.versionName;
        numbers["app_version_code"] = __Config.versionCode;
    }

    static void _AddPlatform(Dictionary<string, string?> texts)
    {
        texts["platform"] = __Config.platform + (__Config.IS_GPG_DESKTOP ? "_desktop" : "");
        texts["platform_os_version"] = RuntimeInformation.OSDescription;
    }

    static void _AddLocalisation(Dictionary<string, string?> texts)
    {
        var name = LocalizationHandler.CurrentLanguage;
        var code = LocalizationHandler.AvailableLanguages.Values.FirstOrDefault(language => language.name == name)?.code;
        texts["country"] = User.instance.info.countryCode;
        texts["language"] = _GetSystemLanguage().EnglishName;
        texts["localization"] = $"{code}:{name}";
        texts["selection"] = User.instance.settings.userLanguage is "" ? "default" : "manual";
        texts["connection_type"] = Reachability.Current;
        texts["selected_lang"] = name;
    }

    static CultureInfo _GetSystemLanguage()
    {
        var culture = CultureInfo.InstalledUICulture;
        return culture.IsNeutralCulture || culture.Parent.Name is "" ? culture : culture.Parent;
    }

    static void _AddSpending(Dictionary<string, double> numbers)
    {
        numbers["user_sc_pc"] = User.instance.stats.GetTotalPurchaseCount();
        numbers["user_sc_ltv"] = User.instance.stats.lifeTimePurchaseValue;
    }

    static void _AddUser(Dictionary<string, string?> texts, Dictionary<string, double> numbers, bool isDetailed)
    {
        var user = User.instance;
        if (string.IsNullOrEmpty(user.userId)) return;
        texts["user_id"] = user.userId;
        if (!isDetailed) return;
        numbers["user_level"] = user.stats.level;
        numbers["user_join_age"] = User.Now - user.info.timeJoined;
        numbers["user_clan"] = string.IsNullOrEmpty(user.info.clanId) ? 0 : 1;
        if (GetSelectedCostumes?.Invoke() is not var (dealer, table)) return;
        texts["selected_dealer"] = dealer;
        texts["selected_table"] = table;
    }

    static void _AddABTests(Dictionary<string, string?> texts)
    {
        if (!Items.instance.IsInitialized()) return;
        foreach (var test in ABTests.GetAll())
        {
            if (!ABTests.HasABTestValue(test)) continue;
            var option = ABTests.GetABTestOption(test.name);
            if (option != "") texts["ab_" + test.name] = option;
        }
    }

    static void _AddTournament(Dictionary<string, string?> texts, Dictionary<string, double> numbers)
    {
        if (GetActiveTournament?.Invoke() is not var (id, type, startTime)) return;
        texts["trnm_id"] = id;
        texts["trnm_type"] = type;
        numbers["trnm_hr"] = ((long)User.Now - startTime) / 3600;
    }
}
