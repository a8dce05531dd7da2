namespace Quillmoor.Net;

/// <summary>What one message of the server has told of the game.</summary>
/// <param name="reply">The reply that it is; none for an event, which nobody has asked for.</param>
public sealed class News(IOResponse? reply)
{
    readonly Dictionary<string, JsonNode> _read = [];

    /// <summary>The path that was called; none for an event.</summary>
    public string? Path => reply?.orgOptions.ApiPath;

    /// <summary>What was sent there.</summary>
    public IReadOnlyDictionary<string, string?> Parameters => reply?.orgOptions.originalRequestParams ?? [];

    internal bool IsRefused { get; private set; }

    /// <summary>What it has told under a key that somebody reads.</summary>
    public JsonNode? this[string key] => _read.GetValueOrDefault(key);

    /// <summary>Nothing else that the message says of the player counts, and nobody hears of it.</summary>
    public void Refuse() => IsRefused = true;

    internal void Add(string key, JsonNode value) => _read[key] = value;
}
