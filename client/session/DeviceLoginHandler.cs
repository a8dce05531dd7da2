namespace Quillmoor.Session;

/// <summary>The guest login: the server gives this computer a key, and the same key always opens the same account.</summary>
public sealed class DeviceLoginHandler() : LoginHandler("uu", "Device")
{
    const string KeySetting = "__uu", KeptSetting = "__uu_kept";
    const string RequestStep = "_RequestTempUIDKey";
    const double RequestPause = 1;

    /// <summary>Begins as somebody new, although this computer knows a guest. His key is kept.</summary>
    public bool IsNewGuest { get; init; }

    /// <summary>Goes back to the guest who had made way for a new one.</summary>
    public bool IsFormerGuest { get; init; }

    /// <summary>A guest has played on this computer.</summary>
    public static bool KnowsGuest => _StoredKey is not "";

    /// <summary>Others have, before him.</summary>
    public static bool KnowsFormerGuest => _KeptKeys.Length > 0;

    static string _StoredKey => LocalStore.instance.GetLocalSetting(KeySetting, "") is { } key && !key.Contains('.') ? key : "";

    /// <summary>The keys of former guests, the last one first.</summary>
    static string[] _KeptKeys => (LocalStore.instance.GetLocalSetting(KeptSetting, "") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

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
        if (IsFormerGuest && _KeptKeys is [var former, ..]) _Change(former);
        if (_StoredKey is not "" && !IsNewGuest)
        {
            callback(_StoredKey);
            return;
        }
        IO.Api("accounts/get_temp_uidkey", null, reply =>
        {
            var key = reply.IsDone ? JsonFields.ToText(reply.json!["UIDKey"]) : null;
            if (!string.IsNullOrEmpty(key)) _Change(key);
            callback(key);
        }, new IORequestOptions { callbackOnCancel = true });
    }

    /// <summary>Another guest plays here from now on; whoever did before can come back.</summary>
    static void _Change(string key)
    {
        LocalStore.instance.SetLocalSetting(KeptSetting, string.Join(' ', _KeptKeys.Except([key]).Prepend(_StoredKey)).Trim(), false);
        LocalStore.instance.SetLocalSetting(KeySetting, key, false);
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
