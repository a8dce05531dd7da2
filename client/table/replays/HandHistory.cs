using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

/// <summary>The hands that the player has seen at his table. They outlive its window, and are forgotten when he goes to another.</summary>
public static class HandHistory
{
    const int MostKept = 50;

    static readonly List<(long Time, JsonObject Hand)> _hands = [];

    /// <summary>Oldest first: when they ended, and the event that told it.</summary>
    public static IReadOnlyList<(long Time, JsonObject Hand)> Hands => _hands;

    /// <summary>The id of the last hand's record; null when there is none.</summary>
    public static string? LastReplayId => _hands.Count > 0 && _hands[^1].Hand.Text("rpid") is { Length: > 0 } id ? id : null;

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

    internal static void Forget() => _hands.Clear();
}
