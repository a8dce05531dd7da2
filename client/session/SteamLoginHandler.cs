namespace Quillmoor.Session;

/// <summary>Signs in with the account of the desktop store.</summary>
public sealed class SteamLoginHandler(ISignInService service) : ProviderLoginHandler("st", "Steam", service)
{
    /// <summary>Where the store's pictures of players lie; a stored picture leaves it out.</summary>
    public static string UserProfilePublicURL => DeploymentSettings.Get("steamAvatarUrl");

    public static string ShortenThumb(string thumb) =>
        UserProfilePublicURL is { Length: > 0 } start ? thumb.Replace(start, "") : thumb;

    public string SteamProfileUrlShortner() => ShortenThumb(JsonFields.ToText(UserData?["thumb"]) ?? "");
}
