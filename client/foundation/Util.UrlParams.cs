using System.Net;

namespace Quillmoor;

// The parameters of the link that has opened the game, such as an invitation. Their values may be secret: only keys are logged.
public static partial class Util
{
    static Dictionary<string, string>? _urlParams;

    /// <summary>The address of the web page that led to the one with the game.</summary>
    public static string webglDocumentReferrer = "";

    public static string? GetUrlParam(string key, string? defVal)
    {
        if (_urlParams == null) ParseUpdateUrlParams(null);
        var isThere = _urlParams!.TryGetValue(key, out var value);
        Log($"GetUrlParam: {key}, {(isThere ? "found" : "not there")}");
        return isThere ? value : defVal;
    }

    /// <summary>
    /// Adds the parameters of a link, or without one those of the page around the game. What else opens the game is looked at first.
    /// </summary>
    public static void ParseUpdateUrlParams(string? url)
    {
        _urlParams ??= [];
        if (url == null && __Config.platform == "steam")
        {
            _urlParams = _ParseSteamLaunchParams();
            return;
        }
        foreach (var (key, value) in ParseUrlParams(url ?? PlatformServices.Page?.Address)) _urlParams[key] = value;
    }

    /// <summary>The parameters of a link. The first of several with the same key counts.</summary>
    public static Dictionary<string, string> ParseUrlParams(string? url)
    {
        var found = new Dictionary<string, string>();
        foreach (var field in (url ?? "").Split('?').ElementAtOrDefault(1)?.Split('&') ?? [])
        {
            if (field.Split('=') is [{ Length: > 0 } key, var value, ..]) found.TryAdd(key, WebUtility.UrlDecode(value));
        }
        if (found.Count > 0) Log($"ParseUrlParams: {string.Join(", ", found.Keys)}");
        return found;
    }

    /// <summary>Reads a parameter of a link without remembering any of them.</summary>
    public static string? TempParseGetUrlParam(string key, string? defVal, string? url) =>
        ParseUrlParams(url).TryGetValue(key, out var value) ? value : defVal;

    public static void SetUrlParams(JsonObject launchParams)
    {
        _urlParams ??= [];
        foreach (var (key, value) in launchParams) _urlParams[key] = value?.ToString() ?? "";
        Log($"UrlParams: {string.Join(", ", launchParams.Select(field => field.Key))}");
    }

    /// <summary>Forgets a parameter once it has been acted on.</summary>
    public static void UnSetUrlParam(string key) => _urlParams?.Remove(key);

    static Dictionary<string, string> _ParseSteamLaunchParams() =>
        (PlatformServices.StoreLaunchParams() ?? []).ToDictionary(field => field.Key, field => field.Value?.ToString() ?? "");
}
