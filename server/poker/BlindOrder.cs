namespace Quillmoor.Server.Poker;

/// <summary>Who pays which blind in a hand. The small blind is dead when its seat isn't in the hand.</summary>
public sealed record Blinds(int Small, int Big, IReadOnlyList<int> Join);

/// <summary>
/// Moves the blinds around the table. The big blind goes to the next player each hand, and the small blind
/// follows to the seat that had it, so that nobody pays the big blind twice or gets round it.
/// </summary>
public sealed class BlindOrder
{
    int _lastBig = -1;
    int _lastSmall = -1;
    int _bigBefore = -1;
    bool _isNewGame = true;

    /// <summary>The next hand starts a new game, in which nobody owes a blind. The big blind still moves on.</summary>
    public void Reset() => _isNewGame = true;

    /// <summary>
    /// The blinds of the next hand for the seats that play: two or more, in ascending order. Those of them that
    /// join a running game owe a blind, and one is enough: who comes to the seat of the small or the big one pays that.
    /// </summary>
    public Blinds Next(IReadOnlyList<int> seats, IReadOnlySet<int> owing)
    {
        var isNewGame = _isNewGame;
        var big = _After(seats, _lastBig < 0 ? seats[0] : _lastBig);
        var small = seats.Count == 2 ? _After(seats, big) : isNewGame ? seats.LastOrDefault(s => s < big, seats[^1]) : _lastBig;
        _bigBefore = isNewGame ? -1 : _lastBig;
        (_lastSmall, _lastBig) = (small, big);
        _isNewGame = false;
        return new Blinds(small, big, isNewGame
            ? []
            : [.. seats.Where(s => owing.Contains(s) && s != big && s != small)]);
    }

    /// <summary>
    /// True when the big blind of this hand has gone past a seat. Who sat out there owes it when he comes back, or he
    /// could play without ever paying one.
    /// </summary>
    public bool HasPassed(int seat) => _bigBefore >= 0 && _IsBetween(_bigBefore, seat, _lastBig);

    /// <summary>
    /// True when somebody new at a seat would have the dealer's button in the next hand instead of the last small blind, whose
    /// turn it is.
    /// </summary>
    public bool WouldTakeButton(int seat) => !_isNewGame && _IsBetween(_lastSmall, seat, _lastBig);

    static bool _IsBetween(int first, int seat, int last) => first < last ? seat > first && seat < last : seat > first || seat < last;

    static int _After(IReadOnlyList<int> seats, int seat)
    {
        foreach (var next in seats)
        {
            if (next > seat) return next;
        }
        return seats[0];
    }
}
