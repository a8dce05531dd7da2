namespace Quillmoor.Session.SigningIn;

/// <summary>Signs in with the Game Center. The system asks the player once a run; a keyed hash proves to the server who he is.</summary>
public sealed class GCLoginHandler() : ProviderLoginHandler("gc", "Game Center")
{
    bool _authenticationDialogShown;

    public override bool IsAvailable => PlatformServices.Social is not null && _theThing is not "";

    /// <summary>Shared with the server; never logged or shown.</summary>
    static string _theThing => DeploymentSettings.Get("gameCenterLoginKey");

    public string? GetUserIDLegacy() => UserData.Text("id_old");

    public override string GetSessionData()
    {
        var proof = SecureHash.sha256(_theThing, $"{GetUserID()}-{GetUserIDLegacy()}");
        return $"gc:{GetUserID()}::{proof}::{GetUserIDLegacy()}";
    }

    public override JsonObject? GetDataForStorage() => new() { ["at"] = "gc", ["u"] = UserData?.DeepClone() };

    public override void OnRestoreAuth() => PlatformServices.Social?.Authenticate(null);

    protected override void _SignIn()
    {
        if (_authenticationDialogShown)
        {
            UIController.Alert(Term("login/gc_button"), Term("alert/relaunch_game_center"));
            _Finish(false);
            return;
        }
        _authenticationDialogShown = true;
        var service = PlatformServices.Social!;
        service.Authenticate(isSignedIn =>
        {
            if (isSignedIn) UserData = new()
            {
                ["id"] = service.PlayerId.Replace(':', '-'),
                ["id_old"] = service.PlayerId.Replace("G:", "").Replace(':', '-'),
                ["name"] = service.PlayerName,
            };
            _Finish(isSignedIn);
        });
    }
}
