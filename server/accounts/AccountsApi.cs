/*
 * Signs players in, creates them at their first login, and answers calls about settings, login
 * details, profiles and whereabouts. The constructor registers the handlers; _SignIn checks the
 * login, finds or makes the player, notes the session and builds the full state for the game. The
 * session tables live in memory: _StartSession fills them and _TellIfReplaced, which runs on
 * answered calls, reads them. Setting changes pass through _IsLatest, which keeps the last call
 * number for each player and setting.
 */
using System.Globalization;
using System.Security.Cryptography;

namespace Quillmoor.Server;

/// <summary>Signing in, settings, and what players see of each other.</summary>
sealed class AccountsApi
{
    const long SecondsToBeMissed = 7 * 86_400;
    /// <summary>
    /// Further players and longer login details are cut off, while a setting that is too long is
    /// ignored.
    /// </summary>
    const int MostPlayersAtOnce = 200, LongestSetting = 200;

    /// <summary>A session that a newer one has replaced may still have calls on their way.</summary>
    const double SecondsToEnd = 10;

    static readonly (string Stat, long Amount)[] _start =
    [
        ("l", 1), ("xp", 0), ("c", 0), ("sc", 0), ("slc", 5), ("spc", 3), ("ptc", 0),
        ("hpc", 0), ("wc", 0), ("bw", 0), ("mc", 0), ("pdc", 1),
    ];

    readonly GameServer _server;
    readonly Players _players;

    // by player: the session that signed in last, and when the others were replaced
    readonly Dictionary<string, string> _sessions = [];
    /// <summary>
    /// An entry stays until the same session signs in again.
    /// </summary>
    readonly Dictionary<(string User, string Session), double> _replaced = [];

    /// <summary>By player and setting: the call that has changed it last.</summary>
    readonly Dictionary<(string User, string Key), (string Session, int Number)> _changes = [];

    public AccountsApi(GameServer server)
    {
        (_server, _players) = (server, server.Players);
        server.Api.AddForAnyone("accounts/get_temp_uidkey", call =>
            Reply.Ok().With("UIDKey", RandomNumberGenerator.GetHexString(40, lowercase: true)));
        server.Api.AddForGame("user/get", _SignIn);
        server.Api.Add("socket_server/get_host", call => Reply.Ok().With("host", call.Server));
        server.Api.Add("accounts/update_info", _UpdateLogin);
        server.Api.Add("settings/set", _Set);
        server.Api.Add("user/skip_tutorial", call =>
        {
            _players.Set(call.User, Part.Info, "skptt", 1);
            return Reply.Ok();
        });
        server.Api.Add("user/get_shared", call =>
            Reply.Ok().With("_lsui", _players.Public(call.Text("uids").Split(',').Take(MostPlayersAtOnce))));
        server.Api.Add("user/get_profile_data", _ShowProfile);
        server.Api.Add("user/get_live_info", _ShowWhereabouts);
        server.Api.Answered += _TellIfReplaced;
        server.Events.Gone += _players.NoteSeen;
    }

    /// <summary>
    /// The order matters: waits are ended and times stored before the parts are read for the reply,
    /// so that the game gets the state as it is after signing in.
    /// </summary>
    Reply _SignIn(Call call)
    {
        if (_server.Logins.Check(call.Text("UIDKey")) is not { } login) return Reply.Error("insig");
        var known = _server.Logins.PlayerOf(login);
        var user = known ?? Create(login);
        _StartSession(user, call.Text("__s"));
        var now = (long)_server.Now;
        // This has to be read before "tla" is overwritten below. A new player got the present time
        // from Create, so he does not count as missed.
        var last = _players.Number(user, Part.Info, "tla");
        _players.CountDay(user);
        _EndLongWaits(user, now);
        if (now > last + SecondsToBeMissed) _players.Set(user, Part.Info, "wbbs", 1); // the welcome-back bonus is open
        _players.Set(user, Part.Info, "tla", now);
        _server.Logins.SetUsed(login, now);

        var reply = Reply.Ok()
            .With("server_time", now)
            .With("_auth", new JsonObject { ["u"] = user, ["t"] = _server.Logins.MakeToken(user), ["u1"] = user, ["UIDKey"] = login })
            .With("uid", user)
            .With("info", _players.Get(user, Part.Info))
            .With("stats", _players.Get(user, Part.Stats))
            .With("settings", _players.Get(user, Part.Settings))
            .With("offers", _players.Get(user, Part.Offers))
            .With("inventory", _players.Get(user, Part.Inventory))
            .With("achievements", _players.Achievements(user))
            .With("accounts", _server.Logins.Of(user))
            .With("likes", LikesApi.GivenBy(_server, user))
            .With("host", call.Server);
        if (known is null) reply.With("new_install", 1);
        // The reply already holds the full parts, so the changes noted up to here are dropped.
        // This has to come before CompleteSignIn, whose own changes are then moved into the reply
        // below.
        _ = _players.TakeChanges(user); // he has them all
        _server.CompleteSignIn(user, reply);
        _players.MoveChanges(user, reply.Json); // what he is given as he comes
        return reply;
    }

    /// <summary>
    /// What he has taken while the clock was ahead counts as taken now: nothing stays closed to him until it is so late again.
    /// </summary>
    void _EndLongWaits(string user, long now)
    {
        foreach (var (offer, time) in _players.Get(user, Part.Offers))
        {
            var comesBack = _server.Catalogue.Get($"item:{offer}")?.Number("C", "rgi") > 0; // of others the end may be kept
            // If he claimed at 5000 while the clock ran ahead and it now says 3000, the claim is
            // moved to 3000 and the pause runs from there.
            if (comesBack && (long)time! > now) _players.Set(user, Part.Offers, offer, now);
        }
        if (_players.Number(user, Part.Info, "lgft") > now) _players.Set(user, Part.Info, "lgft", now);
        VideoRewards.EndLongWait(_server, user);
    }

    /// <summary>Makes a new player for a login.</summary>
    internal string Create(string login)
    {
        // Longer numbers are those of the house's visitors.
        var last = _server.Database.Get<long>("SELECT coalesce(max(CAST(id AS INTEGER)), 0) FROM players WHERE length(id) < 13");
        // The first player gets 100001, and after 100041 comes 100042. House players have ids of
        // 13 digits, such as 9870000000042, and are left out of the search, as they would push the
        // numbers up to theirs.
        var user = (Math.Max(last, 100_000) + 1).ToString(CultureInfo.InvariantCulture);
        var now = (long)_server.Now;
        _players.Create(user);
        _server.Logins.Add(login, user);
        foreach (var (stat, amount) in _start) _players.Set(user, Part.Stats, stat, amount);
        // Only faces with a positive "o" are drawn from. There has to be at least one, since
        // GetItems throws on an empty list.
        CatalogueItem[] faces = [.. _server.Catalogue.Group("USER_AVATAR").Where(face => face.Number("C", "o") > 0)];
        foreach (var (key, value) in new JsonObject
        {
            ["n"] = "", ["tg"] = "", ["cc"] = "", ["ccr"] = "",
            ["avh"] = RandomNumberGenerator.GetItems<CatalogueItem>(faces, 1)[0].Key, ["avf"] = "",
            ["rmid"] = "", ["clid"] = "", ["trnmdv"] = "", ["trnmlg"] = 0, ["tj"] = now, ["tla"] = now, ["tlu"] = 0,
            ["mcd"] = _server.Buddies.NewCode(),
        })
        {
            _players.Set(user, Part.Info, key, value);
        }
        return user;
    }

    void _StartSession(string user, string session)
    {
        // If B signs in after A, A is noted as replaced. If A then signs in again, B is noted and
        // A's own note is removed below, so the newest session is not told that it was replaced.
        if (_sessions.TryGetValue(user, out var earlier) && earlier != session) _replaced[(user, earlier)] = _server.Now;
        _sessions[user] = session;
        _replaced.Remove((user, session));
    }

    /// <summary>The account was opened elsewhere: the game that had it before says so to its player.</summary>
    void _TellIfReplaced(Call call, Reply reply)
    {
        // Until the ten seconds are over, answers to the old session stay as they are; after that
        // each one carries the mark, as the note is not used up.
        if (_replaced.TryGetValue((call.User, call.Text("__s")), out var since) && _server.Now - since > SecondsToEnd)
            reply.With("_inv_lass", 1);
    }

    Reply _UpdateLogin(Call call)
    {
        // The login has to belong to the caller, or he could describe somebody else's.
        if (call.Object("data") is { } data && data["uk"]?.ToString() is { } login && _server.Logins.PlayerOf(login) == call.User)
        {
            // A missing detail stays null, and a long one keeps its first 200 characters.
            string? Short(string key) => data[key]?.ToString() is { } text ? text[..Math.Min(text.Length, LongestSetting)] : null;
            _server.Logins.Describe(login, Short("n"), Short("os"), Short("e"));
            return Reply.Ok().With("_lacct", _server.Logins.Of(call.User));
        }
        return Reply.Error("nof");
    }

    Reply _Set(Call call)
    {
        if (call.Object("data") is not { } data) return Reply.Error("inv");
        foreach (var (key, value) in data)
        {
            var text = value?.ToString();
            // A switch takes only "0" or "1", and the one other key allowed is "tuts". Anything
            // else is passed over without an error, and the answer is "ok" all the same.
            var isKnown = Players.UsualSwitches.ContainsKey(key) ? text is "0" or "1" : key == "tuts" && text?.Length <= LongestSetting;
            // _IsLatest also records the call's number, so it is asked only about known settings;
            // otherwise any key a game sends would stay in _changes.
            if (isKnown && _IsLatest(call, key)) _players.Set(call.User, Part.Settings, key, text);
        }
        return Reply.Ok().With("msg", "ok");
    }

    /// <summary>
    /// Of two quick presses the first may come last. The calls of a game bear a running number, which begins anew after a million.
    /// </summary>
    bool _IsLatest(Call call, string key)
    {
        // The running number is the last six digits of "__tdap". If the text is shorter than seven
        // characters or these are not all digits, the order can't be told and the change is
        // accepted.
        var digits = call.Text("__tdap") is { Length: > 6 } pause ? pause[^6..] : "";
        if (!int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var number)) return true;
        var last = _changes.GetValueOrDefault((call.User, key));
        // The distance is taken round the circle of a million, and more than half of it means
        // older. After 12, number 10 gives 999998 and is refused; after 999998, number 5 gives 7
        // and is accepted. Another session has its own count, so its first change is accepted and
        // takes over the entry.
        if (last.Session == call.Text("__s") && (number - last.Number + 1_000_000) % 1_000_000 > 500_000) return false;
        _changes[(call.User, key)] = (call.Text("__s"), number);
        return true;
    }

    Reply _ShowProfile(Call call)
    {
        var user = call.Text("uid");
        // Only the player himself gets the full info and stats; of others he sees the public part.
        return user == call.User
            ? Reply.Ok().With("_lui", _players.Get(user, Part.Info)).With("_ls", _players.Get(user, Part.Stats))
            : Reply.Ok().With("_lsui", _players.Public([user]));
    }

    Reply _ShowWhereabouts(Call call)
    {
        var user = call.Text("user_id");
        var room = _players.Info(user, "rmid");
        var reply = Reply.Ok().With("_uonline", _players.Online([user]));
        // The room is given only if it belongs to a known table that is not private. Otherwise the
        // answer just says whether he is online.
        return _server.Catalogue.TableOfRoom(room) is { IsPrivate: false } table
            ? reply.With("active_rmid", room).With("active_tbid", table.Item.IdText)
            : reply;
    }
}
