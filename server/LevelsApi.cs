/*
 * Raises a player's level as far as his stored experience allows, each time the game asks. Check
 * walks the catalogue's levels one by one, gives each level's reward and starts its offers, then
 * stores the final level and answers with the levels reached.
 */
namespace Quillmoor.Server;

/// <summary>Levels follow from experience; each one reached brings its reward.</summary>
sealed class LevelsApi
{
    readonly GameServer _server;
    readonly Dictionary<long, CatalogueItem> _levels;

    public LevelsApi(GameServer server)
    {
        _server = server;
        _levels = server.Catalogue.Group("LEVELS").ToDictionary(item => long.Parse(item.Name["LEVEL_".Length..]));
        server.Api.Add("user/check_level_update", Check);
    }

    Reply Check(Call call)
    {
        Players players = _server.Players;
        long experience = players.Stat(call.User, "xp"), level = players.Stat(call.User, "l");
        var reached = new JsonArray();
        // The "xp" of a level is what it takes to leave it: with 500 at level 3 and 900 at level
        // 4, 600 leads from 3 to 4 and no further. The last level has no next one, which ends the
        // loop.
        while (_levels.TryGetValue(level, out CatalogueItem? current) && experience >= current.Number("C", "xp") && _levels.TryGetValue(level + 1, out CatalogueItem? next))
        {
            level++;
            players.Give(call.User, next.Amounts("OLU", "dbup"));
            StartOffers(call.User, level);
            reached.Add(level);
        }

        if (reached.Count == 0)
        {
            return Reply.Ok();
        }

        players.Set(call.User, Part.Stats, "l", level);
        players.Set(call.User, Part.Info, "tlu", (long)_server.Now);
        return Reply.Ok().With("_lvu", reached);
    }

    /// <summary>Some levels bring an offer that runs from then on.</summary>
    void StartOffers(string user, long level)
    {
        foreach (CatalogueItem offer in _server.Catalogue.Group("LEVEL_UP_OFFERS").Where(offer => offer.Number("C", "lrq") == level))
        {
            _server.Players.Set(user, Part.Offers, offer.Id.ToString(), (long)_server.Now);
        }
    }
}
