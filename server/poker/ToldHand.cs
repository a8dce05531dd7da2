namespace Quillmoor.Server.Poker;

/// <summary>
/// The last hand of a table as the games there have heard of it, so that whoever asks for the whole room sees what the others see.
/// </summary>
sealed class ToldHand
{
    const string ToAct = "p", In = "in";

    readonly SortedDictionary<int, JsonObject> _players = [];
    readonly List<JsonArray> _rounds = [];
    JsonArray _moves = [], _pots = [], _board = [];
    JsonObject _facts = [];

    public double Start { get; private set; }

    /// <summary>0 until it is over.</summary>
    public double End { get; set; }

    /// <summary>Nobody could bet any more, and all have seen the cards.</summary>
    public bool AreCardsShown { get; set; }

    /// <summary>All know of the bet that nobody has called.</summary>
    public bool IsReturnTold { get; set; }

    /// <summary>The moves of each betting round.</summary>
    public IEnumerable<JsonArray> Rounds => _rounds.Append(_moves);

    /// <param name="start">When it begins.</param>
    /// <param name="seats">Who has got cards.</param>
    /// <param name="facts">What holds until its end, such as who pays the blinds.</param>
    public void Begin(double start, IEnumerable<int> seats, JsonObject facts)
    {
        Clear();
        (Start, End, AreCardsShown, IsReturnTold, _facts) = (start, 0, false, false, facts);
        foreach (var seat in seats) _players.Add(seat, new JsonObject { ["s"] = In });
    }

    /// <summary>Nothing of it is to be seen any more.</summary>
    public void Clear()
    {
        ForgetPlayers();
        _rounds.Clear();
        (_moves, _pots, _board) = ([], [], []);
    }

    public void ForgetPlayers() => _players.Clear();

    public void Forget(int seat) => _players.Remove(seat);

    /// <param name="seat">Whose turn it is.</param>
    /// <param name="options">What he may do.</param>
    /// <returns>What there is to tell of him.</returns>
    public JsonNode Ask(int seat, JsonObject options)
    {
        _players[seat] = new JsonObject { ["s"] = ToAct, ["opt"] = options };
        return _players[seat].DeepClone();
    }

    /// <param name="move">The move.</param>
    /// <param name="told">What is told of it.</param>
    /// <returns>What has become of the player.</returns>
    public string Add(HandMove move, JsonObject told)
    {
        _moves.Add((JsonNode)told);
        var status = move.Kind == MoveKind.Fold ? "fld" : move.Left == 0 ? "ali" : In;
        _players[move.Seat]["s"] = status;
        return status;
    }

    /// <summary>The betting round is over, and the next cards lie on the table.</summary>
    public void EndRound(Hand hand)
    {
        _rounds.Add(_moves);
        _moves = [];
        ShowTable(hand);
    }

    /// <summary>All see the pots and cards as they are now. Who was asked when the others left has nothing to decide any more.</summary>
    public void ShowTable(Hand hand)
    {
        _pots = new([.. hand.Pots().Select(pot => new JsonObject { ["c"] = pot.Chips, ["p"] = Json.Keys(pot.Seats) })]);
        _board = Json.Numbers(hand.Board);
        foreach (var asked in _players.Values.Where(player => player["s"]!.ToString() == ToAct)) asked["s"] = In;
    }

    /// <summary>What each betting round changes.</summary>
    public JsonObject TableJson() => new()
    {
        ["p"] = HandJson.BySeat(_players, entry => entry.Key, entry => entry.Value.DeepClone()),
        ["tblcrds"] = _board.DeepClone(),
        ["pots"] = _pots.DeepClone(),
    };

    /// <summary>All of it.</summary>
    public JsonObject ToJson()
    {
        var game = TableJson();
        foreach (var (key, fact) in _facts) game[key] = fact?.DeepClone();
        game["ts"] = (long)Start;
        game["te"] = (long)End;
        game["moves"] = _moves.DeepClone();
        game["rounds"] = new JsonArray([.. _rounds.Select(round => round.DeepClone())]);
        return game;
    }
}
