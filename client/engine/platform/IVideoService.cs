namespace Quillmoor.Engine.Platform;

/// <summary>What the network of advertisers tells of a video that was shown.</summary>
/// <param name="Placement">For what it was shown.</param>
/// <param name="Format">The kind of advertisement.</param>
/// <param name="Network">Whose video it was.</param>
/// <param name="Instance">The network's name for the place.</param>
/// <param name="Country">Where it was seen.</param>
/// <param name="Revenue">What it has earned, in dollars; none when the network doesn't say.</param>
public sealed record VideoImpression(string Placement, string Format, string Network, string Instance, string Country, double? Revenue);

/// <summary>Shows videos for a reward.</summary>
public interface IVideoService
{
    /// <summary>Raised for every video that is shown.</summary>
    event Action<VideoImpression>? Shown;

    /// <summary>
    /// Whether videos may be chosen by what the player likes. It hears this before it starts, and whenever he has changed his mind.
    /// </summary>
    void SetConsent(bool hasConsent);

    /// <summary>Ends with true when videos can be asked for.</summary>
    /// <param name="userId">Whose reward it will be.</param>
    /// <param name="isTest">For testers, who see no real videos until the next start of the game.</param>
    Task<bool> Start(string userId, bool isTest);

    /// <summary>Ends with true when a video is ready; false when there is none, or no more today.</summary>
    Task<bool> Load(string placement);

    /// <summary>Shows the video that is ready. Ends when it has closed, with true when the player has earned his reward.</summary>
    /// <param name="placement">For what it is shown.</param>
    /// <param name="token">The network hands it to the game's server.</param>
    Task<bool> Show(string placement, string token);

    /// <summary>False where a video that is closed early never ends.</summary>
    bool TellsWhenClosed => true;

    /// <summary>Lets testers look at the videos of each network.</summary>
    void ShowTests();
}

/// <summary>What the player has said about advertisements that know him.</summary>
public enum ConsentStatus { Unknown, NotRequired, Required, Obtained }

/// <summary>Asks the player where the law wants it, and keeps his answer.</summary>
public interface IConsentService
{
    /// <summary>After a no it is still <see cref="ConsentStatus.Required"/>.</summary>
    ConsentStatus Status { get; }

    /// <summary>Videos may be asked for: he has answered, whatever he has said, or needs not.</summary>
    bool CanRequestAds { get; }

    /// <summary>Finds out whether the player has to be asked. Ends with what went wrong, or null.</summary>
    /// <param name="testDevices">Devices that count as if they were where the law asks for it; none for players.</param>
    Task<string?> Update(IReadOnlyList<string>? testDevices);

    /// <summary>Asks him. Ends with what went wrong, or null.</summary>
    Task<string?> Ask();

    /// <summary>Forgets his answer.</summary>
    void Reset();
}
