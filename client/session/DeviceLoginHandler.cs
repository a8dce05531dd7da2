namespace Quillmoor.Session;

/// <summary>The guest login: the server gives this computer a key, and the same key always opens the same account.</summary>
public sealed class DeviceLoginHandler() : LoginHandler("uu", "Device")
{
    const string KeySetting = "__uu", KeptSetting = "__uu_kept";
    const string RequestStep = "_RequestTempUIDKey";
    const double RequestPause = 1;

    /// <summary>Begins as somebody new, although this computer knows a guest. His key is kept.</summary>
    public bool IsNewGuest { get; init; }

    /// <summary>A guest has played on this computer.</summary>
    public static bool KnowsGuest => _StoredKey is not "";

    static string _StoredKey => LocalStore.instance.GetLocalSetting(KeySetting, "") is { } key && !key.Contains('.') ? key : "";

    public override void RestoreDataFromStorage(JsonObject data)
    {
        base.RestoreDataFromStorage(data);
        if (GetUserID() is not { Length: > 0 } key) return;
        _Prove(key); // the stored proof may be damaged, or made with a former key of the deployment
        // without this setting, which may be lost, a sign-out would cost the guest his account
        if (LocalStore.instance.GetLocalSetting(KeySetting, "") is "") LocalStore.instance.SetLocalSetting(KeySetting, key, false);
    }

    protected override void _Login() => Util.LazyExec(RequestStep, RequestPause, () => _RequestTempUIDKeyServer(_OnReceiveUserKey));

    void _RequestTempUIDKeyServer(Action<string?> callback)
    {
        LocalStore.instance.RefreshSettings(); // a second game on this computer may have just got a key
        var stored = _StoredKey;
        if (stored is not "" && !IsNewGuest)
        {
            callback(stored);
            return;
        }
        IO.Api("accounts/get_temp_uidkey", null, reply =>
        {
            var key = reply.IsDone ? JsonFields.ToText(reply.json!["UIDKey"]) : null;
            if (!string.IsNullOrEmpty(key))
            {
                if (stored is not "") LocalStore.instance.SetLocalSetting(KeptSetting, $"{stored} {LocalStore.instance.GetLocalSetting(KeptSetting, "")}".TrimEnd(), false);
                LocalStore.instance.SetLocalSetting(KeySetting, key, false);
            }
            callback(key);
        }, new IORequestOptions { callbackOnCancel = true });
    }

    void _OnReceiveUserKey(string? userKey)
    {
        if (!string.IsNullOrEmpty(userKey))
        {
            UserData = new JsonObject { ["id"] = userKey };
            _Prove(userKey);
        }
        _Finish(!string.IsNullOrEmpty(userKey));
    }

    void _Prove(string userKey) => Token = SecureHash.sha256(userKey, DeploymentSettings.Get("deviceLoginKey"));
}
