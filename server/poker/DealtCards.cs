using System.Globalization;

namespace Quillmoor.Server.Poker;

/// <summary>Counts for each day which cards were dealt and which hands they made, so that players can check the deal.</summary>
sealed class DealtCards
{
    readonly GameServer _server;

    public DealtCards(GameServer server)
    {
        _server = server;
        server.Api.Add("apprecords/get", call => Reply.Ok().With("apprecord", _Of(call.Number("day") ?? 0)));
    }

    public void Count(Hand hand)
    {
        var day = (long)_server.Now / 86_400;
        var record = _Of(day);
        foreach (var card in hand.Players.SelectMany(p => p.Cards).Concat(hand.Board)) _Add(record["card"]!, card);
        foreach (var shown in hand.Result!.Shown.Values) _Add(record["hand"]!, shown.Value.ItemId);
        _server.Database.Execute(
            "INSERT INTO dealt_cards (day, record) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET record = ?2",
            day, record.ToJsonString());
    }

    JsonObject _Of(long day) => _server.Database.Get<string>("SELECT record FROM dealt_cards WHERE day = ?1", day) is { } record
        ? Json.Object(record)!
        : new JsonObject { ["hand"] = new JsonObject(), ["card"] = new JsonObject() };

    static void _Add(JsonNode counts, int number)
    {
        var key = number.ToString(CultureInfo.InvariantCulture);
        counts[key] = (counts[key] is { } count ? (long)count : 0) + 1;
    }
}
