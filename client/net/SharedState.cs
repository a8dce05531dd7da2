namespace Quillmoor.Net;

/// <summary>
/// Any message of the server, a reply or an event, may bring news of any part of the game under a key such as "_lsui".
/// Each part says once which keys are its own; nobody else looks at them.
/// </summary>
public static class SharedState
{
    static readonly OrderedDictionary<string, Action<JsonNode>> _readers = [];

    /// <summary>From now on this reads the key, in the order in which the keys were first named.</summary>
    public static void On(string key, Action<JsonNode> read) => _readers[key] = read;

    public static void Take(JsonObject message)
    {
        foreach (var (key, read) in _readers.ToArray())
        {
            if (message[key] is { } news) ErrorTrace.TellAll($"The news {key}", read, reader => reader(news));
        }
    }
}
