using System.Globalization;

namespace Quillmoor.Server.Social;

/// <summary>
/// Walls, chats and lists of events: all of them are feeds, each known by its type and the id of whom or what it
/// belongs to. What is added is stored, and told at once to everybody who looks on.
/// </summary>
public sealed class Feeds
{
    const int MostEntries = 5000, MostInAMinute = 6;

    readonly GameServer _server;

    internal Feeds(GameServer server)
    {
        _server = server;
        foreach (var type in FeedRules.Types)
            server.Events.OpenChannels(type + ":", (user, channel) => FeedRules.MayRead(server, user, type, channel[(type.Length + 1)..]));
        server.Run(() => server.Database.Execute("DELETE FROM feeds WHERE type IN (?1, ?2, ?3)",
            FeedRules.TableChats, FeedRules.ShowdownEvents, FeedRules.ShowdownTalk)); // their tables are gone
        Voices = new Voices(server);
        _ = new FeedsApi(server, this, Voices);
        Rewards = new RewardFeeds(server, this);
        Notices = new Notices(server, this);
        _ = new HouseTalk(server, this);
        _ = new WorldNews(server, this);
        _ = new Career(server, this);
        _ = new HandTales(server, this);
        Added += server.Rooms.Hear;
        server.On<PlayerErased>(erased => _Forget(erased.User));
    }

    public RewardFeeds Rewards { get; }

    public Notices Notices { get; }

    internal Voices Voices { get; }

    /// <summary>Raised when somebody is about to read a feed.</summary>
    public event Action<string, string>? Opening;

    /// <summary>Raised with each new entry, when it is in its feed.</summary>
    public event Action<string, string, JsonObject>? Added;

    /// <summary>Puts an entry into a feed.</summary>
    /// <param name="type">The feed's type.</param>
    /// <param name="id">Whose feed it is.</param>
    /// <param name="author">Who wrote it or did it; "" for nobody.</param>
    /// <param name="content">All keys of the entry besides those that every entry has.</param>
    /// <param name="at">When it happened; now if nothing is said.</param>
    /// <param name="most">How many entries the feed keeps.</param>
    /// <returns>The entry as it is stored.</returns>
    public JsonObject Add(string type, string id, string author, JsonObject content, double? at = null, int most = MostEntries)
    {
        var entry = new JsonObject { ["f"] = author, ["t"] = (long)(at ?? _server.Now) };
        if (author == "") entry.Remove("f");
        foreach (var (key, value) in content) entry[key] = value?.DeepClone();

        // whoever reads his code there may add him; nobody may pass another's code off as his own
        if (type == FeedRules.Walls && author != "" && _server.Players.Info(author, "mcd") is { Length: > 0 } code
            && string.Concat(TextOf(entry).Where(char.IsAsciiDigit)) == code)
        {
            entry["mcd"] = code;
        }
        _server.Database.Execute("INSERT INTO feeds (type, id, entry) VALUES (?1, ?2, '')", type, id);
        entry["k"] = _server.Database.Get<long>("SELECT last_insert_rowid()").ToString(CultureInfo.InvariantCulture);
        Store(entry);
        _server.Database.Execute("""
            DELETE FROM feeds WHERE type = ?1 AND id = ?2 AND json_extract(entry, '$.stk') IS NOT 1
            AND k <= (SELECT k FROM feeds WHERE type = ?1 AND id = ?2 ORDER BY k DESC LIMIT 1 OFFSET ?3)
            """, type, id, most);
        _Tell(type, id, entry);
        Added?.Invoke(type, id, entry);
        return entry;
    }

    /// <summary>Puts a player's words into a feed. Who floods it goes on alone.</summary>
    internal JsonObject Post(string type, string id, string author, JsonObject words)
    {
        var latest = Latest(type, id, MostInAMinute);
        if (latest.Count == MostInAMinute && latest.All(entry => entry["f"]?.ToString() == author && _server.Now - TimeOf(entry) < 60))
            words["hfou"] = 1;
        return Add(type, id, author, words);
    }

    /// <summary>Notes in a feed that something has happened; the "t" of the facts names it.</summary>
    /// <inheritdoc cref="Add"/>
    public JsonObject Note(string type, string id, string author, JsonObject facts, double? at = null, int most = MostEntries) =>
        Add(type, id, author, new JsonObject { ["n"] = facts }, at, most);

    /// <summary>The entries of a feed that a player may see, oldest first.</summary>
    public JsonArray Get(string type, string id, string viewer)
    {
        Opening?.Invoke(type, id);

        // the house's past is told in any order
        return new([.. _All(type, id).Where(entry => !_IsHiddenFrom(viewer, entry)).OrderBy(TimeOf)]);
    }

    /// <summary>The latest entries of a feed, newest first.</summary>
    internal List<JsonObject> Latest(string type, string id, int count) => _server.Database.List(
        "SELECT entry FROM feeds WHERE type = ?1 AND id = ?2 ORDER BY k DESC LIMIT ?3",
        row => Json.Object(row.GetString(0))!, type, id, count);

    /// <summary>When an entry was added. What is of the future was written while the clock was ahead, and counts as long ago.</summary>
    internal double TimeOf(JsonObject entry) => (double)entry["t"]! is var time && time <= _server.Now ? time : 0;

    /// <summary>An entry of a feed, or null if it isn't there.</summary>
    internal JsonObject? Find(string type, string id, string key)
    {
        var entry = _server.Database.Get<string>("SELECT entry FROM feeds WHERE type = ?1 AND id = ?2 AND k = ?3", type, id, _Number(key));
        return entry is null ? null : Json.Object(entry);
    }

    /// <summary>Keeps a changed entry.</summary>
    internal void Store(JsonObject entry) =>
        _server.Database.Execute("UPDATE feeds SET entry = ?1 WHERE k = ?2", entry.ToJsonString(), _Number(entry["k"]!.ToString()));

    internal void Remove(string type, string id, string key) =>
        _server.Database.Execute("DELETE FROM feeds WHERE type = ?1 AND id = ?2 AND k = ?3", type, id, _Number(key));

    /// <summary>Ends a feed.</summary>
    internal void Clear(string type, string id) => _server.Database.Execute("DELETE FROM feeds WHERE type = ?1 AND id = ?2", type, id);

    /// <summary>Everybody whom entries name, as others see him.</summary>
    internal JsonArray People(IEnumerable<JsonNode?> entries) => _server.Players.Public(entries.SelectMany(_Named));

    /// <summary>What an entry says.</summary>
    internal static string TextOf(JsonObject entry) => Uri.UnescapeDataString(entry["m"]?.ToString() ?? "");

    /// <summary>What tells of somebody's words has them whole: with the ready line that each game shows in its own language.</summary>
    internal static JsonObject Quote(string code, JsonObject entry)
    {
        var facts = new JsonObject { ["t"] = code };
        foreach (var key in new[] { "m", "mu", "ln", "vid" }.Where(entry.ContainsKey)) facts[key] = entry[key]!.DeepClone();
        return facts;
    }

    static IEnumerable<string> _Named(JsonNode? entry)
    {
        var facts = entry?["n"];
        IEnumerable<string?> named =
        [
            entry?["f"]?.ToString(), facts?["ou"]?.ToString(), facts?["u"]?.ToString(),
            .. (facts?["winners"] as JsonObject ?? []).Select(winner => winner.Key),
            .. (facts?["sitngo_rewards"] as JsonObject ?? []).Select(place => place.Value?["uid"]?.ToString()),
        ];
        return named.OfType<string>();
    }

    static bool _IsHiddenFrom(string viewer, JsonObject entry) => entry["hfou"] is not null && entry["f"]?.ToString() != viewer;

    static long _Number(string key) => long.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1;

    List<JsonObject> _All(string type, string id) => _server.Database.List(
        "SELECT entry FROM feeds WHERE type = ?1 AND id = ?2 ORDER BY k", row => Json.Object(row.GetString(0))!, type, id);

    /// <summary>
    /// The feeds of a player who is gone end. In those of others his gifts wait on, and of what he said an empty place is left:
    /// the game shows there that he is gone.
    /// </summary>
    void _Forget(string user)
    {
        Voices.Forget(user);
        Notices.Forget(user);
        _server.Database.Execute("DELETE FROM blocked WHERE id = ?1 OR player = ?1", user);
        _server.Database.Execute("""
            DELETE FROM feeds WHERE id = ?1 OR (entry ->> 'f' = ?1 AND type <> ?2 AND (entry ->> 'm' IS NULL OR entry ->> 'hfou'));
            UPDATE feeds SET entry = json_object('k', entry ->> 'k', 'f', ?1, 't', entry ->> 't', 'm', '')
            WHERE entry ->> 'f' = ?1 AND type <> ?2;
            """, user, FeedRules.Gifts);
    }

    /// <summary>What only its author sees is told to him alone.</summary>
    void _Tell(string type, string id, JsonObject entry)
    {
        var told = new JsonObject { ["ty"] = type, ["to"] = id, ["nfo"] = entry.DeepClone(), ["_lsui"] = People([entry]) };
        if (entry["hfou"] is not null) _server.Events.ToPlayer(entry["f"]!.ToString(), "feed_update", told);
        else _server.Events.ToChannel($"{type}:{id}", "feed_update", told);
    }
}
