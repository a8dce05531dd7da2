namespace Quillmoor.Server;

/// <summary>Badges for what a player has reached. Their rewards wait in his feed.</summary>
sealed class Achievements
{
    readonly GameServer _server;

    public Achievements(GameServer server)
    {
        _server = server;
        server.Api.Add("achievements/validate", call =>
            Reply.Ok().With("_lna", new JsonArray([.. _Earn(call.User).Select(id => (JsonNode)id)])));
    }

    /// <summary>The badges that a player's numbers are good for.</summary>
    public static IEnumerable<string> ReachedBy(GameServer server, string user) => _All(server)
        .Where(badge => server.Players.Stat(user, badge.Text("C", "ac")) >= badge.Number("C", "cfm"))
        .Select(badge => badge.IdText);

    static IEnumerable<CatalogueItem> _All(GameServer server) => server.Catalogue.Group("ACHIEVEMENTS_LIST")
        .SelectMany(family => family.Entries("C", "al").Keys)
        .Select(key => server.Catalogue.Get(key)!);

    List<string> _Earn(string user)
    {
        var players = _server.Players;
        var earned = players.Get(user, Part.Achievements);
        List<string> news = [];
        foreach (var badge in _All(_server))
        {
            var id = badge.IdText;
            if (earned.ContainsKey(id) || players.Stat(user, badge.Text("C", "ac")) < badge.Number("C", "cfm")) continue;
            players.Set(user, Part.Achievements, id, (long)_server.Now);
            players.Add(user, "qrwc", 1);
            var note = new JsonObject { ["t"] = "ach", ["iid"] = id, ["dbup"] = Amounts.ToJson(badge.Amounts("OR", "dbup")) };
            _server.Feeds.Note("quest_rewards", user, "", note);
            _server.Tell(new BadgeEarned(user, id));
            news.Add(id);
        }
        return news;
    }
}
