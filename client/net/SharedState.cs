namespace Quillmoor.Net;

/// <summary>
/// Any message of the server, a reply or an event, may bring news of any part of the game under a key such as "_lsui".
/// Each part says once which keys are its own; nobody else reads them. Who only wants to know what has changed waits for
/// <see cref="Applied"/>.
/// </summary>
public static partial class SharedState
{
    static readonly OrderedDictionary<string, Action<JsonNode, News>> _ownReaders = [], _readers = [];

    static readonly HashSet<Change> _changes = [];

    static News? _current;

    /// <summary>
    /// There is a new line to the server, and nobody tells what has happened before: who follows something asks for it again.
    /// </summary>
    public static Change AskAgain { get; internal set; } = new();

    /// <summary>Told once for each message, when all that it tells is in place.</summary>
    public static Change<News> Applied { get; } = new();

    internal static IEnumerable<string> Keys => [.. _ownReaders.Keys, .. _readers.Keys];

    /// <summary>From now on this reads the key, in the order in which the keys were first named.</summary>
    public static void On(string key, Action<JsonNode, News> read) => _readers[key] = read;

    /// <inheritdoc cref="On(string, Action{JsonNode, News})"/>
    public static void On(string key, Action<JsonNode> read) => On(key, (value, _) => read(value));

    /// <summary>The same for a key that is about the signed-in player. These come first: all others find him up to date.</summary>
    public static void OnOwn(string key, Action<JsonNode, News> read) => _ownReaders[key] = read;

    /// <inheritdoc cref="OnOwn(string, Action{JsonNode, News})"/>
    public static void OnOwn(string key, Action<JsonNode> read) => OnOwn(key, (value, _) => read(value));

    /// <summary>Takes in a reply, or an event that is for this player alone.</summary>
    /// <param name="message">All of it.</param>
    /// <param name="reply">The reply that it is, if any.</param>
    /// <param name="handle">
    /// Does what else the message asks for. All that it tells is in place then, and nobody has heard of it yet.
    /// </param>
    public static void Take(JsonObject message, IOResponse? reply = null, Action? handle = null) =>
        _Take(message, reply, isForPlayer: true, handle);

    /// <summary>Takes in an event that others get as well: what it says of "the player" would be about somebody else.</summary>
    /// <inheritdoc cref="Take"/>
    public static void TakeFromRoom(JsonObject message, Action? handle = null) => _Take(message, null, isForPlayer: false, handle);

    /// <summary>Tells it once, when all that the running message tells is in place; at once where no message is read.</summary>
    public static void Tell(Change change)
    {
        _changes.Add(change);
        if (_current is null) _TellChanges();
    }

    static void _Take(JsonObject message, IOResponse? reply, bool isForPlayer, Action? handle)
    {
        var isWithin = _current is not null; // news within news, as in "_lupdates": they are told together
        var news = _current ??= new News(reply);
        try
        {
            if (isForPlayer) _Read(message, news, _ownReaders.ToArray().TakeWhile(_ => !news.IsRefused));
            _Read(message, news, _readers.ToArray());
            handle?.Invoke();
        }
        finally
        {
            if (!isWithin) _current = null;
        }
        if (isWithin || news.IsRefused) return;
        _TellChanges();
        if (isForPlayer && _IsHeld(news)) _untold.Enqueue(() => Applied.Tell(news));
        else Applied.Tell(news);
    }

    static void _TellChanges()
    {
        Change[] changes = [.. _changes];
        _changes.Clear();
        foreach (var change in changes) change.Tell();
    }

    static void _Read(JsonObject message, News news, IEnumerable<KeyValuePair<string, Action<JsonNode, News>>> readers)
    {
        foreach (var (key, read) in readers)
        {
            if (message[key] is not { } value) continue;
            news.Add(key, value);
            ErrorTrace.TellAll($"The news {key}", read, reader => reader(value, news));
        }
    }
}
