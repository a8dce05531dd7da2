namespace Quillmoor.Social;

/// <summary>The entries of one feed in the order in which they are shown: the newest first, each of them once.</summary>
public sealed class Feed
{
    /// <summary>Came live since the feed was asked for: the answer may not have them.</summary>
    readonly HashSet<string> _live = [];
    List<FeedEntry> _entries = [];

    /// <summary>None until the server has told what is in the feed.</summary>
    public IReadOnlyList<FeedEntry> Entries => IsLoaded ? _entries : [];

    /// <summary>False until the server has told what is in the feed.</summary>
    public bool IsLoaded { get; private set; }

    public bool HasRewardsToCollect => Entries.Any(entry => !entry.IsCollected);

    /// <summary>The server is being asked for all that is in the feed.</summary>
    public void Await() => _live.Clear();

    /// <summary>
    /// Takes what the server has, oldest first. What came live while it was on its way isn't lost, and what hasn't changed keeps its row.
    /// </summary>
    public void Load(JsonArray oldestFirst, bool pinnedFirst)
    {
        var newestFirst = oldestFirst.Select(FeedEntry.Read).OfType<FeedEntry>().Reverse().DistinctBy(entry => entry.Key);
        FeedEntry[] live = [.. _entries.Where(entry => _live.Contains(entry.Key))];
        _entries = [.. newestFirst.Select(entry => Find(entry.Key) is { } known && known.IsSameAs(entry) ? known : entry)];
        IsLoaded = true;
        if (pinnedFirst) _GroupPinned();
        _entries.InsertRange(0, live.Where(entry => Find(entry.Key) is null));
    }

    /// <summary>Puts a new entry on top. False when it is there already, or when the feed isn't.</summary>
    public bool Add(FeedEntry entry)
    {
        if (Find(entry.Key) is not null) return false;
        _live.Add(entry.Key);
        _entries.Insert(0, entry);
        return IsLoaded;
    }

    public FeedEntry? Find(string key) => _entries.Find(entry => entry.Key == key);

    public int IndexOf(string key) => _entries.FindIndex(entry => entry.Key == key);

    public void Remove(string key) => _entries.RemoveAll(entry => entry.Key == key);

    /// <summary>Takes the new form of an entry that is there.</summary>
    public void Replace(FeedEntry entry)
    {
        if (IndexOf(entry.Key) is >= 0 and var index) _entries[index] = entry;
    }

    /// <summary>Notes that a player has reported an entry.</summary>
    public void Report(string key, string userId)
    {
        if (Find(key) is { } entry) Replace(entry with { Reporters = [.. entry.Reporters ?? [], userId], IsOpened = false });
    }

    /// <summary>Notes that the player wants to read an entry that was reported.</summary>
    public void Open(string key)
    {
        if (Find(key) is { } entry) Replace(entry with { IsOpened = true });
    }

    public void Pin(string key, bool isPinned)
    {
        if (Find(key) is not { } entry) return;
        Replace(entry with { IsPinned = isPinned });
        _GroupPinned();
    }

    void _GroupPinned() => _entries = [.. _entries.OrderBy(entry => !entry.IsPinned)];
}
