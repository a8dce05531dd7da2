using System.Net;

namespace Quillmoor;

/// <summary>
/// The two forms of a link to something in the game: the page that players share, as https://…/deeplink/Club/12, and what that
/// page opens, as quillmoor://open?action=Club&amp;param1=12.
/// </summary>
public static class LinkAddress
{
    public const string Scheme = "quillmoor";

    /// <summary>No link of the game is longer.</summary>
    const int Longest = 1000;

    /// <summary>The parameters of a link; none when it isn't one of this game.</summary>
    public static JsonObject Read(string link)
    {
        if (link.Length > Longest || !Uri.TryCreate(link, UriKind.Absolute, out var address)) return [];
        var isOwnPage = address.Scheme is "http" or "https" && (_IsAt(__Config.apiPath, address) || PlatformServices.Page is not null);
        if (address.Scheme != Scheme && !isOwnPage)
        {
            Util.LogWarning($"A link to {address.Host} isn't for this game");
            return [];
        }
        var found = new JsonObject(Util.ParseUrlParams(link).Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));
        if (isOwnPage && address.AbsolutePath.StartsWith($"{__Config.deepLinkPath}/", StringComparison.Ordinal))
        {
            var steps = address.AbsolutePath[(__Config.deepLinkPath.Length + 1)..].Split('/', 2);
            found["action"] = steps[0];
            if (steps.Length > 1) found["param1"] = WebUtility.UrlDecode(steps[1]);
        }
        return found;
    }

    static bool _IsAt(string server, Uri address) =>
        Uri.TryCreate(server, UriKind.Absolute, out var home) && home.Authority == address.Authority;
}
