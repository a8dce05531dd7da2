namespace Quillmoor.Server;

/// <summary>A player adds ways to sign in to his account and takes them away again.</summary>
sealed class LinkedLogins
{
    readonly GameServer _server;

    public LinkedLogins(GameServer server)
    {
        _server = server;
        server.Api.Add("accounts/link", Link);
        server.Api.Add("accounts/unlink", Unlink);
    }

    Reply Link(Call call)
    {
        if (_server.Logins.Check(call.Text("otherUIDKey")) is not { } login)
        {
            return Reply.Error("insig");
        }

        if (login.EndsWith(':'))
        {
            return Reply.Error("nouid");
        }

        string? owner = _server.Logins.PlayerOf(login);
        if (owner == call.User)
        {
            return Reply.Ok().With("state", "already_linked");
        }

        // somebody else's login moves only when the player has said so
        if (owner != null && call.Text("ch") != owner)
        {
            return Reply.Error("exists").With("oauid", owner).With("_lsui", _server.Players.Public([owner]));
        }

        _server.Logins.Give(login, call.User);
        return Reply.Ok().With("_lacct", _server.Logins.Of(call.User));
    }

    Reply Unlink(Call call)
    {
        string login = call.Text("otherUIDKey");
        if (_server.Logins.PlayerOf(login) != call.User)
        {
            return Reply.Error("nof");
        }

        if (_server.Logins.Of(call.User).Count == 1)
        {
            return Reply.Error("nol"); // nobody could play as him any more
        }

        _server.Logins.Remove(login, call.User);
        return Reply.Ok().With("_lacct", new JsonObject { [login] = null });
    }
}
