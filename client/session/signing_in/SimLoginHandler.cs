namespace Quillmoor.Session.SigningIn;

/// <summary>Lets developers see the game as another player does. Nothing of it is stored.</summary>
public sealed class SimLoginHandler() : LoginHandler("sim", "Sim")
{
    string? _uidKey, _simToken;

    /// <summary>Reads the player and the token from a query such as "?_uid=…&amp;_s=…".</summary>
    public void SetSimulateRequestParams(string requestParams)
    {
        var query = requestParams.Contains('?') ? requestParams.Split('?')[1] : requestParams;
        var fields = new Dictionary<string, string>();
        foreach (var field in Uri.UnescapeDataString(query).Split('&'))
        {
            var parts = field.Split('=');
            if (parts.Length > 1) fields[parts[0]] = parts[1];
        }
        _uidKey = fields.GetValueOrDefault("_uid");
        _simToken = fields.GetValueOrDefault("_s");
    }

    /// <summary>Goes with every signed request.</summary>
    public string? GetSimulationToken() => _simToken;

    public override string GetSessionData() => _uidKey ?? "";

    public override string? GetUserID() => null;

    public override JsonObject? GetDataForStorage() => null;

    public override void RestoreDataFromStorage(JsonObject data) { }

    public override JsonObject? GetUserInfo() => null;

    public override string? GetUserName() => _uidKey;

    protected override void _Login() => _Finish(_uidKey is not null);
}
