namespace Quillmoor.Social;

/// <summary>Something in a feed: what somebody wrote, what happened, or a reward that waits. A change makes a new one.</summary>
public sealed record FeedEntry
{
    /// <summary>Unique in its feed: two entries with one key are the same.</summary>
    public required string Key { get; init; }

    /// <summary>Who wrote it or did it; "" for nobody.</summary>
    public string Author { get; init; } = "";

    /// <summary>In seconds of the server's clock.</summary>
    public double Time { get; init; }

    /// <summary>What was written, as it was sent: escaped for an address.</summary>
    public string Message { get; init; } = "";

    /// <summary>
    /// The set and number of a ready line, such as "THANKS:2", which everybody reads in his own language; "" for free words.
    /// </summary>
    public string ReadyLine { get; init; } = "";

    /// <summary>What happened. Its key "t" says what kind of event or reward it is.</summary>
    public JsonObject? Facts { get; init; }

    public bool IsPinned { get; init; }

    /// <summary>Everybody but the author doesn't see it.</summary>
    public bool IsForAuthorOnly { get; init; }

    /// <summary>Who has reported it; null as long as nobody has.</summary>
    public IReadOnlyList<string>? Reporters { get; init; }

    /// <summary>The player reads it although it was reported.</summary>
    public bool IsOpened { get; init; }

    /// <summary>The club of a post that invites to it.</summary>
    public string ClanId { get; init; } = "";

    /// <summary>The author has written his own buddy code: the server has checked it. 0 for no code.</summary>
    public long AuthorsCode { get; init; }

    public string VoiceId { get; init; } = "";

    public double VoiceSeconds { get; init; }

    /// <summary>The reward was taken.</summary>
    public bool IsCollected { get; init; }

    public string? EventCode => Facts.Text("t");

    /// <summary>The server has told the same again.</summary>
    public bool IsSameAs(FeedEntry other) => this with { Facts = other.Facts, Reporters = other.Reporters } == other
        && JsonNode.DeepEquals(Facts, other.Facts) && (Reporters ?? []).SequenceEqual(other.Reporters ?? []);

    /// <summary>None for something that has no key: nothing could be done with it.</summary>
    public static FeedEntry? Read(JsonNode? node)
    {
        if (node is not JsonObject data || data.Text("k", "") is not { Length: > 0 } key) return null;
        var shaped = data.Text("mu", "");
        return new FeedEntry
        {
            Key = key,
            Author = data.Text("f", ""),
            Time = data.Double("t", 0),
            Message = shaped.Length > 0 ? shaped : data.Text("m", ""),
            ReadyLine = data.Text("ln", ""),
            Facts = data["n"] as JsonObject,
            IsPinned = data.Long("stk", 0) == 1,
            IsForAuthorOnly = data.Long("hfou", 0) == 1,
            Reporters = (data["reported_by"] as JsonArray)?.Select(JsonFields.ToText).OfType<string>().ToArray(),
            ClanId = data.Text("clid", ""),
            AuthorsCode = data.Long("mcd", 0),
            VoiceId = data.Text("vid", ""),
            VoiceSeconds = data.Double("vdl", 0),
            IsCollected = data.ContainsKey("_c"),
        };
    }
}
