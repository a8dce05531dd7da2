using System.Globalization;

namespace Quillmoor.Server.Poker;

/// <summary>Counts for each day which cards were dealt and which hands they made, so that players can check the deal.</summary>
sealed class DealtCards
{
    /// <summary>People see so many of their hands at once: a single one would tell two of them what the other has folded.</summary>
    const int HandsAtOnce = 5;

    readonly GameServer _server;
    (long Day, JsonObject Record) _seen;
    int _unseen;

    public DealtCards(GameServer server)
    {
        _server = server;
        _seen = (_Today, _Of(_Today));
        server.Api.Add("apprecords/get", call => Reply.Ok().With("apprecord", _Show(call.Number("day") ?? 0)));
    }

    long _Today => (long)_server.Now / 86_400;

    /// <param name="hand">A hand that is over.</param>
    /// <param name="isAmongPeople">True when more than one player was none of the house's.</param>
    public void Count(Hand hand, bool isAmongPeople)
    {
        var day = _Today;
        var record = _Of(day);
        foreach (var card in hand.Players.SelectMany(p => p.Cards).Concat(hand.Board)) _Add(record["card"]!, card);
        foreach (var shown in hand.Result!.Shown.Values) _Add(record["hand"]!, shown.Value.ItemId);
        _server.Database.Execute(
            "INSERT INTO dealt_cards (day, record) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET record = ?2",
            day, record.ToJsonString());
        if (!isAmongPeople || ++_unseen == HandsAtOnce) (_seen, _unseen) = ((day, record), 0);
    }

    JsonNode _Show(long day) => day != _Today ? _Of(day) : day == _seen.Day ? _seen.Record.DeepClone() : new JsonObject();

    JsonObject _Of(long day) => _server.Database.Get<string>("SELECT record FROM dealt_cards WHERE day = ?1", day) is { } record
        ? Json.Object(record)!
        : new JsonObject { ["hand"] = new JsonObject(), ["card"] = new JsonObject() };

    static void _Add(JsonNode counts, int number)
    {
        var key = number.ToString(CultureInfo.InvariantCulture);
        counts[key] = (counts[key] is { } count ? (long)count : 0) + 1;
    }
}
