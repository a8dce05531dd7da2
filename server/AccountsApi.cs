/*
 * Registers the calls for a fresh login key, for signing in and for the host, and builds the full
 * record that a player gets on signing in. SignIn checks the key, looks up its player and lets
 * Create make one if there is none. Only then does it read the player's parts, so a newcomer's
 * first reply already carries his starting values.
 */
using System.Security.Cryptography;

namespace Quillmoor.Server;

/// <summary>Signing in, and the records of the players.</summary>
sealed class AccountsApi
{
    readonly GameServer _server;
    readonly Players _players;

    public AccountsApi(GameServer server)
    {
        _server = server;
        _players = server.Players;
        server.Api.AddForAnyone("accounts/get_temp_uidkey", call =>
            Reply.Ok().With("UIDKey", RandomNumberGenerator.GetHexString(40, lowercase: true)));
        server.Api.AddForGame("user/get", SignIn);
        server.Api.Add("socket_server/get_host", call => Reply.Ok().With("host", call.Server));
    }

    Reply SignIn(Call call)
    {
        // A key that fails the check ends here, before any player can be created for it.
        if (_server.Logins.Check(call.Text("UIDKey")) is not { } login)
        {
            return Reply.Error("insig");
        }

        string? known = _server.Logins.PlayerOf(login);
        // Create ties the login to the new id, so the next sign-in with the same login finds that
        // player and the reply lacks "new_install".
        string user = known ?? Create(login);
        Reply reply = Reply.Ok()
            .With("server_time", (long)_server.Now)
            .With("_auth", new JsonObject { ["u"] = user, ["t"] = _server.Logins.MakeToken(user), ["u1"] = "", ["UIDKey"] = login })
            .With("uid", user)
            .With("info", _players.Get(user, Part.Info))
            .With("stats", _players.Get(user, Part.Stats))
            .With("settings", _players.Get(user, Part.Settings))
            .With("offers", _players.Get(user, Part.Offers))
            .With("inventory", _players.Get(user, Part.Inventory))
            .With("achievements", _players.Achievements(user))
            .With("host", call.Server);
        _ = _players.TakeChanges(user); // He has them all.
        return known == null ? reply.With("new_install", true) : reply;
    }

    string Create(string login)
    {
        // The cast compares ids as numbers: as text, "99" would come after "100001".
        long last = _server.Database.Get<long>("SELECT max(CAST(id AS INTEGER)) FROM players");
        // New ids start above 100,000: if the highest is 57 the next is 100001, if it is 100007
        // the next is 100008.
        string user = (Math.Max(last, 100_000) + 1).ToString(System.Globalization.CultureInfo.InvariantCulture);
        _server.Database.Execute("INSERT INTO players (id, created) VALUES (?1, ?2)", user, (long)_server.Now);
        _server.Logins.Add(login, user);
        _players.Set(user, Part.Info, "n", "");
        _players.Set(user, Part.Info, "trnmlg", 0);
        _players.Set(user, Part.Stats, "l", 1);
        _players.Set(user, Part.Stats, "xp", 0);
        _players.Set(user, Part.Stats, "c", 10_000);
        _players.Set(user, Part.Stats, "sc", 10);
        return user;
    }
}
