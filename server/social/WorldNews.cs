using Quillmoor.Server.Competitions;

namespace Quillmoor.Server.Social;

/// <summary>What everybody hears of: big pots and new levels. A club hears of the smaller ones of its members, too.</summary>
sealed class WorldNews
{
    const int BigPot = 40, GoodPot = 15, MostMeanwhile = 12, MostReplays = 200;

    /// <summary>Seconds between two news of the house.</summary>
    const int LeastPause = 600;

    readonly GameServer _server;
    readonly Feeds _feeds;

    public WorldNews(GameServer server, Feeds feeds)
    {
        (_server, _feeds) = (server, feeds);
        server.On<HandPlayed>(hand =>
        {
            if (_IsBig(hand)) server.AfterOrAtEnd(hand.Shown, () => _Tell(hand));
            if (_IsGood(hand, GoodPot) && server.Clans.Of(hand.User) is { } member)
                server.AfterOrAtEnd(hand.Shown, () => _TellClub(member.Clan, hand));
        });
        server.On<LevelReached>(reached => _Tell(reached.User, reached.Level));
        feeds.Opening += (type, id) =>
        {
            if ((type, id) == (FeedRules.World, FeedRules.WorldEvents)) _CatchUp();
        };
    }

    /// <summary>A pot that others talk about. Those of private tables stay there, and in contests the chips are only points.</summary>
    static bool _IsBig(HandPlayed hand) => hand.IsBest && _IsGood(hand, BigPot);

    static bool _IsGood(HandPlayed hand, int blinds) => hand.Won >= hand.BigBlind * blinds
        && hand is { Table.IsPrivate: false, Mode: GameMode.TexasHoldem, IsForPoints: false };

    void _Tell(HandPlayed hand)
    {
        var facts = _FactsOf(hand);
        _Add(hand.User, facts);
        _feeds.Note(FeedRules.World, FeedRules.WorldReplays, hand.User, facts.DeepClone().AsObject(), most: MostReplays);
    }

    /// <summary>A hand that several members have won is told once: it names them all.</summary>
    void _TellClub(string clan, HandPlayed hand)
    {
        if (!_feeds.Latest(FeedRules.ClanGames, clan, 10).Any(entry => entry["n"]?["rpid"]?.ToString() == hand.Replay))
            _feeds.Note(FeedRules.ClanGames, clan, hand.User, _FactsOf(hand));
    }

    JsonObject _FactsOf(HandPlayed hand) => HandTales.Tell(_server, hand, "rpgl", viewer: "");

    void _Tell(string user, long level, double? at = null) => _Add(user, new JsonObject { ["t"] = "lu", ["l"] = level }, at);

    /// <summary>Some of the house's thousands have got where they are since anybody looked.</summary>
    void _CatchUp()
    {
        var last = _feeds.Latest(FeedRules.World, FeedRules.WorldEvents, 100)
            .Where(news => news["n"]!["t"]!.ToString() == "lu" && HousePlayer.IsOne(news["f"]!.ToString()))
            .Select(_feeds.TimeOf)
            .FirstOrDefault();
        var times = new Stack<double>();
        var first = _server.Now - Random.Shared.Next(300, 300 + LeastPause);
        for (var at = first; at > last + LeastPause && times.Count < MostMeanwhile; at -= Random.Shared.Next(LeastPause, 9000))
            times.Push(at);
        foreach (var at in times)
        {
            var person = (long)at / LeastPause * 7919 % Crowd.Size; // a prime: nobody comes again for months
            var player = _server.HousePlayers.Visitor((int)person);
            _Tell(player, _server.Players.LevelOf(player), at);
        }
    }

    void _Add(string user, JsonObject facts, double? at = null) => _feeds.Note(FeedRules.World, FeedRules.WorldEvents, user, facts, at);
}
