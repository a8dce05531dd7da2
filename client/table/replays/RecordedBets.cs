using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

/// <summary>The chips of a recorded hand, which tells only its moves: who has put in how much, what is left, what came back.</summary>
/// <param name="stacks">What each seat had before the deal.</param>
public sealed class RecordedBets(IEnumerable<KeyValuePair<int, long>> stacks)
{
    const string Folds = "fld";

    readonly Dictionary<int, long> _stacks = new(stacks), _bets = stacks.ToDictionary(seat => seat.Key, _ => 0L);
    readonly HashSet<int> _folded = [];

    /// <summary>What each seat has put in and not got back.</summary>
    public IReadOnlyDictionary<int, long> Bets => _bets;

    /// <summary>The bet that nobody has called.</summary>
    public (int Seat, long Chips)? Returned { get; private set; }

    public long StackOf(int seat) => _stacks.GetValueOrDefault(seat);

    public bool IsInHand(int seat) => _stacks.ContainsKey(seat) && !_folded.Contains(seat);

    public void Move(JsonObject move)
    {
        var (seat, chips) = (move.Int("sid", -1), Math.Max(0, move.Long("c", 0)));
        if (!_stacks.ContainsKey(seat)) return;
        var isBlind = move.ContainsKey("bl"); // the next one may still be his
        if (!isBlind) _Return(isRoundOver: false);
        _bets[seat] = _bets.GetValueOrDefault(seat) + chips;
        _stacks[seat] = Math.Max(0, _stacks[seat] - chips);
        if (move.Text("a") == Folds) Fold(seat);
        if (!isBlind) _Return(isRoundOver: false);
    }

    public void Fold(int seat) => _folded.Add(seat);

    public void EndRound() => _Return(isRoundOver: true);

    public List<(long Chips, int[] Seats)> ShareOut() => PotRules.Share(_bets, IsInHand);

    /// <summary>A bet goes back as soon as nobody can call it: its player may leave then and take it along.</summary>
    void _Return(bool isRoundOver)
    {
        if (Returned is not null || PotRules.FindReturn(_bets, IsInHand) is not { } back) return;
        if (!isRoundOver && _stacks.Any(other => other.Key != back.Seat && other.Value > 0 && IsInHand(other.Key))) return;
        Returned = back;
        _bets[back.Seat] -= back.Chips;
        _stacks[back.Seat] += back.Chips;
    }
}
