namespace Quillmoor.Session.SigningIn;

/// <summary>One way to sign in.</summary>
public interface ILoginHandler
{
    /// <summary>Asks the player to sign in. True when there is a session now.</summary>
    void Authorize(Action<bool> callback);

    /// <summary>Gives up a sign-in that is under way.</summary>
    void Cancel();

    void LogOut();

    /// <summary>Revives the provider's own session after a restart, without a question to the player.</summary>
    void OnRestoreAuth();

    /// <summary>The secret text with which the server knows the player: "type:id::token::token".</summary>
    string GetSessionData();

    string? GetUserID();

    /// <summary>What is stored on this computer, so that the next start needs no sign-in.</summary>
    JsonObject? GetDataForStorage();

    void RestoreDataFromStorage(JsonObject data);

    /// <summary>What the provider tells of the player, such as "id" and "name".</summary>
    JsonObject? GetUserInfo();

    string? GetUserName();

    string GetAuthType();

    /// <summary>The provider's name as players know it.</summary>
    string GetAuthName();

    /// <param name="callback">Gets short progress texts; null for none.</param>
    void SetUpdateStatusCallback(Action<string>? callback);
}
