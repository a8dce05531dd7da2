using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Who brings a friend into the game gets a reward, and so does the friend.</summary>
sealed class ReferralsApi
{
    readonly GameServer _server;

    public ReferralsApi(GameServer server)
    {
        _server = server;
        server.Api.Add("offers/trigger_referer_reward", _Claim);
    }

    /// <summary>
    /// A player names the one whose invitation he has followed. It counts once, and not between two who have brought each
    /// other.
    /// </summary>
    Reply _Claim(Call call)
    {
        var players = _server.Players;
        if (_server.Buddies.Find(call.Text("mcd")) is not { } friend
            || friend == call.User || HousePlayer.IsOne(friend) || players.Info(friend, "rfru") == call.User)
        {
            return Reply.Error("notfound");
        }
        if (players.Info(call.User, "rfru") != "") return Reply.Error("inv").With("errin", "claimed");
        var gain = _server.Catalogue.Get("PROMOTIONS", "REFER_FRIEND").Amounts("OC", "dbup");
        players.Set(call.User, Part.Info, "rfru", friend);
        if (players.Stat(friend, "rfrc") < _server.Catalogue.Number("RFRMC"))
        {
            players.Add(friend, "rfrc", 1);
            var reward = new JsonObject { ["t"] = "rfrr", ["dbup"] = Amounts.ToJson(gain) };
            _server.Feeds.Rewards.Add(friend, FeedRules.Gifts, call.User, reward);
        }
        return Reply.Ok().With("_rfrr", _server.Rewards.Give(call.User, gain)).With("uido", friend).With("_lsui", players.Public([friend]));
    }
}
