namespace Quillmoor.Server;

/// <summary>Levels follow from experience; each one reached brings its reward.</summary>
sealed class LevelsApi
{
    readonly GameServer _server;

    public LevelsApi(GameServer server)
    {
        _server = server;
        server.Api.Add("user/check_level_update", call =>
            _Raise(call.User) is { Count: > 0 } reached ? Reply.Ok().With("_lvu", reached) : Reply.Ok());

        // his game asks when it hears of experience, and may have ended before it did
        server.SigningIn += (_, reply) => reply.With("_ls_delta", new JsonObject { ["xp"] = 0L });
        server.On<HandPlayed>(hand =>
        {
            if (HousePlayer.IsOne(hand.User)) // he has no game that would ask for it
                _Raise(hand.User);
        });
    }

    CatalogueItem? _Level(long number)
    {
        var name = $"LEVEL_{number}";
        return _server.Catalogue.Group("LEVELS").FirstOrDefault(item => item.Name == name);
    }

    /// <summary>Gives a player the levels that he has earned, with their rewards.</summary>
    JsonArray _Raise(string user)
    {
        var players = _server.Players;
        var (experience, level) = (players.Stat(user, "xp"), players.LevelOf(user));
        var reached = new JsonArray();
        while (_Level(level) is { } current && experience > current.Number("C", "xp") && _Level(level + 1) is { } next)
        {
            level++;
            players.Give(user, next.Amounts("OLU", "dbup"));
            players.Set(user, Part.Stats, "l", level);
            players.Set(user, Part.Info, "tlu", (long)_server.Now);
            _StartOffers(user, level);
            reached.Add((JsonNode)level);
            _server.Tell(new LevelReached(user, level));
        }
        return reached;
    }

    /// <summary>Some levels bring an offer that runs from then on.</summary>
    void _StartOffers(string user, long level)
    {
        foreach (var offer in _server.Catalogue.Group("LEVEL_UP_OFFERS").Where(offer => offer.Number("C", "lrq") == level))
            _server.Players.Set(user, Part.Offers, offer.IdText, (long)_server.Now);
    }
}
