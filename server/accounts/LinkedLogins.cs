namespace Quillmoor.Server;

/// <summary>A player adds ways to sign in to his account and takes them away again.</summary>
sealed class LinkedLogins
{
    readonly GameServer _server;

    public LinkedLogins(GameServer server)
    {
        _server = server;
        server.Api.Add("accounts/link", _Link);
        server.Api.Add("accounts/unlink", _Unlink);
    }

    Reply _Link(Call call)
    {
        if (_server.Logins.Check(call.Text("otherUIDKey")) is not { } login) return Reply.Error("insig");
        if (login.EndsWith(':')) return Reply.Error("nouid");
        var owner = _server.Logins.PlayerOf(login);
        if (owner == call.User) return Reply.Ok().With("state", "already_linked");

        // somebody else's login moves only when the player has said so
        if (owner is not null && call.Text("ch") != owner)
            return Reply.Error("exists").With("oauid", owner).With("_lsui", _server.Players.Public([owner]));
        _server.Logins.Give(login, call.User);
        return Reply.Ok().With("_lacct", _server.Logins.Of(call.User));
    }

    Reply _Unlink(Call call)
    {
        var login = call.Text("otherUIDKey");
        if (_server.Logins.PlayerOf(login) != call.User) return Reply.Error("nof");
        if (_server.Logins.Of(call.User).Count == 1) return Reply.Error("nol"); // nobody could play as him any more
        _server.Logins.Remove(login, call.User);
        return Reply.Ok().With("_lacct", new JsonObject { [login] = null });
    }
}
