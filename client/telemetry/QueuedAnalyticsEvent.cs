namespace Quillmoor.Telemetry;

/// <summary>An event that waits until the player has accepted the privacy policy.</summary>
public sealed class QueuedAnalyticsEvent(string name, Dictionary<string, string?> parameters, Dictionary<string, double> numbers)
{
    public string eventName { get; } = name;

    public Dictionary<string, string?> eventParams { get; } = new(parameters);

    public Dictionary<string, double> eventParamsNumeric { get; } = new(numbers);
}
