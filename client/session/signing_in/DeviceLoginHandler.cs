namespace Quillmoor.Session.SigningIn;

/// <summary>The guest login: the server gives this computer a key, and the same key always opens the same account.</summary>
public sealed class DeviceLoginHandler() : LoginHandler("uu", "Device")
{
    const string KeySetting = "__uu";
    const string RequestStep = "_RequestTempUIDKey";
    const double RequestPause = 1;

    public override void RestoreDataFromStorage(JsonObject data)
    {
        base.RestoreDataFromStorage(data);
        if (GetUserID() is not { Length: > 0 } key) return;
        _Prove(key); // the stored proof may be damaged, or made with a former key of the deployment
        // without this setting, which may be lost, a sign-out would cost the guest his account
        if (LocalStore.instance.GetLocalSetting(KeySetting, "") is "") LocalStore.instance.SetLocalSetting(KeySetting, key, false);
    }

    protected override void _Login()
    {
        _SetStatus(Term("login/status_begin"));
        Util.LazyExec(RequestStep, RequestPause, () => _RequestTempUIDKeyServer(_OnReceiveUserKey));
    }

    static void _RequestTempUIDKeyServer(Action<string?> callback)
    {
        LocalStore.instance.RefreshSettings(); // a second game on this computer may have just got a key
        if (LocalStore.instance.GetLocalSetting(KeySetting, "") is { Length: > 0 } known && !known.Contains('.'))
        {
            callback(known);
            return;
        }
        IO.Api("accounts/get_temp_uidkey", null, reply =>
        {
            var key = reply.IsDone ? reply.json.Text("UIDKey") : null;
            if (!string.IsNullOrEmpty(key)) LocalStore.instance.SetLocalSetting(KeySetting, key, false);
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
