using System.Security.Cryptography;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Poker;

/// <summary>Writes a finished hand down, so that it can be watched again.</summary>
sealed class HandRecord(GameServer server, Room room, Hand hand, IReadOnlyDictionary<int, Seat> dealt)
{
    static readonly TimeSpan _kept = TimeSpan.FromDays(30);

    /// <summary>A recorded hand as a player may see it: with his own cards and those that were shown.</summary>
    /// <returns>Null if nobody knows the id any more.</returns>
    public static JsonObject? Load(GameServer server, string id, string viewer)
    {
        if (server.Database.Get<string>("SELECT replay FROM hands WHERE id = ?1", id) is not { } text
            || Json.Object(text) is not { } replay)
        {
            return null;
        }
        var data = replay["data"]!;
        var (cards, shown) = (data["game"]!["crds"]!.AsObject(), data["ophstri"]!.AsObject());
        bool IsHis(string seat) => data["seats"]![seat]!["u"]!.ToString() == viewer;
        foreach (var seat in cards.Select(c => c.Key).Where(s => !shown.ContainsKey(s) && !IsHis(s)).ToArray()) cards.Remove(seat);
        return replay;
    }

    /// <summary>Keeps a hand for good under a second name, in place of the last one with that name.</summary>
    public static void KeepAs(GameServer server, string id, string name) => server.Database.Execute("""
        INSERT INTO hands (id, replay, at) SELECT ?2, replay, ?3 FROM hands WHERE id = ?1
        ON CONFLICT DO UPDATE SET replay = excluded.replay
        """, id, name, long.MaxValue);

    /// <summary>Who played with him can still watch the hands that a player had kept, but not by his name.</summary>
    public static void ForgetBest(GameServer server, string user) =>
        server.Database.Execute("DELETE FROM hands WHERE id IN (?1 || '_bh', ?1 || '_bw')", user);

    /// <summary>
    /// Forgets the hands that are old, but for those that a list still shows, and those whose link somebody's best hand shares.
    /// </summary>
    public static void ForgetOld(GameServer server) => server.Database.Execute("""
        DELETE FROM hands WHERE at <= ?1 AND id NOT IN (SELECT known FROM (
            SELECT json_extract(entry, '$.n.rpid') AS known FROM feeds WHERE type IN (?2, ?3, ?4)
            UNION SELECT json_extract(replay, '$.info.rpid_s') FROM hands WHERE at = ?5) WHERE known IS NOT NULL)
        """, (long)(server.Now - _kept.TotalSeconds), FeedRules.Replays, FeedRules.World, FeedRules.ClanGames, long.MaxValue);

    /// <param name="told">Its moves, and when it began and was over.</param>
    /// <param name="isSeen">Whether people play or look on. What the house plays for itself counts as old from the start.</param>
    /// <returns>The id of the replay.</returns>
    public string Save(ToldHand told, bool isSeen)
    {
        var table = room.Table.Item.IdText;
        var id = $"{RandomNumberGenerator.GetHexString(16, lowercase: true)}:{table}";
        var replay = new JsonObject
        {
            ["info"] = new JsonObject
            {
                ["tc"] = (long)told.Start,
                ["te"] = (long)told.End,
                ["rmid"] = room.Id,
                ["tbid"] = table,
                ["rpid_s"] = id,
                ["sitngo_hc"] = room.SitNGo?.Hands ?? 0,
            },
            ["data"] = new JsonObject
            {
                ["seats"] = _BySeat(_SeatJson),
                ["game"] = _GameJson(told.Rounds),
                ["wins"] = HandJson.Wins(hand.Result!),
                ["losses"] = new JsonArray(new JsonObject { ["losses"] = _LossesJson(hand.Result!) }),
                ["ophstri"] = HandJson.Strengths(hand.Result!),
            },
        };
        var at = isSeen ? server.Now : server.Now - _kept.TotalSeconds;
        server.Database.Execute("INSERT INTO hands (id, replay, at) VALUES (?1, ?2, ?3)", id, replay.ToJsonString(), (long)at);
        return id;
    }

    /// <summary>
    /// What he had to play with: a tip to the dealer is in no move. One given after he was all in came out of a bet that had
    /// gone back.
    /// </summary>
    JsonObject _SeatJson(HandPlayer player)
    {
        var bets = player.Total + (hand.Returned is { } back && back.Seat == player.Seat ? back.Chips : 0);
        var stack = player.StartChips - player.Given;
        var seat = new JsonObject { ["u"] = dealt[player.Seat].User, ["c"] = Math.Max(bets, stack) };
        if (stack < bets) seat["tip"] = bets - stack;
        return seat;
    }

    /// <summary>What those had who won nothing. Who hasn't shown his hand has none, and his cards stay his own.</summary>
    JsonObject _LossesJson(HandResult result)
    {
        HashSet<int> winners = [.. result.Pots.SelectMany(p => p.Wins).Select(w => w.Seat)];
        return HandJson.BySeat(hand.Players.Where(p => !winners.Contains(p.Seat)), p => p.Seat, p =>
            result.Shown.GetValueOrDefault(p.Seat) is { } shown ? HandJson.Value(shown.Value, shown.Cards) : new JsonObject { ["h"] = "" });
    }

    JsonObject _GameJson(IEnumerable<JsonArray> rounds) => new()
    {
        ["p"] = _BySeat(_ => new JsonObject { ["s"] = "" }),
        ["sbl"] = Json.Key(hand.Blinds.Small),
        ["bbl"] = Json.Key(hand.Blinds.Big),
        ["jbl"] = Json.Keys(hand.Blinds.Join),
        ["crds"] = _BySeat(p => Json.Numbers(p.Cards)),
        ["tblcrds"] = Json.Numbers(hand.Board),
        ["rounds"] = new JsonArray([.. rounds.Select(r => r.DeepClone())]),
        ["lvs"] = new JsonArray([.. dealt.Values.Where(s => s.LeftAt > 0)
            .Select(s => new JsonObject { ["sid"] = Json.Key(s.Id), ["t"] = (long)s.LeftAt })]),
    };

    JsonObject _BySeat(Func<HandPlayer, JsonNode> value) => HandJson.BySeat(hand.Players, p => p.Seat, value);
}
