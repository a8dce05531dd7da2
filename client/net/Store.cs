namespace Quillmoor.Net;

/// <summary>Something that the server tells of, such as a club. There is one object of it for the whole game.</summary>
public interface IShared
{
    /// <summary>The server has told something new about it. Told once for each message, when all of it is in place.</summary>
    Change Changed { get; }
}

/// <summary>
/// All things of a kind that the server has told of, each once. News are filled into them in place, so that whatever shows
/// one stays right; it follows <see cref="IShared.Changed"/>.
/// </summary>
/// <param name="create">Makes one that nobody has told of yet, from its id.</param>
public sealed class Store<T>(Func<string, T> create) where T : class, IShared
{
    readonly OrderedDictionary<string, T> _all = [];

    /// <summary>In the order in which they were first told of.</summary>
    public IReadOnlyList<T> All => _all.Values;

    /// <summary>Any of them has changed, or there is a new one.</summary>
    public Change Changed { get; } = new();

    /// <summary>The one of that id, when it is known here; nobody is asked.</summary>
    public T? Get(string? id) => id is null ? null : _all.GetValueOrDefault(id);

    /// <summary>The one of that id; empty as long as nobody has told of it.</summary>
    public T GetOrAdd(string id)
    {
        if (Get(id) is not { } one) Add(id, one = create(id));
        return one;
    }

    /// <summary>Takes the place of the one that was known by that id.</summary>
    public void Add(string id, T one) => _all[id] = one;

    /// <summary>Fills a list of news into those that they are about. What has no id, or isn't an object, is passed over.</summary>
    /// <param name="news">What the server has sent; anything but a list is none.</param>
    /// <param name="idKey">The member of an entry that tells its id.</param>
    /// <param name="fill">Takes over what an entry tells.</param>
    /// <param name="isOpen">False for one that others keep up to date: it is left as it is.</param>
    public void Fill(JsonNode? news, string idKey, Action<T, JsonObject> fill, Func<T, bool>? isOpen = null)
    {
        foreach (var data in (news as JsonArray ?? []).OfType<JsonObject>())
        {
            if (data.Text(idKey) is not { Length: > 0 } id) continue;
            var one = GetOrAdd(id);
            if (isOpen?.Invoke(one) == false) continue;
            fill(one, data);
            Note(one);
        }
    }

    /// <summary>Something has changed about it: all who follow it hear so once, when the whole message is read.</summary>
    public void Note(T one)
    {
        SharedState.Tell(one.Changed);
        SharedState.Tell(Changed);
    }
}
