using Quillmoor.Social;

namespace Quillmoor.Table;

/// <summary>The hands that the player has seen at his table. They outlive its window, and are forgotten when he goes to another.</summary>
public static class HandHistory
{
    public const int MostKept = 50;

    const int SecondsOfDay = 86_400;

    static readonly List<(long Time, JsonObject Hand)> _hands = [];

    /// <summary>Oldest first: when they ended, and the event that told it.</summary>
    public static IReadOnlyList<(long Time, JsonObject Hand)> Hands => _hands;

    /// <summary>The id of the last hand's record; null when there is none.</summary>
    public static string? LastReplayId => _hands.Count > 0 && JsonFields.ToText(_hands[^1].Hand["rpid"]) is { Length: > 0 } id ? id : null;

    /// <summary>Keeps the hand with the viewer's own cards. Whom the event was meant for is nobody's business later.</summary>
    internal static void Remember(JsonObject handEnd, PokerRoom room)
    {
        var hand = (JsonObject)handEnd.DeepClone();
        hand.Remove("__emit_id");
        if (room.data.seats.viewerSeatId >= 0 && room.data.game.viewerCards.list is { } own)
        {
            if (hand["opcrds"] is not JsonObject openCards) hand["opcrds"] = openCards = [];
            openCards.TryAdd($"{room.data.seats.viewerSeatId}", new JsonArray([.. own.Select(card => (JsonNode)card)]));
        }
        _hands.Add(((long)User.Now, hand));
        if (_hands.Count > MostKept) _hands.RemoveAt(0);
    }

    /// <summary>
    /// The player's last hands, if he played them at this table before the game began anew. Where the server has begun anew with it,
    /// the table was opened again.
    /// </summary>
    /// <param name="oldestFirst">The feed of all his hands.</param>
    /// <param name="table">Where he is now.</param>
    public static IReadOnlyList<PastHand> FindEarlier(JsonArray oldestFirst, PokerRoomCtrl table)
    {
        var begin = table is { gameMode: PokerLobbyGameTypes.TexasHoldem, tableConf.pokerTableInfo.isPrivateTable: false } ? User.Now - GameClock.Main.Real.Now.TotalSeconds : 0;
        return
        [
            .. oldestFirst.Select(FeedEntry.Read).OfType<FeedEntry>().Reverse().Where(entry => entry.Facts?["winners"] is JsonObject { Count: > 0 })
                .TakeWhile(entry => entry.Time > User.Now - SecondsOfDay && (entry.Facts!.Text("rmid", "") == table.room?.roomId || entry.Time < begin && entry.Facts!.Int("tbid", 0) == table.tableConf?.itemId))
                .Select(entry => PastHand.OfStory((long)entry.Time, entry.Facts!)),
        ];
    }

    internal static void Forget() => _hands.Clear();
}
