namespace Quillmoor.Server.Social;

/// <summary>
/// What others did that concerns a player, and his prizes: it waits in a list of his own, and the bell counts what he hasn't
/// read.
/// </summary>
public sealed class Notices
{
    const string Type = "notifications", LastRead = "_ntr";
    const int LongestMessage = 200, MostCompared = 50;

    // what a club has noted about a member, and what he reads of it
    static readonly Dictionary<string, string> _ofMembers = new() { ["cljn"] = "clra", ["clko"] = "clkon", ["clrnk"] = "clrc" };

    // what all members read of
    static readonly HashSet<string?> _ofAll = ["clend_wl", "cldb"];

    readonly GameServer _server;
    readonly Feeds _feeds;

    internal Notices(GameServer server, Feeds feeds)
    {
        (_server, _feeds) = (server, feeds);
        feeds.Added += _Hear;
        feeds.Opening += _Read;
        server.SigningIn += (user, reply) => (reply.Json["_lat"] as JsonObject)?.Add("n", _Unread(user));
        server.Events.Come += (user, news) => news["_lat"]!["n"] = _Unread(user);
    }

    /// <summary>Adds something to a player's list. The house reads none.</summary>
    /// <param name="user">The player.</param>
    /// <param name="from">Who did it; "" for nobody.</param>
    /// <param name="facts">What it was; its "t" names the event.</param>
    /// <param name="once">For how long the same isn't told again.</param>
    /// <param name="at">When it happened; now if nothing is said.</param>
    public void Add(string user, string from, JsonObject facts, TimeSpan once = default, double? at = null)
    {
        if (HousePlayer.IsOne(user) || !_server.Players.IsThere(user)
            || once > TimeSpan.Zero && _IsTold(user, from, facts, since: _server.Now - once.TotalSeconds))
        {
            return;
        }
        _feeds.Note(Type, user, from, facts, at);
        _TellCount(user);
    }

    /// <summary>Nobody reads any more what a player did who is gone.</summary>
    internal void Forget(string user)
    {
        var readers = _server.Database.List(
            "DELETE FROM feeds WHERE type = ?1 AND entry ->> 'f' = ?2 RETURNING id", row => row.GetString(0), Type, user);
        foreach (var reader in readers.Distinct()) _TellCount(reader);
    }

    /// <summary>True while a player hasn't read of something of this kind.</summary>
    internal bool IsWaiting(string user, string code) => _server.Database.Get<long>("""
        SELECT count(*) FROM feeds WHERE type = ?1 AND id = ?2 AND k > ?3 AND json_extract(entry, '$.n.t') = ?4
        """, Type, user, _server.Players.Number(user, Part.Info, LastRead), code) > 0;

    bool _IsTold(string user, string from, JsonObject facts, double since) => _feeds.Latest(Type, user, MostCompared)
        .Exists(told => _feeds.TimeOf(told) > since && told["f"]?.ToString() == from && JsonNode.DeepEquals(told["n"], facts));

    void _Hear(string type, string id, JsonObject entry)
    {
        var author = entry["f"]?.ToString() ?? "";
        var facts = entry["n"] as JsonObject;
        if (type == FeedRules.Walls && author != id && entry["m"] is { } message && entry["hfou"] is null
            && !HousePlayer.IsOne(id) && _server.Players.IsThere(id)
            && !_server.Events.Hears(id, $"{type}:{id}")) // who looks on has read it
        {
            Add(id, author, Feeds.Quote("cmt", entry));
            _TellComment(id, author, Uri.UnescapeDataString(message.ToString()));
        }
        else if (type == FeedRules.ClanEvents && facts?["ou"]?.ToString() is { } member && member != author
            && _ofMembers.TryGetValue(facts["t"]!.ToString(), out var code))
        {
            var told = facts.DeepClone().AsObject();
            told["t"] = code;
            Add(member, author, told);
        }
        else if (type == FeedRules.ClanEvents && _ofAll.Contains(facts?["t"]?.ToString()))
        {
            foreach (var one in _server.Clans.Members(id).Where(one => one.User != author))
                Add(one.User, author, facts!.DeepClone().AsObject(), at: (long)entry["t"]!);
        }
        else if (FeedRules.IsReward(type) && facts is not null)
        {
            Add(id, author == "" ? id : author, facts.DeepClone().AsObject(), at: (long)entry["t"]!);
        }
    }

    void _TellComment(string user, string author, string text) =>
        _server.Events.Show(user, author, new JsonObject { ["t"] = "cmt" }, new JsonObject
        {
            ["_lat"] = _Count(user),
            ["m"] = $"{_server.Players.Info(author, "n")}: {string.Concat(text.EnumerateRunes().Take(LongestMessage))}",
        });

    /// <summary>He has looked: all that is there counts as read.</summary>
    void _Read(string type, string user)
    {
        if (type != Type || _Unread(user) == 0) return;
        var last = _server.Database.Get<long>("SELECT max(k) FROM feeds WHERE type = ?1 AND id = ?2", Type, user);
        _server.Players.Set(user, Part.Info, LastRead, last);
        _TellCount(user);
    }

    void _TellCount(string user) => _server.Events.ToPlayer(user, "user_update", new JsonObject { ["_lat"] = _Count(user) });

    JsonObject _Count(string user) => new() { ["n"] = _Unread(user) };

    /// <summary>Without badges, which are shown when they are earned: among many of them nobody would see a gift.</summary>
    long _Unread(string user) => _server.Database.Get<long>("""
        SELECT count(*) FROM feeds WHERE type = ?1 AND id = ?2 AND k > ?3 AND json_extract(entry, '$.n.t') IS NOT 'ach'
        """, Type, user, _server.Players.Number(user, Part.Info, LastRead));
}
