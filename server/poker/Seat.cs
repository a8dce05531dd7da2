namespace Quillmoor.Server.Poker;

/// <summary>Somebody who sits at a table, with his chips there.</summary>
sealed class Seat(int id, string user, long chips, double joined)
{
    public int Id => id;

    public string User => user;

    public double Joined => joined;

    /// <summary>His part in the running hand, also after a fold; null if he has none. As long as he has one, his chips are there.</summary>
    public HandPlayer? InHand { get; set; }

    /// <summary>Chips behind, as the table shows them; a running hand's bets are not among them.</summary>
    public long Chips { get => InHand?.ChipsSeen ?? field; set; } = chips;

    /// <summary>What he has if he leaves now: also what the table hasn't shown yet.</summary>
    public long Worth => InHand?.Chips ?? Chips;

    public int Hands { get; set; }

    /// <summary>When he sat out, 0 while he plays.</summary>
    public double SatOutAt { get; set; }

    /// <summary>True from his arrival until he has paid a blind.</summary>
    public bool OwesBlind { get; set; } = true;

    /// <summary>He loses the seat before the next hand, unless he says that he stays.</summary>
    public bool IsToGo { get; set; }

    /// <summary>Hands in a row in which he let his time run out.</summary>
    public int MissedHands { get; set; }

    /// <summary>His last turn ended without a move of his own.</summary>
    public bool HasMissed { get; set; }

    /// <summary>When he left, 0 while he is there.</summary>
    public double LeftAt { get; set; }

    /// <summary>What he has in the pot of a hand that he left.</summary>
    public long LeftInPot { get; set; }

    /// <summary>How he thinks, if he is one of the house's players.</summary>
    public HouseMind? House { get; init; }

    /// <summary>He has shown that he is there.</summary>
    public void Greet() => (MissedHands, HasMissed) = (0, false);

    public bool IsReady => Chips > 0 && SatOutAt == 0 && !IsToGo;
}
