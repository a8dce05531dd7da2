using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

/// <summary>How a player came out of a hand.</summary>
/// <param name="Seat">Where he sat.</param>
/// <param name="User">Who he was; null when nobody knows any more.</param>
public sealed record HandOutcome(int Seat, string? User)
{
    /// <summary>What he has put in and not got back. Only a recorded hand tells it.</summary>
    public long PutIn { get; init; }

    /// <summary>What he has won of each pot.</summary>
    public IReadOnlyDictionary<int, long> Pots { get; init; } = new Dictionary<int, long>();

    public long Won => Pots.Values.Sum();

    /// <summary>The rank of the hand that he has shown; 0 or less for none.</summary>
    public int Hand { get; init; }

    /// <summary>How strong it is, from 0 to 1.</summary>
    public double Strength { get; init; }

    /// <summary>The five cards that count; none when he has shown none.</summary>
    public IReadOnlyList<int> Best { get; init; } = [];

    /// <summary>His own two cards; null when they are nobody's business.</summary>
    public IReadOnlyList<int>? Cards { get; init; }

    public bool HasFolded { get; init; }
}

/// <summary>A finished hand, as the table has told its end or as the server has recorded it.</summary>
/// <param name="Time">When it ended, in seconds of the server.</param>
/// <param name="ReplayId">The id of its record; null when there is none.</param>
/// <param name="TableId">The table type; 0 when it isn't known.</param>
/// <param name="Board">The cards on the table.</param>
/// <param name="Outcomes">The winners in the order of their pots, then all others of a recorded hand.</param>
public sealed record PastHand(long Time, string? ReplayId, int TableId, IReadOnlyList<int> Board, IReadOnlyList<HandOutcome> Outcomes)
{
    /// <summary>The pots that were won.</summary>
    public int PotCount => Outcomes.SelectMany(outcome => outcome.Pots.Keys).DefaultIfEmpty().Max() + 1;

    /// <summary>Reads the end of a hand as the open table has kept it: who won it.</summary>
    public static PastHand OfTable(long time, JsonObject told)
    {
        var (users, seats, open) = (told["GameState"]?["seatUserMap"], told["data"]?["seats"], told["opcrds"]);
        string? UserOf(int seat) => users.Text($"{seat}") ?? seats?[$"{seat}"].Text("u");
        var winners = _Winners(told["wins"]).Select(won => _Of(won, UserOf(won.seatId)) with { Cards = _Cards(open?[$"{won.seatId}"]) });
        return new PastHand(time, told.Text("rpid"), 0, _Cards(told["data"]?["game"]?["tblcrds"]) ?? [], [.. winners]);
    }

    /// <summary>
    /// Reads a recorded hand: how everybody came out of it. Cards that nobody has shown stay hidden, but for the viewer's own.
    /// </summary>
    public static PastHand OfRecord(string replayId, JsonObject record, string viewerId)
    {
        static JsonObject Part(JsonObject whole, string name) => whole[name] as JsonObject ?? [];
        var (info, data) = (Part(record, "info"), Part(record, "data"));
        var (seats, game) = (Part(data, "seats"), Part(data, "game"));
        var stacks = seats.Numbered().Select(seat => KeyValuePair.Create(seat.Key, Part(seats, $"{seat.Key}").Long("c", long.MaxValue)));
        var bets = new RecordedBets(stacks);
        foreach (var round in (game["rounds"] as JsonArray ?? []).OfType<JsonArray>())
        {
            foreach (var move in round.OfType<JsonObject>()) bets.Move(move);
            bets.EndRound();
        }
        string? UserOf(int seat) => Part(seats, $"{seat}").Text("u");

        List<HandOutcome> outcomes = [.. _Winners(data["wins"]).Select(won => _Of(won, UserOf(won.seatId)))];
        var losses = (data["losses"] as JsonArray ?? []).OfType<JsonObject>().SelectMany(pot => Part(pot, "losses").Numbered());
        foreach (var (seat, lost) in losses)
        {
            if (outcomes.All(known => known.Seat != seat)) outcomes.Add(_Lost(seat, UserOf(seat), lost as JsonObject ?? []));
        }
        foreach (var (seat, _) in seats.Numbered())
        {
            if (outcomes.All(known => known.Seat != seat)) outcomes.Add(new HandOutcome(seat, UserOf(seat)));
        }

        HandOutcome Complete(HandOutcome outcome)
        {
            var isShown = outcome.User == viewerId || outcome.Best.Count > 0;
            return outcome with
            {
                PutIn = bets.Bets.GetValueOrDefault(outcome.Seat),
                HasFolded = !bets.IsInHand(outcome.Seat),
                Cards = isShown ? _Cards(Part(game, "crds")[$"{outcome.Seat}"]) : null,
            };
        }
        var board = _Cards(game["tblcrds"]) ?? [];
        return new PastHand(info.Long("te", 0), replayId, info.Int("tbid", 0), board, [.. outcomes.Select(Complete)]);
    }

    static List<PokerRoom.WinnerData> _Winners(JsonNode? wins) => WinnersLoop.GetWinnersList(wins as JsonArray ?? [], new PokerRoom.Pots());

    static HandOutcome _Of(PokerRoom.WinnerData won, string? user) =>
        new(won.seatId, user) { Pots = won.deductions, Hand = won.handId, Strength = won.handStrength, Best = _Cards(won.cards) ?? [] };

    static HandOutcome _Lost(int seat, string? user, JsonObject lost) =>
        new(seat, user) { Hand = lost.Int("h", lost.Int("_h", -1)), Strength = lost.Double("hstr", 0), Best = _Cards(lost["crds"]) ?? [] };

    static int[]? _Cards(JsonNode? cards) => cards is JsonArray known ? [.. known.ToInts()] : null;
}
