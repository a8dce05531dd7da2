namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with an account at an outside service. Where there is no such service, it fails at once.</summary>
public abstract class ProviderLoginHandler(string authType, string authName) : LoginHandler(authType, authName)
{
    /// <summary>Whether a button for it leads anywhere.</summary>
    public abstract bool IsAvailable { get; }

    public override void Cancel() => _Finish(false);

    public override JsonObject? GetDataForStorage()
    {
        var record = base.GetDataForStorage()!;
        if (IdToken is not "") record["idt"] = IdToken;
        return record;
    }

    protected override void _Login()
    {
        if (!IsAvailable)
        {
            _Finish(false);
            return;
        }
        _SetStatus(Term("login/status_begin"));
        _SignIn();
    }

    /// <summary>A service that doesn't say who the player is has signed in nobody.</summary>
    protected override void _Finish(bool isSignedIn) => base._Finish(isSignedIn && !string.IsNullOrEmpty(GetUserID()));

    /// <summary>Asks the service, which is there, and ends with <see cref="_Finish"/>.</summary>
    protected abstract void _SignIn();
}
