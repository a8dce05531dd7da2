/*
 * Compares a player's numbers with what the catalogue asks for each badge, and grants the ones he
 * lacks when the game calls for a check. ReachedBy only computes; _Earn compares that with the
 * stored badges, writes down the new ones and returns them for the reply.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Badges for what a player has reached. Their rewards wait in his feed.</summary>
sealed class Achievements
{
    readonly GameServer _server;

    public Achievements(GameServer server)
    {
        _server = server;
        server.Api.Add("achievements/validate", call =>
            Reply.Ok().With("_lna", new JsonArray([.. _Earn(call.User).Select(badge => (JsonNode)badge.IdText)])));
    }

    /// <summary>The badges that a player's numbers are good for.</summary>
    public static IEnumerable<CatalogueItem> ReachedBy(GameServer server, string user) => server.Catalogue.Group("ACHIEVEMENTS_LIST")
        .SelectMany(family => family.Entries("C", "al").Keys)
        .Select(key => server.Catalogue.Get(key)!)
        .Where(badge => server.Players.Stat(user, badge.Text("C", "ac")) >= badge.Number("C", "cfm"));

    /// <summary>Gives him those that he hasn't got yet.</summary>
    CatalogueItem[] _Earn(string user)
    {
        var earned = _server.Players.Get(user, Part.Achievements);
        // Made into an array before the loop, so that the badges stored there don't change the
        // choice.
        CatalogueItem[] news = [.. ReachedBy(_server, user).Where(badge => !earned.ContainsKey(badge.IdText))];
        foreach (var badge in news)
        {
            // This entry keeps the next check from granting the badge again.
            _server.Players.Set(user, Part.Achievements, badge.IdText, (long)_server.Now);
            _server.Players.Add(user, "qrwc", 1);
            // The reward is only written into the note here, not added to his account.
            var note = new JsonObject { ["t"] = "ach", ["iid"] = badge.IdText, ["dbup"] = Amounts.ToJson(badge.Amounts("OR", "dbup")) };
            _server.Feeds.Note(FeedRules.BadgeRewards, user, "", note);
            _server.Tell(new BadgeEarned(user, badge.IdText));
        }
        return news;
    }
}
