namespace Quillmoor.Server.Social;

/// <summary>What everybody hears of: big pots and new levels. A club hears of the smaller ones of its members, too.</summary>
sealed class WorldNews
{
    const int BigPot = 40, GoodPot = 15, FirstNews = 12, MostReplays = 200;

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

            if (IsGood(hand, GoodPot) && server.Clans.Of(hand.User) is { } member)
            {
                server.After(hand.Shown, () => TellClub(member.Clan, hand));
            }
        });
        server.On<LevelReached>(reached => Tell(reached.User, reached.Level));
        if (feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 1).Count == 0)
        {
            server.Run(TellOfTheHouse);
        }
    }

    /// <summary>A pot that others talk about. Those of private tables stay there, and in contests the chips are only points.</summary>
    static bool IsBig(HandPlayed hand) => hand.IsBest && IsGood(hand, BigPot);

    static bool IsGood(HandPlayed hand, int blinds) => hand.Won >= hand.BigBlind * blinds
        && hand is { Table.IsPrivate: false, Mode: GameMode.TexasHoldem, IsForPoints: false };

    void Tell(HandPlayed hand)
    {
        JsonObject facts = FactsOf(hand);
        Add(hand.User, facts);
        _feeds.Note(FeedRules.World, FeedRules.WorldReplays, hand.User, facts.DeepClone().AsObject(), most: MostReplays);
    }

    /// <summary>A hand that several members have won is told once: it names them all.</summary>
    void TellClub(string clan, HandPlayed hand)
    {
        if (!_feeds.Latest(FeedRules.ClanGames, clan, 10).Any(entry => entry["n"]?["rpid"]?.ToString() == hand.Replay))
        {
            _feeds.Note(FeedRules.ClanGames, clan, hand.User, FactsOf(hand));
        }
    }

    JsonObject FactsOf(HandPlayed hand) => HandTales.Tell(_server, hand, "rpgl", viewer: "");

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

        HousePlayer[] players = Random.Shared.GetItems([.. _server.Catalogue.HousePlayers], FirstNews);
        foreach (HousePlayer player in players.DistinctBy(player => player.Id))
        {
            Tell(player.Id, _server.Players.Stat(player.Id, "l"), times.Pop());
        }
    }

    void Add(string user, JsonObject facts, double? at = null) =>
        _feeds.Note(FeedRules.World, FeedRules.WorldEvents, user, facts, at);
}
