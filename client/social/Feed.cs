namespace Quillmoor.Social;

/// <summary>The entries of one feed in the order in which they are shown: the newest first, each of them once.</summary>
public sealed class Feed
{
    readonly List<FeedEntry> _early = [];
    List<FeedEntry> _entries = [];

    public IReadOnlyList<FeedEntry> Entries => _entries;

    /// <summary>False until the server has told what is in the feed.</summary>
    public bool IsLoaded { get; private set; }

    public bool HasRewardsToCollect => _entries.Exists(entry => !entry.IsCollected);

    /// <summary>
    /// Takes what the server has, oldest first. What came live while it was on its way isn't lost, and what hasn't changed keeps its row.
    /// </summary>
    public void Load(JsonArray oldestFirst, bool pinnedFirst)
    {
        var newestFirst = oldestFirst.Select(FeedEntry.Read).OfType<FeedEntry>().Reverse().DistinctBy(entry => entry.Key);
        _entries = [.. newestFirst.Select(entry => Find(entry.Key) is { } known && known.IsSameAs(entry) ? known : entry)];
        IsLoaded = true;
        if (pinnedFirst) _GroupPinned();
        foreach (var entry in _early) Add(entry);
        _early.Clear();
    }

    /// <summary>Puts a new entry on top. False when it is there already, or when the feed isn't.</summary>
    public bool Add(FeedEntry entry)
    {
        if (!IsLoaded) _early.Add(entry);
        if (!IsLoaded || Find(entry.Key) is not null) return false;
        _entries.Insert(0, entry);
        return true;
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
