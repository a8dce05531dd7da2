using Quillmoor.Server.Poker;

namespace Quillmoor.Server.Social;

/// <summary>The hands that a player can see again: those that he has won or paid for, and the prizes of his sit-n-gos.</summary>
sealed class HandTales
{
    const int MostKept = 200;

    public HandTales(GameServer server, Feeds feeds)
    {
        void Add(string user, JsonObject facts) => feeds.Note(FeedRules.Replays, user, user, facts, most: MostKept);
        server.On<HandPlayed>(hand =>
        {
            if (!HousePlayer.IsOne(hand.User) && hand.Won + hand.Paid > 0)
                server.AfterOrAtEnd(hand.Shown, () => Add(hand.User, Tell(server, hand, "rpu", viewer: hand.User)));
        });
        server.On<SitNGoOver>(over =>
        {
            if (!HousePlayer.IsOne(over.User) && over.Prize > 0) Add(over.User, PrizeOf(over));
        });
    }

    /// <summary>What a sit-n-go has brought a player.</summary>
    public static JsonObject PrizeOf(SitNGoOver over) => new()
    {
        ["t"] = "sitngorw", ["tbid"] = over.Table.Item.IdText,
        ["sitngo_rewards"] = new JsonObject { ["0"] = new JsonObject { ["uid"] = over.User, ["r"] = over.Place, ["c"] = over.Prize } },
    };

    /// <summary>A hand as a feed tells it: who won how much and with which cards.</summary>
    /// <param name="server">Has its record.</param>
    /// <param name="hand">How it ended for somebody.</param>
    /// <param name="code">What the entry is called.</param>
    /// <param name="viewer">Whose cards are told even if he hasn't shown them; "" for nobody's.</param>
    public static JsonObject Tell(GameServer server, HandPlayed hand, string code, string viewer)
    {
        var facts = new JsonObject
        {
            ["t"] = code, ["tbid"] = hand.Table.Item.IdText, ["rmid"] = hand.Room, ["rpid"] = hand.Replay,
            ["winners"] = new JsonObject(),
        };
        if (viewer != "") facts["cg"] = hand.Won - hand.Paid;
        if (HandRecord.Load(server, hand.Replay, viewer) is not { } record) return facts;
        var data = record["data"]!;
        var cards = data["game"]!["crds"]!;
        if ((long?)record["info"]!["sitngo_hc"] is > 0 and { } number) facts["sitngo_hc"] = number;
        facts["tblcrds"] = data["game"]!["tblcrds"]!.DeepClone();
        var winners = facts["winners"]!.AsObject();
        foreach (var (seat, won) in data["wins"]!.AsArray().SelectMany(pot => pot!["wins"]!.AsObject()))
        {
            var user = data["seats"]![seat]!["u"]!.ToString();
            if (winners[user] is { } known)
            {
                known["c"] = (long)known["c"]! + (long)won!["c"]!;
                continue;
            }
            winners[user] = won!.DeepClone();
            winners[user]!["plr_crds"] = cards[seat]?.DeepClone();
        }
        if (viewer != "" && !winners.ContainsKey(viewer))
        {
            var seat = data["seats"]!.AsObject().First(known => known.Value!["u"]!.ToString() == viewer).Key;
            var lost = data["losses"]!.AsArray().Select(pot => pot!["losses"]![seat]).FirstOrDefault(found => found is not null);
            var told = lost?.DeepClone() ?? new JsonObject();
            told["plr_crds"] = cards[seat]?.DeepClone();
            facts["losers"] = new JsonObject { [viewer] = told };
        }
        return facts;
    }
}
