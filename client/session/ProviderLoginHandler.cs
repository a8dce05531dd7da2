namespace Quillmoor.Session;

/// <summary>Signs in with an account at an outside service. Where there is no such service, it fails at once.</summary>
public class ProviderLoginHandler(string authType, string authName, ISignInService service) : LoginHandler(authType, authName)
{
    /// <summary>Whether a button for it leads anywhere.</summary>
    public bool IsAvailable => service.IsAvailable;

    public override void Cancel()
    {
        service.Cancel();
        _Finish(false);
    }

    public override void LogOut() => service.SignOut();

    public override JsonObject? GetDataForStorage()
    {
        var record = base.GetDataForStorage()!;
        if (IdToken is not "") record["idt"] = IdToken;
        return record;
    }

    protected override void _Login()
    {
        _SetStatus("Requesting User Info...");
        service.SignIn(account =>
        {
            if (account is not null) (UserData, Token, IdToken) = (account.User, account.Token, account.IdToken);
            _Finish(account is not null);
        });
    }
}
