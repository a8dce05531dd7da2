namespace Quillmoor.Engine.Platform;

/// <summary>An account elsewhere with which the player has signed in. The tokens are secret.</summary>
public sealed record SignInAccount(JsonObject User, string Token, string IdToken = "");

/// <summary>A way to sign in that somebody outside the game provides.</summary>
public interface ISignInService
{
    /// <summary>Whether it can be used on this computer.</summary>
    bool IsAvailable { get; }

    /// <summary>Asks the player to sign in there. The callback gets null when nothing came of it.</summary>
    void SignIn(Action<SignInAccount?> callback);

    void Cancel();

    void SignOut();
}

/// <summary>A service that is not there: it says so at once.</summary>
public sealed class NoSignInService : ISignInService
{
    public bool IsAvailable => false;

    public void SignIn(Action<SignInAccount?> callback) => callback(null);

    public void Cancel() { }

    public void SignOut() { }
}
