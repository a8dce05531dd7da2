using System.Globalization;
using Quillmoor.Server.Poker;

namespace Quillmoor.Server.Social;

/// <summary>What everybody hears of: big pots and new levels. A club hears of the smaller ones of its members, too.</summary>
sealed class WorldNews
{
    const int BigPot = 40, GoodPot = 15, FirstNews = 12;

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

            if (won.Chips >= won.Table.BigBlind * GoodPot && !won.Table.IsPrivate && server.Clans.Of(won.User) is { } member)
            {
                feeds.Add(FeedRules.ClanGames, member.Clan, won.User, new JsonObject { ["n"] = FactsOf(won) });
            }
        };
        if (feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 1).Count == 0)
        {
            server.Run(TellOfTheHouse);
        }
    }

    /// <summary>A pot that others talk about. Those of private tables stay there.</summary>
    public static bool IsBig(HandWon won) => won.Chips >= won.Table.BigBlind * BigPot && !won.Table.IsPrivate;

    void Tell(HandWon won) => Add(won.User, FactsOf(won));

    static JsonObject FactsOf(HandWon won)
    {
        var winner = new JsonObject { ["c"] = won.Chips };
        if (won.Hand != null)
        {
            winner["h"] = won.Hand;
        }

        return new JsonObject
        {
            ["t"] = "rpgl", ["tbid"] = won.Table.Item.Id.ToString(CultureInfo.InvariantCulture), ["rmid"] = won.Room, ["rpid"] = won.Replay,
            ["winners"] = new JsonObject { [won.User] = winner },
        };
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
