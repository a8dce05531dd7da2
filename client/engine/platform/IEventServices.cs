namespace Quillmoor.Engine.Platform;

/// <summary>An outside service that gets every event of the game.</summary>
public interface IEventService
{
    /// <summary>Whether it may store anything on this device.</summary>
    void SetConsent(bool isGranted);

    void SetUser(string userId);

    void SetProperty(string name, string value);

    void Track(string name, IReadOnlyDictionary<string, string?> texts, IReadOnlyDictionary<string, double> numbers);
}

/// <summary>An outside service that gets the few events by which advertising is measured.</summary>
public interface IAppEventService
{
    /// <summary>It takes events now.</summary>
    bool IsReady { get; }

    void Start(Action whenReady);

    /// <summary>The game has been opened.</summary>
    /// <param name="isTrackingAllowed">Whether the player may be recognised in other programs.</param>
    void Activate(bool isTrackingAllowed);

    void Track(string name, double valueToSum, IReadOnlyDictionary<string, object> parameters);
}
