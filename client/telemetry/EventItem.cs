namespace Quillmoor.Telemetry;

/// <summary>An event on its way to the analytics server.</summary>
public sealed class EventItem
{
    /// <summary>This computer's time of the event, in microseconds since 1970.</summary>
    public long clientTimestamp;

    public JsonObject data { get; } = [];
}
