namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with the account of the desktop store.</summary>
public sealed class SteamLoginHandler(ISignInService service) : ProviderLoginHandler("st", "Steam")
{
    /// <summary>Where the store's pictures of players lie; a stored picture leaves it out.</summary>
    public static string UserProfilePublicURL => DeploymentSettings.Get("steamAvatarUrl");

    public override bool IsAvailable => service.IsAvailable;

    public static string ShortenThumb(string thumb) =>
        UserProfilePublicURL is { Length: > 0 } start ? thumb.Replace(start, "") : thumb;

    public string SteamProfileUrlShortner() => ShortenThumb(UserData.Text("thumb", ""));

    public override void Cancel()
    {
        service.Cancel();
        base.Cancel();
    }

    public override void LogOut() => service.SignOut();

    protected override void _SignIn() => service.SignIn(account =>
    {
        if (account is not null) (UserData, Token, IdToken) = (account.User, account.Token, account.IdToken);
        _Finish(account is not null);
    });
}
