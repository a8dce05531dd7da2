using System.Globalization;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

/// <summary>
/// The server's record of a hand as the events that a table hears while it is played. The record holds moves, cards and
/// winners; pots, returned bets and stacks are worked out here.
/// </summary>
public sealed class HandReplay : RecordedHand
{
    const double SecondsBeforeDeal = 2, SecondsToCards = 0.5, SecondsPerWinner = 8;

    readonly JsonObject _info, _seats, _game, _data;
    readonly JsonObject[][] _rounds;
    readonly RecordedBets _bets;
    readonly HashSet<int> _seated, _staysToEnd;
    readonly HandOutcome? _viewer;
    readonly Queue<(double Time, int MovesLeft, int Seat)> _leaves;
    int _movesLeft;
    bool _isReturnTold;

    HandReplay(string replayId, JsonObject record, string viewerId)
        : base(_RoomOf(replayId, record), ((JsonObject)record["info"]!).Double("tc", 0) - SecondsBeforeDeal)
    {
        (_info, _data) = ((JsonObject)record["info"]!, (JsonObject)record["data"]!);
        (_game, _seats) = ((JsonObject)_data["game"]!, (JsonObject)_data["seats"]!);
        _rounds = [.. ((JsonArray)_game["rounds"]!).Select(_ReadRound)];
        _bets = new RecordedBets(_seats.Numbered().Select(seat => KeyValuePair.Create(seat.Key, ((JsonObject)seat.Value!).Long("c", 0))));
        _seated = [.. _seats.Numbered().Select(seat => seat.Key)];
        var canWin = ((JsonArray)_data["wins"]!).OfType<JsonObject>().SelectMany(pot => pot["p"] as JsonArray ?? []);
        _staysToEnd = [.. canWin.Select(seat => (int)(JsonFields.ToLong(seat) ?? -1))];
        _movesLeft = _rounds.Sum(moves => moves.Length);
        var leaves = (_game["lvs"] as JsonArray ?? []).OfType<JsonObject>().Select(_ReadLeave);
        _leaves = new(leaves.OrderBy(leave => leave.Time).ThenByDescending(leave => leave.MovesLeft));
        Hand = PastHand.OfRecord(replayId, record, viewerId);
        ShownId = _info.Text("rpid_s", replayId);
        _viewer = Hand.Outcomes.FirstOrDefault(outcome => outcome.User == viewerId);
        _Tell();
    }

    /// <summary>How everybody came out of it.</summary>
    public PastHand Hand { get; }

    /// <summary>The id that is shown and shared.</summary>
    public string ShownId { get; }

    /// <summary>The betting rounds that were played, 1 to 4.</summary>
    public int Rounds => _rounds.Length;

    /// <summary>When the last winner has his chips.</summary>
    public double Finish => Moments[^1].Time + SecondsPerWinner * Hand.Outcomes.Count(outcome => outcome.Won > 0);

    /// <summary>Reads a record; none when it is no whole hand.</summary>
    /// <param name="replayId">The id by which it was asked for.</param>
    /// <param name="record">The record.</param>
    /// <param name="viewerId">Who looks on: only his own cards are known to him from the start.</param>
    public static HandReplay? Read(string replayId, JsonObject? record, string viewerId) =>
        record is not null && _IsWhole(record) ? new HandReplay(replayId, record, viewerId) : null;

    static JsonObject _RoomOf(string replayId, JsonObject record)
    {
        var (info, data) = ((JsonObject)record["info"]!, record["data"]!);
        var hands = info.Long("sitngo_hc", 0);
        return new()
        {
            ["id"] = replayId, // the room itself may still be open, and he may want to go there
            ["info"] = new JsonObject
            {
                ["tbid"] = info["tbid"]?.DeepClone(),
                ["rpid"] = info.Text("rpid_s", replayId),
                ["sitngo_status"] = hands > 0 ? "active" : "",
            },
            ["stats"] = new JsonObject { ["sitngo_hc"] = hands, ["blf"] = _BlindFactorOf(record) },
            ["data"] = new JsonObject
            {
                ["seats"] = data["seats"]!.DeepClone(),
                ["game"] = new JsonObject { ["lat_data"] = data["lat_data"]?.DeepClone() },
            },
        };
    }

    /// <summary>How many times the table's blinds were paid: events raise them. Who had less left has paid less.</summary>
    static long _BlindFactorOf(JsonObject record)
    {
        if (Items.instance.GetItem(((JsonObject)record["info"]!).Int("tbid", 0))?.pokerTableInfo is not { } table) return 1;
        var first = record["data"]!["game"]!["rounds"]![0] as JsonArray ?? [];
        return first.OfType<JsonObject>().Select(move => move.Text("bl", "") switch
        {
            "sb" => move.Long("c", 0) / Math.Max(1, table.smallBlind),
            "bb" => move.Long("c", 0) / Math.Max(1, table.bigBlind),
            _ => 0,
        }).Append(1).Max();
    }

    static bool _IsWhole(JsonObject record) =>
        record["info"] is JsonObject info && info.Double("tc", 0) > 0 && record["data"] is JsonObject data
        && data["seats"] is JsonObject { Count: > 1 } seats && seats.All(seat => seat.Value is JsonObject)
        && data["wins"] is JsonArray wins && wins.All(pot => pot is JsonObject)
        && data["game"] is JsonObject game && game["rounds"] is JsonArray { Count: > 0 and <= End };

    /// <summary>The moves of a round, as far as it is known who has made them.</summary>
    JsonObject[] _ReadRound(JsonNode? round) =>
        [.. (round as JsonArray ?? []).OfType<JsonObject>().Where(move => _seats.ContainsKey(_Key(move.Int("sid", -1))))];

    void _Tell()
    {
        var roundPause = Math.Max(0, Items.instance.GetGameConfig("NRWD", 1));
        var movePause = Math.Max(0, Items.instance.GetGameConfig("FMWD", 1));
        var time = _TellDeal(Start + SecondsBeforeDeal);
        for (var round = 0; round < Rounds; round++)
        {
            if (round > 0)
            {
                time += roundPause;
                _TellRound(time, round);
                time += movePause;
            }
            foreach (var move in _rounds[round]) time = _TellMove(time, round, move);
            _bets.EndRound();
        }
        time += roundPause;
        _TellLeaves(time, time, Rounds - 1, isEnd: true);
        _TellEnd(time);
    }

    /// <returns>When everybody has his cards.</returns>
    double _TellDeal(double time)
    {
        var players = _seated.Select(seat => KeyValuePair.Create(_Key(seat), (JsonNode?)new JsonObject { ["s"] = "in" }));
        _Add(time, 0, new()
        {
            ["a"] = "nh",
            ["data"] = new JsonObject
            {
                ["game"] = new JsonObject
                {
                    ["p"] = new JsonObject(players),
                    ["sbl"] = _game["sbl"]?.DeepClone(), ["bbl"] = _game["bbl"]?.DeepClone(), ["jbl"] = _game["jbl"]?.DeepClone(),
                    ["tblcrds"] = new JsonArray(), ["moves"] = new JsonArray(), ["pots"] = new JsonArray(),
                },
            },
        });
        if (_viewer is not { Cards: { } cards }) return time;

        time += SecondsToCards;
        _Add(time, 0, new()
        {
            ["a"] = "nhcrd", ["sid"] = _Key(_viewer.Seat),
            ["data"] = new JsonObject { ["game"] = new JsonObject { ["crds"] = _Numbers(cards) } },
        });
        return time;
    }

    /// <returns>The time of the move, which the record knows; it is never before that of the last one.</returns>
    double _TellMove(double before, int round, JsonObject move)
    {
        var seat = move.Int("sid", -1);
        var time = Math.Max(before, Math.Min(move.Double("tm", before), _info.Double("te", double.MaxValue)));
        if (!move.ContainsKey("bl") && _seated.Contains(seat)) _Add(before, round, new()
        {
            ["a"] = "p", ["sid"] = _Key(seat),
            ["pd"] = new JsonObject { ["s"] = "p", ["opt"] = new JsonObject { ["ts"] = before } },
        });
        _TellLeaves(before, time, round); // while he thinks

        _movesLeft--;
        _bets.Move(move);
        var status = !_bets.IsInHand(seat) ? PokerRoom.PlayerInfo.Folded : _bets.StackOf(seat) == 0 ? PokerRoom.PlayerInfo.AllIn : "in";
        _Add(time, round, new()
        {
            ["a"] = "nm", ["sid"] = _Key(seat), ["md"] = move.DeepClone(),
            ["sd"] = new JsonObject { ["c"] = _bets.StackOf(seat) },
            ["pd"] = new JsonObject { ["s"] = status },
        });
        _TellLeaves(time, time, round);
        return time;
    }

    /// <summary>Whoever leaves has folded before, whatever the whole seconds of the record say.</summary>
    (double Time, int MovesLeft, int Seat) _ReadLeave(JsonObject leave)
    {
        var seat = leave.Int("sid", -1);
        JsonObject[] moves = [.. _rounds.SelectMany(moves => moves)];
        var last = Array.FindLastIndex(moves, move => move.Int("sid", -1) == seat);
        return (Math.Max(leave.Double("t", 0), last < 0 ? 0 : moves[last].Double("tm", 0)), moves.Length - 1 - last, seat);
    }

    void _TellLeaves(double from, double until, int round, bool isEnd = false)
    {
        while (_leaves.TryPeek(out var leave) && (isEnd || leave.Time <= until) && leave.MovesLeft >= _movesLeft)
        {
            _leaves.Dequeue();
            var hasFolded = _movesLeft > 0 && _bets.StackOf(leave.Seat) > 0 && !_staysToEnd.Contains(leave.Seat);
            if (hasFolded) _bets.Fold(leave.Seat); // whoever is all in, or has seen it all, may still win
            if (leave.Seat == _viewer?.Seat) continue; // the table would turn around
            if (_seated.Remove(leave.Seat)) _Add(Math.Clamp(leave.Time, from, until), round, new()
            {
                ["a"] = "l", ["sid"] = _Key(leave.Seat), ["uid"] = _seats[_Key(leave.Seat)]?["u"]?.DeepClone(),
            });
        }
    }

    void _TellRound(double time, int round)
    {
        var told = new JsonObject { ["a"] = "nr" };
        _AddPots(told, _BoardOf(round));
        _Add(time, round, told);
    }

    void _TellEnd(double time)
    {
        var told = new JsonObject
        {
            ["a"] = "eoh", ["wins"] = _data["wins"]!.DeepClone(), ["rpid"] = ShownId,
            ["opcrds"] = _OpenCards(), ["ophstri"] = _data["ophstri"]?.DeepClone(),
        };
        _AddPots(told, Hand.Board);
        var won = Hand.Outcomes.ToDictionary(outcome => outcome.Seat, outcome => outcome.Won);
        told["data"]!["seats"] = new JsonObject(_seated.Select(seat =>
        {
            var known = (JsonObject)_seats[_Key(seat)]!;
            var chips = _bets.StackOf(seat) + won.GetValueOrDefault(seat) - known.Long("tip", 0);
            return KeyValuePair.Create(_Key(seat), (JsonNode?)new JsonObject { ["u"] = known["u"]?.DeepClone(), ["c"] = chips });
        }));
        _Add(time, End, told);
    }

    /// <summary>Tells the pots as they are now, and the bet that nobody has called, once.</summary>
    void _AddPots(JsonObject told, IEnumerable<int> board)
    {
        if (!_isReturnTold && _bets.Returned is { } back)
        {
            _isReturnTold = true;
            if (_seated.Contains(back.Seat)) told["rtns"] = new JsonArray(new JsonObject
            {
                ["sid"] = _Key(back.Seat), ["c"] = back.Chips, ["car"] = _bets.StackOf(back.Seat),
            });
        }
        var pots = _bets.ShareOut().Select(pot => new JsonObject { ["c"] = pot.Chips, ["p"] = _Numbers(pot.Seats) });
        told["data"] = new JsonObject
        {
            ["game"] = new JsonObject
            {
                ["tblcrds"] = _Numbers(board),
                ["pots"] = new JsonArray([.. pots]),
            },
        };
    }

    /// <summary>The cards that lie on the table in a round.</summary>
    IEnumerable<int> _BoardOf(int round)
    {
        var sequence = Items.instance.GetItem(Hand.TableId)?.pokerTableInfo?.cardOpenSequence;
        var opened = sequence is { Count: > 1 } ? sequence : ["0", "3", "1", "1"];
        var known = opened.Take(round + 1).Sum(cards => int.TryParse(cards, CultureInfo.InvariantCulture, out var count) ? count : 0);
        return Hand.Board.Take(known);
    }

    /// <summary>The cards that had to be shown; nobody else's are told.</summary>
    JsonObject _OpenCards() => new(Hand.Outcomes.Where(outcome => outcome is { Best.Count: > 0, Cards: not null })
        .Select(outcome => KeyValuePair.Create(_Key(outcome.Seat), (JsonNode?)_Numbers(outcome.Cards!))));

    static string _Key(int seat) => seat.ToString(CultureInfo.InvariantCulture);

    static JsonArray _Numbers(IEnumerable<int> numbers) => new([.. numbers.Select(number => (JsonNode)number)]);
}
