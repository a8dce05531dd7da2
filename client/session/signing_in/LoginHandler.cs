namespace Quillmoor.Session.SigningIn;

/// <summary>What all ways to sign in have in common: the account at the provider and a token that proves it.</summary>
public abstract class LoginHandler(string authType, string authName) : ILoginHandler
{
    Action<bool>? _callback;
    Action<string>? _statusCallback;

    protected JsonObject? UserData { get; set; }

    protected string Token { get; set; } = "";

    protected string IdToken { get; set; } = "";

    public void Authorize(Action<bool> callback) => _Begin(callback, _Login);

    public virtual void Cancel() => _callback = null;

    public virtual void LogOut() { }

    public virtual void OnRestoreAuth() { }

    public virtual string GetSessionData() => $"{authType}:{GetUserID()}::{Token}::{IdToken}";

    public virtual string? GetUserID() => UserData.Text("id");

    public virtual JsonObject? GetDataForStorage() =>
        new() { ["at"] = authType, ["u"] = UserData?.DeepClone(), ["t"] = Token };

    public virtual void RestoreDataFromStorage(JsonObject data)
    {
        UserData = data["u"]?.DeepClone() as JsonObject;
        Token = data.Text("t", "");
        IdToken = data.Text("idt", "");
    }

    public virtual JsonObject? GetUserInfo() => UserData;

    public virtual string? GetUserName() => UserData.Text("name");

    public string GetAuthType() => authType;

    public string GetAuthName() => authName;

    public void SetUpdateStatusCallback(Action<string>? callback) => _statusCallback = callback;

    /// <summary>Signs in and ends with <see cref="_Finish"/>.</summary>
    protected abstract void _Login();

    /// <summary>Signs in by another way than the usual one.</summary>
    protected void _Begin(Action<bool> callback, Action login)
    {
        _callback = callback;
        login();
    }

    protected void _SetStatus(string message) => _statusCallback?.Invoke(message);

    /// <summary>Tells the result to whoever still waits for it.</summary>
    protected virtual void _Finish(bool isSignedIn)
    {
        var callback = _callback;
        _callback = null;
        callback?.Invoke(isSignedIn);
    }
}
