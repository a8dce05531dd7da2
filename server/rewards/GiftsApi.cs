using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Free chips that buddies send each other once a day.</summary>
sealed class GiftsApi
{
    const long ChipsForEachLevel = 500;

    readonly GameServer _server;

    public GiftsApi(GameServer server)
    {
        _server = server;
        server.Api.Add("mobgifts/send_to_all", _SendToAll);
    }

    /// <summary>Seconds until a player may send again; negative when he may.</summary>
    public static long SecondsLeft(GameServer server, string user) =>
        server.Players.Number(user, Part.Info, "lgft") + server.Catalogue.Number("MGFSIN") - (long)server.Now;

    Reply _SendToAll(Call call)
    {
        var left = SecondsLeft(_server, call.User);
        var buddies = _server.Buddies.Of(call.User);
        if (buddies.Count == 0) return Reply.Error("NEMC");
        if (left >= 0) return Reply.Error("MGFSIN").With("errtl", left + 1);
        _server.Players.Set(call.User, Part.Info, "lgft", (long)_server.Now);
        foreach (var buddy in buddies)
        {
            if (!_server.HousePlayers.Answer(buddy, () => _Send(buddy, call.User))) // one good turn deserves another
                _Send(call.User, buddy);
        }
        _server.DailyTasks.Count(call.User, "buddies");
        return Reply.Ok();
    }

    /// <summary>The better his league, the more a player gets.</summary>
    void _Send(string from, string to)
    {
        var percent = 100 + _server.Rewards.PercentOf(to, "bp_mg");
        var chips = ChipsForEachLevel * Math.Max(1, _server.Players.LevelOf(to)) * percent / 100;
        var gift = new JsonObject { ["t"] = "mobgft", ["dbup"] = new JsonObject { ["c"] = chips } };
        _server.Feeds.Rewards.Add(to, FeedRules.Gifts, from, gift);
    }
}
