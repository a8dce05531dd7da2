using System.Globalization;

namespace Quillmoor.Server.Poker;

/// <summary>Counts for each day which cards were dealt and which hands they made, so that players can check the deal.</summary>
sealed class DealtCards
{
    /// <summary>Hands among people are counted together after a while: one alone would tell each of two what the other folded.</summary>
    static readonly TimeSpan _pause = TimeSpan.FromMinutes(10);

    readonly GameServer _server;
    readonly List<Hand> _waiting = [];

    public DealtCards(GameServer server)
    {
        _server = server;
        server.Api.Add("apprecords/get", call => Reply.Ok().With("apprecord", _Of(call.Number("day") ?? 0)));
    }

    /// <param name="hand">A hand that is over.</param>
    /// <param name="isAmongPeople">True when more than one player was none of the house's.</param>
    public void Count(Hand hand, bool isAmongPeople)
    {
        if (!isAmongPeople)
        {
            _Write([hand]);
            return;
        }
        if (_waiting.Count == 0) _server.AfterOrAtEnd(_pause, () =>
        {
            _Write(_waiting);
            _waiting.Clear();
        });
        _waiting.Add(hand);
    }

    void _Write(List<Hand> hands)
    {
        var day = (long)_server.Now / 86_400;
        var record = _Of(day);
        foreach (var hand in hands)
        {
            foreach (var card in hand.Players.SelectMany(p => p.Cards).Concat(hand.Board)) _Add(record["card"]!, card);
            foreach (var shown in hand.Result!.Shown.Values) _Add(record["hand"]!, shown.Value.ItemId);
        }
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
