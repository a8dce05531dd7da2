/*
 * Answers the game's feed calls. The constructor registers a handler for each; a handler reads the
 * feed's type and id from the call, asks FeedRules whether the player may do it, and then works
 * through Feeds or the blocked table. Deleting, reporting and pinning share _Change, which finds
 * the entry and hands it to a function that returns a refusal code, or null when done. Messages
 * are stored percent-encoded, as they were sent, and decoded here just for the checks.
 */
using System.Globalization;
using System.Text;

namespace Quillmoor.Server.Social;

/// <summary>What players do with feeds: read, write, pin, report and block.</summary>
sealed class FeedsApi
{
    const int LongestPost = 500;

    readonly GameServer _server;
    readonly Feeds _feeds;
    readonly Voices _voices;

    public FeedsApi(GameServer server, Feeds feeds, Voices voices)
    {
        (_server, _feeds, _voices) = (server, feeds, voices);
        server.Api.Add("feed/get_feeds", _Get);
        server.Api.Add("feed/add_feed", _Add);
        server.Api.Add("feed/delete_feed", call => _Change(call, _Delete));
        server.Api.Add("feed/report", call => _Change(call, _Report));
        server.Api.Add("feed/make_sticky", call => _Change(call, _Pin));
        // _Block fills ?1 to ?3 with type, id and the other player, so both statements must keep
        // this order.
        server.Api.Add("feed/block_user", call => _Block(call, "INSERT OR IGNORE INTO blocked (type, id, player) VALUES (?1, ?2, ?3)"));
        server.Api.Add("feed/unblock_user", call => _Block(call, "DELETE FROM blocked WHERE type = ?1 AND id = ?2 AND player = ?3"));
        server.Api.Add("feed/get_blocked_list", _GetBlocked);
        server.SigningIn += (user, reply) => reply.With("blocked", new JsonArray([.. FeedRules.Blocked(server, FeedRules.Walls, user)]));
    }

    Reply _Get(Call call)
    {
        var (type, id) = (call.Text("type"), call.Text("touid"));
        if (!FeedRules.MayRead(_server, call.User, type, id)) return Reply.Error("rdne");
        var entries = _feeds.Get(type, id, call.User);
        return Reply.Ok().With(type, entries).With("_lsui", _feeds.People(entries));
    }

    Reply _Add(Call call)
    {
        var (type, id) = (call.Text("type"), call.Text("touid"));
        if (FeedRules.WhyNot(_server, call.User, type, id) is { } refusal) return Reply.Error(refusal, type);
        var text = Uri.UnescapeDataString(call.Text("m"));
        var spoken = call.File is { } file && FeedRules.MaySpeak(type) ? _voices.LengthOf(file) : null;
        // Text doesn't rescue a file that gives no length: spoken is null while call.File isn't,
        // so the post is refused. With a usable recording the text may be empty.
        var saysSomething = spoken is not null || call.File is null && !_IsEmpty(text);
        if (!saysSomething || _IsTooLong(text) || _IsTooLong(Uri.UnescapeDataString(call.Text("mu")))) return Reply.Error("fl");
        // Looks at the wall's newest entry only: A after A is refused, but A, B, A passes. Both
        // sides are compared percent-encoded.
        if (type == FeedRules.Walls && _feeds.Latest(type, id, 1) is [var last]
            && _IsBy(last, call.User) && last["m"]?.ToString() == call.Text("m"))
        {
            return Reply.Error("fdexists");
        }
        var content = new JsonObject { ["m"] = call.Text("m") };
        if (call.Text("mu") != "") content["mu"] = call.Text("mu");

        // clubs introduce themselves there
        if (id == _server.Catalogue.Setting("CLANSHOUTUID") && _server.Clans.Of(call.User) is { } member) content["clid"] = member.Clan;
        if (spoken is not { } length) return Reply.Ok().With("nfo", _feeds.Post(type, id, call.User, content));
        (content["vid"], content["vdl"]) = (Voices.NewId(), Math.Round(length, 2));
        var entry = _feeds.Post(type, id, call.User, content);
        _voices.Keep(entry, call.File!);
        return Reply.Ok().With("nfo", entry);
    }

    /// <summary>What is done with one entry: it must be there, and in a feed that the player sees.</summary>
    Reply _Change(Call call, Func<Call, JsonObject, string?> change)
    {
        var (type, id) = (call.Text("type"), call.Text("touid"));
        // An unreadable feed and a missing entry get the same code, so the reply doesn't tell
        // which it was.
        if (!FeedRules.MayRead(_server, call.User, type, id) || _feeds.Find(type, id, call.Text("k")) is not { } entry)
            return Reply.Error("rdne");
        return change(call, entry) is { } refusal ? Reply.Error(refusal) : Reply.Ok();
    }

    string? _Delete(Call call, JsonObject entry)
    {
        if (!_IsBy(entry, call.User) && !FeedRules.IsOwner(_server, call.User, call.Text("type"), call.Text("touid"))) return "ign";
        _feeds.Remove(call.Text("type"), call.Text("touid"), call.Text("k"));
        return null;
    }

    string? _Report(Call call, JsonObject entry)
    {
        if (_IsBy(entry, call.User) || !FeedRules.MayReport(_server, call.User, call.Text("type"), call.Text("touid"))) return "ign";
        var reporters = entry["reported_by"] as JsonArray ?? [];
        // Each reporter is listed once; a second report stores nothing and still succeeds.
        if (reporters.All(user => user!.ToString() != call.User))
        {
            reporters.Add((JsonNode)call.User);
            // A JsonNode can have only one parent. The clone has none, so it can be assigned
            // whether the list was new or came out of the entry.
            entry["reported_by"] = reporters.DeepClone();
            _feeds.Store(entry);
        }
        return null;
    }

    string? _Pin(Call call, JsonObject entry)
    {
        if (!FeedRules.IsOwner(_server, call.User, call.Text("type"), call.Text("touid"))) return "ign";
        entry["stk"] = call.Text("sticky") == "1" ? 1 : 0;
        _feeds.Store(entry);
        return null;
    }

    /// <summary>A player decides about his own wall and that of a club which he runs.</summary>
    Reply _Block(Call call, string sql)
    {
        var other = call.Text("ouid");
        if (!FeedRules.IsOwner(_server, call.User, call.Text("type"), call.Text("touid"))
            || other == call.User || !_server.Players.Exists(other))
        {
            return Reply.Error("ign");
        }
        _server.Database.Execute(sql, call.Text("type"), call.Text("touid"), other);
        return Reply.Ok();
    }

    Reply _GetBlocked(Call call)
    {
        // touid counts only for clan walls; any other type means the caller's own wall.
        var isOfClub = call.Text("type") == FeedRules.ClanWalls;
        var (type, id) = isOfClub ? (FeedRules.ClanWalls, call.Text("touid")) : (FeedRules.Walls, call.User);
        // Who doesn't own the club's wall gets an empty list, not an error.
        JsonNode[] blocked = FeedRules.IsOwner(_server, call.User, type, id) ? [.. FeedRules.Blocked(_server, type, id)] : [];
        return Reply.Ok()
            .With("blocked", new JsonArray(blocked))
            .With("_lsui", _server.Players.Public(blocked.Select(user => user.ToString())));
    }

    /// <summary>Whether a message, percent-encoded as it is posted, says something and isn't too long.</summary>
    internal static bool IsFit(string message) => Uri.UnescapeDataString(message) is var text && !_IsEmpty(text) && !_IsTooLong(text);

    /// <summary>Also letters without any width show nothing.</summary>
    static bool _IsEmpty(string text) => text.EnumerateRunes().All(rune => Rune.IsWhiteSpace(rune)
        || Rune.GetUnicodeCategory(rune) is UnicodeCategory.Format or UnicodeCategory.Control);

    /// <summary>
    /// Length is counted in text elements, so an emoji joined from several counts once. The first
    /// test caps the chars behind them at 2000 and spares the slower count: 250 family emojis of 8
    /// chars each pass, 251 don't, though they are only 251 elements.
    /// </summary>
    static bool _IsTooLong(string text) => text.Length > LongestPost * 4 || new StringInfo(text).LengthInTextElements > LongestPost;

    static bool _IsBy(JsonObject entry, string user) => entry["f"]?.ToString() == user;
}
