namespace Quillmoor.Engine.Platform;

/// <summary>What an outside service answers: its whole text, and for some questions a token that proves it.</summary>
public sealed record ServiceAnswer(string Raw, string? Error = null, bool IsCancelled = false, string? Token = null);

/// <summary>The social network inside the game's own window.</summary>
public interface IFacebookService
{
    bool IsInitialized { get; }

    bool IsLoggedIn { get; }

    /// <summary>None before the player has signed in.</summary>
    string? AccessToken { get; }

    void Init(Action? whenDone);

    /// <summary>Asks the player to sign in; a limited sign-in tells nothing by which he could be recognised elsewhere.</summary>
    void LogIn(IReadOnlyList<string> permissions, bool isLimited, Action<ServiceAnswer?> callback);

    /// <summary>Asks the network for something of the player, such as "/me".</summary>
    void Get(string path, Action<ServiceAnswer?> callback);

    void LogOut();

    /// <summary>Lets the player tell his friends of a page. The answer's token names what he has posted.</summary>
    void ShareLink(string url, string title, string description, string? picture, Action<ServiceAnswer?> callback);
}

/// <summary>The games account of a phone.</summary>
public interface IPlayGamesService
{
    bool IsSignedIn { get; }

    /// <summary>Its "id", "name" and "image".</summary>
    JsonObject Player { get; }

    /// <summary>Signs in; silently means without a question to the player.</summary>
    void SignIn(bool isSilent, Action<bool> callback);

    /// <summary>A code that the server turns into proofs; empty when there is none.</summary>
    void GetServerCode(Action<string> callback);
}

/// <summary>An account that signs in by a page of its own and gives out a code.</summary>
public interface IGoogleSignInService
{
    /// <summary>Where the code was asked for; it belongs to it.</summary>
    string RedirectUri { get; }

    /// <summary>The callback gets the code, or null and what went wrong.</summary>
    void GetCode(Action<string?, string> callback);

    void SignOut();
}

/// <summary>What an Apple account tells of the player.</summary>
public sealed record AppleCredential(string User, string GivenName, string Email, byte[] IdentityToken, byte[] AuthorizationCode);

public interface IAppleSignInService
{
    /// <summary>The callback gets the account, or null and what went wrong. A quick sign-in takes only what is known already.</summary>
    void SignIn(bool isQuick, Action<AppleCredential?, string> callback);
}

/// <summary>The platform's own place for scores and achievements.</summary>
public interface ISocialService
{
    bool IsSignedIn { get; }

    string PlayerId { get; }

    string PlayerName { get; }

    void Authenticate(Action<bool>? callback);

    void ReportScore(string leaderboard, long score, Action<bool> callback);

    void ReportProgress(string achievement, double percent, Action<bool> callback);

    /// <summary>All achievements that it knows, and whether the player has them.</summary>
    void LoadAchievements(Action<IReadOnlyDictionary<string, bool>> callback);
}
