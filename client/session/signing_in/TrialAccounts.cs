/*
 * Stands in for five sign-in and games services with one object that needs no network.
 * ComeIfWanted puts it into the empty places of PlatformServices, so the places it fills share one
 * IsLoggedIn flag and one player made from the name. Callbacks run before the method that takes
 * them returns, so callers must be ready for an answer at once.
 */
using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Session.SigningIn;

/// <summary>
/// Plays the accounts of phones and of the web on a developer's computer: whoever the setting signInAs names is signed in. The
/// local server believes them where the setting signInStandIns is "1".
/// </summary>
public sealed class TrialAccounts(string name)
    : IFacebookService, IPlayGamesService, IGoogleSignInService, IAppleSignInService, ISocialService
{
    /// <summary>
    /// Percent by achievement, kept in memory only: each start begins with none.
    /// </summary>
    readonly Dictionary<string, double> _progress = [];

    public bool IsInitialized { get; private set; }

    public bool IsLoggedIn { get; private set; }

    public string? AccessToken => IsLoggedIn ? name : null;

    public bool IsSignedIn => IsLoggedIn;

    public string RedirectUri => "quillmoor://signed-in";

    /// <summary>
    /// Built anew on each read, as a JsonObject can have only one parent: a caller may put it into
    /// another object.
    /// </summary>
    public JsonObject Player => new() { ["id"] = PlayerId, ["name"] = name, ["image"] = "" };

    /// <summary>
    /// The first 12 hexadecimal digits of the name's hash: the same name is the same player on
    /// every run, and another name gives another player.
    /// </summary>
    public string PlayerId => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name)))[..12];

    public string PlayerName => name;

    /// <summary>The best score that was reported to each list.</summary>
    public Dictionary<string, long> Scores { get; } = [];

    /// <summary>They come where the setting asks for stand-ins, and only where no real service is there.</summary>
    public static void ComeIfWanted()
    {
        if (DeploymentSettings.Get("signInStandIns") != "1" || __Config.platform is "default" or "steam") return;
        var accounts = new TrialAccounts(DeploymentSettings.Get("signInAs", "Robin"));
        // The ??= keeps a service that is already there, so this must run after the real ones have
        // been set.
        PlatformServices.Facebook ??= accounts;
        PlatformServices.GoogleSignIn ??= accounts;
        if (__Config.platform == "android") PlatformServices.PlayGames ??= accounts;
        if (__Config.platform == "ios") PlatformServices.AppleSignIn ??= accounts;
        PlatformServices.Social ??= accounts;
    }

    public void Init(Action? whenDone)
    {
        IsInitialized = true;
        whenDone?.Invoke();
    }

    public void LogIn(IReadOnlyList<string> permissions, bool isLimited, Action<ServiceAnswer?> callback)
    {
        IsLoggedIn = true;
        callback(new(Player.ToJsonString(), Token: name));
    }

    public void Get(string path, Action<ServiceAnswer?> callback) => callback(new(Player.ToJsonString()));

    public void LogOut() => IsLoggedIn = false;

    public void ShareLink(string url, string title, string description, string? picture, Action<ServiceAnswer?> callback) =>
        callback(new("{}", Token: "post"));

    public void SignIn(bool isSilent, Action<bool> callback)
    {
        // A silent sign-in only tells the present state: false at first, true once LogIn,
        // Authenticate or a sign-in that isn't silent has set the flag, and false again after
        // LogOut.
        IsLoggedIn |= !isSilent;
        callback(IsLoggedIn);
    }

    public void GetServerCode(Action<string> callback) => callback(name);

    public void GetCode(Action<string?, string> callback) => callback(name, "");

    public void SignOut() => LogOut();

    public void SignIn(bool isQuick, Action<AppleCredential?, string> callback)
    {
        // The quick way fails each time, so that callers go through their path for a player who
        // must be asked. Neither way touches IsLoggedIn.
        if (isQuick) callback(null, "nobody has signed in yet");
        else callback(new(PlayerId, name, "", Encoding.UTF8.GetBytes(name), Encoding.UTF8.GetBytes(name)), "");
    }

    public void Authenticate(Action<bool>? callback)
    {
        IsLoggedIn = true;
        callback?.Invoke(true);
    }

    public void ReportScore(string leaderboard, long score, Action<bool> callback)
    {
        Scores[leaderboard] = score;
        callback(true);
    }

    public void ReportProgress(string achievement, double percent, Action<bool> callback)
    {
        _progress[achievement] = percent;
        callback(true);
    }

    /// <summary>
    /// Only 100 percent or more counts as achieved; achievements that were never reported are
    /// missing from the answer.
    /// </summary>
    public void LoadAchievements(Action<IReadOnlyDictionary<string, bool>> callback) =>
        callback(_progress.ToDictionary(entry => entry.Key, entry => entry.Value >= 100));
}
