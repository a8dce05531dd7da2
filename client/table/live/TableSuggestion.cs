namespace Quillmoor.Table.Live;

/// <summary>Decides when the dealer points a player who waits to other tables: after a while, and a few times at most.</summary>
public sealed class TableSuggestion
{
    const int MostShown = 10;

    readonly int _longest;
    int _untilLongest, _wait;
    bool _isActive;

    /// <param name="longest">The seconds after which he does so even if somebody comes or goes all the time.</param>
    public TableSuggestion(int longest) => _longest = _untilLongest = longest;

    /// <summary>How often he has done so.</summary>
    public int Shown { get; private set; }

    /// <summary>Whether the viewer waits for others at a table that he may leave.</summary>
    public static bool IsFitting(PokerLobbyGameTypes mode, bool isPrivate, bool isSeated, bool isContestOn, int taken, int seats) =>
        isSeated && !isPrivate && mode switch
        {
            PokerLobbyGameTypes.TexasHoldem => taken <= 1,
            PokerLobbyGameTypes.SitNGO => taken < seats && !isContestOn,
            _ => false,
        };

    /// <summary>Begins to count anew.</summary>
    public void Start(int seconds) => (_isActive, _wait) = (Shown < MostShown, seconds);

    public void End() => _isActive = false;

    /// <summary>Another second has passed.</summary>
    /// <returns>True when the dealer is to speak now.</returns>
    public bool Tick()
    {
        if (!_isActive) return false;
        (_wait, _untilLongest) = (_wait - 1, _untilLongest - 1);
        if (_wait > 0 && _untilLongest > 0) return false;
        if (_untilLongest <= 0) _untilLongest = _longest;
        _isActive = false;
        Shown++;
        return true;
    }
}
