using System.Globalization;
using Quillmoor.Server.Poker;

namespace Quillmoor.Server.Social;

/// <summary>What everybody hears of: big pots and new levels.</summary>
sealed class WorldNews
{
    const int BigPot = 40, FirstNews = 12;

    readonly GameServer _server;
    readonly Feeds _feeds;

    public WorldNews(GameServer server, Feeds feeds)
    {
        (_server, _feeds) = (server, feeds);
        server.Rooms.Won += won =>
        {
            if (IsBig(won))
            {
                Tell(won);
            }
        };
        if (feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 1).Count == 0)
        {
            server.Run(TellOfTheHouse);
        }
    }

    /// <summary>A pot that others talk about. Those of private tables stay there.</summary>
    public static bool IsBig(HandWon won) => won.Chips >= won.Table.BigBlind * BigPot && !won.Table.IsPrivate;

    void Tell(HandWon won)
    {
        var winner = new JsonObject { ["c"] = won.Chips };
        if (won.Hand != null)
        {
            winner["h"] = won.Hand;
        }

        var facts = new JsonObject
        {
            ["t"] = "rpgl", ["tbid"] = won.Table.Item.Id.ToString(CultureInfo.InvariantCulture), ["rmid"] = won.Room, ["rpid"] = won.Replay,
            ["winners"] = new JsonObject { [won.User] = winner },
        };
        AddCards(won, facts, winner);
        Add(won.User, facts);
    }

    /// <summary>Tells the cards that everybody at the table has seen.</summary>
    void AddCards(HandWon won, JsonObject facts, JsonObject winner)
    {
        if (won.Hand == null || HandRecord.Load(_server, won.Replay, viewer: "")?["data"] is not { } data)
        {
            return;
        }

        string seat = data["seats"]!.AsObject().First(known => known.Value!["u"]!.ToString() == won.User).Key;
        facts["tblcrds"] = data["game"]!["tblcrds"]!.DeepClone();
        winner["plr_crds"] = data["game"]!["crds"]![seat]?.DeepClone();
        winner["crds"] = data["wins"]!.AsArray().Select(pot => pot!["wins"]![seat]?["crds"]).FirstOrDefault(cards => cards != null)?.DeepClone();
    }

    /// <summary>The house players have got where they are in the last days.</summary>
    void TellOfTheHouse()
    {
        double at = _server.Now - Random.Shared.Next(300, 1500);
        var times = new Stack<double>();
        for (int i = 0; i < FirstNews; i++, at -= Random.Shared.Next(600, 9000))
        {
            times.Push(at);
        }

        foreach (HousePlayer player in Random.Shared.GetItems([.. _server.Catalogue.HousePlayers], FirstNews).DistinctBy(player => player.Id))
        {
            Add(player.Id, new JsonObject { ["t"] = "lu", ["l"] = _server.Players.Stat(player.Id, "l") }, times.Pop());
        }
    }

    void Add(string user, JsonObject facts, double? at = null) => _feeds.Add(FeedRules.World, FeedRules.WorldEvents, user, new JsonObject { ["n"] = facts }, at);
}
