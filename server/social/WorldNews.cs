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
        server.On<HandPlayed>(hand =>
        {
            if (IsBig(hand))
            {
                server.After(hand.Shown, () => Tell(hand));
            }

            if (hand.Won >= hand.Table.BigBlind * GoodPot && hand.Table is { IsPrivate: false, Mode: GameMode.TexasHoldem } && server.Clans.Of(hand.User) is { } member)
            {
                server.After(hand.Shown, () => feeds.Add(FeedRules.ClanGames, member.Clan, hand.User, new JsonObject { ["n"] = FactsOf(hand) }));
            }
        });
        server.On<LevelReached>(reached => Tell(reached.User, reached.Level));
        if (feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 1).Count == 0)
        {
            server.Run(TellOfTheHouse);
        }
    }

    /// <summary>A pot that others talk about. Those of private tables stay there, and in contests the chips are only points.</summary>
    public static bool IsBig(HandPlayed hand) => hand.IsBest && hand.Won >= hand.Table.BigBlind * BigPot && hand.Table is { IsPrivate: false, Mode: GameMode.TexasHoldem };

    void Tell(HandPlayed hand) => Add(hand.User, FactsOf(hand));

    JsonObject FactsOf(HandPlayed hand)
    {
        var winner = new JsonObject { ["c"] = hand.Won };
        if (hand.Hand is { } kind)
        {
            winner["h"] = kind.ToString(CultureInfo.InvariantCulture);
        }

        var facts = new JsonObject
        {
            ["t"] = "rpgl", ["tbid"] = hand.Table.Item.Id.ToString(CultureInfo.InvariantCulture), ["rmid"] = hand.Room, ["rpid"] = hand.Replay,
            ["winners"] = new JsonObject { [hand.User] = winner },
        };
        AddCards(hand, facts, winner);
        return facts;
    }

    /// <summary>Tells the cards that everybody at the table has seen.</summary>
    void AddCards(HandPlayed hand, JsonObject facts, JsonObject winner)
    {
        if (hand.Hand == null || HandRecord.Load(_server, hand.Replay, viewer: "")?["data"] is not { } data)
        {
            return;
        }

        string seat = data["seats"]!.AsObject().First(known => known.Value!["u"]!.ToString() == hand.User).Key;
        facts["tblcrds"] = data["game"]!["tblcrds"]!.DeepClone();
        winner["plr_crds"] = data["game"]!["crds"]![seat]?.DeepClone();
        winner["crds"] = data["wins"]!.AsArray().Select(pot => pot!["wins"]![seat]?["crds"]).FirstOrDefault(cards => cards != null)?.DeepClone();
    }

    void Tell(string user, long level, double? at = null) => Add(user, new JsonObject { ["t"] = "lu", ["l"] = level }, at);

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
            Tell(player.Id, _server.Players.Stat(player.Id, "l"), times.Pop());
        }
    }

    void Add(string user, JsonObject facts, double? at = null) => _feeds.Add(FeedRules.World, FeedRules.WorldEvents, user, new JsonObject { ["n"] = facts }, at);
}
