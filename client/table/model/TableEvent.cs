namespace Quillmoor.Table.Model;

public enum MoveKind
{
    None,
    Fold,
    Check,
    Call,
    Raise,
    AllIn,
}

public enum BlindKind
{
    None,
    Small,
    Big,
    Join,

    /// <summary>What everybody puts in before the blinds.</summary>
    Ante,
}

/// <summary>Something that has happened at a table. The room has changed already when this is told.</summary>
public abstract record TableEvent;

/// <summary>There are too few players for a hand.</summary>
public sealed record PlayersMissing : TableEvent;

/// <param name="WasViewerSeated">Whether the viewer had a seat when it began.</param>
public sealed record HandBegan(bool WasViewerSeated) : TableEvent;

/// <summary>The viewer has his cards.</summary>
public sealed record ViewerDealt(int Seat) : TableEvent;

/// <summary>The viewer's hand has another strength.</summary>
public sealed record StrengthChanged : TableEvent;

/// <param name="Seat">Whose turn it is.</param>
/// <param name="IsViewer">True when it is the viewer's.</param>
public sealed record TurnBegan(int Seat, bool IsViewer) : TableEvent;

/// <param name="Seat">Who moved.</param>
/// <param name="User">The player there.</param>
/// <param name="Move">What he did; a blind is a raise or a call, too.</param>
/// <param name="Chips">What he put in with it.</param>
/// <param name="Blind">Which blind it was.</param>
/// <param name="Source">What made the move, as the client or the server has named it.</param>
public sealed record Moved(int Seat, string? User, MoveKind Move, long Chips, BlindKind Blind, string Source) : TableEvent;

/// <param name="Round">The rounds that are over: 1 on the flop.</param>
/// <param name="Returns">Bets that nobody has called.</param>
/// <param name="OpenCards">The cards of those who can't bet any more, by seat.</param>
public sealed record RoundBegan(int Round, IReadOnlyList<PotReturn> Returns, IReadOnlyDictionary<int, int[]> OpenCards) : TableEvent;

/// <summary>Chips that go back to a player.</summary>
/// <param name="Seat">His seat.</param>
/// <param name="Chips">How many.</param>
/// <param name="Stack">What he has with them; none when it isn't told.</param>
public sealed record PotReturn(int Seat, long Chips, long? Stack);

/// <param name="Winners">In the order of the first pot that each wins.</param>
/// <param name="Rakes">The share of the house, pot by pot.</param>
/// <param name="Returns">Bets that nobody has called.</param>
/// <param name="OpenCards">The cards that had to be shown, by seat.</param>
/// <param name="Hands">The ranks of the shown hands, by seat.</param>
/// <param name="Users">Who sat where; some may leave with the end of the hand.</param>
/// <param name="ViewerXp">The experience that the viewer has gained.</param>
/// <param name="Told">All that the server has told, for the history.</param>
public sealed record HandEnded(
    IReadOnlyList<PokerRoom.WinnerData> Winners,
    IReadOnlyList<long> Rakes,
    IReadOnlyList<PotReturn> Returns,
    IReadOnlyDictionary<int, int[]> OpenCards,
    IReadOnlyDictionary<int, int> Hands,
    IReadOnlyDictionary<int, string> Users,
    long ViewerXp,
    JsonObject Told) : TableEvent
{
    public bool HasWon(string userId) => Winners.Any(winner => Users.GetValueOrDefault(winner.seatId) == userId);
}

/// <summary>Everybody has his chips back.</summary>
public sealed record HandCancelled : TableEvent;

/// <summary>Cards of others are turned over.</summary>
public sealed record CardsOpened(IReadOnlyDictionary<int, int[]> Cards) : TableEvent;

/// <summary>A player shows cards that nobody had to see.</summary>
/// <param name="Seat">His seat.</param>
/// <param name="Cards">The cards.</param>
/// <param name="Hand">The rank of his hand; 0 or less when it isn't told.</param>
public sealed record CardsShown(int Seat, int[] Cards, int Hand) : TableEvent;

/// <summary>The cards on the table, or who sits there, were told anew.</summary>
public sealed record TableRenewed : TableEvent;

/// <summary>A player takes a break, or comes back.</summary>
public sealed record SatOut(int Seat, bool IsOut) : TableEvent;

public sealed record Joined(int Seat, string? User) : TableEvent;

/// <param name="Seat">The seat that is free now.</param>
/// <param name="User">Who sat there.</param>
/// <param name="WasViewer">True when it was the viewer's.</param>
/// <param name="MoneyLog">What he has won and spent at the table, when it is told.</param>
public sealed record Left(int Seat, string? User, bool WasViewer, JsonArray? MoneyLog) : TableEvent
{
    /// <summary>What the viewer had before him.</summary>
    public long Chips { get; init; }

    /// <summary>True when the player is out of a sit-n-go, or has won it: his place was told, and there is no more to say.</summary>
    public bool HasPlace { get; init; }

    /// <summary>True at the table of a showdown: the player is out there, plays on at another one, or has won.</summary>
    public bool IsInShowdown { get; init; }
}

/// <summary>A player has given the dealer a tip.</summary>
/// <param name="Seat">His seat.</param>
/// <param name="User">The player.</param>
/// <param name="Tip">What the dealer gets.</param>
public sealed record Paid(int Seat, string? User, long Tip) : TableEvent;

/// <summary>A player sends an emoji or a gift.</summary>
/// <param name="Seat">His seat.</param>
/// <param name="User">The player.</param>
/// <param name="Item">What he sends, by its id in the catalogue.</param>
/// <param name="IsGift">Whether it stays for some hands.</param>
/// <param name="Receivers">Who gets one each; he may be among them.</param>
/// <param name="ToDealer">Whether the dealer gets one, too.</param>
public sealed record ItemSent(int Seat, string? User, int Item, bool IsGift, IReadOnlyList<string> Receivers, bool ToDealer) : TableEvent;

/// <summary>Somebody in the room says something.</summary>
/// <param name="User">Who it is.</param>
/// <param name="Text">His words, without any markup of the game.</param>
/// <param name="Target">The player at the table whom he speaks to, if he names one.</param>
public sealed record ChatSaid(string User, string Text, string? Target) : TableEvent
{
    /// <summary>What he has said with his own voice; "" for words.</summary>
    public string VoiceId { get; init; } = "";

    public double VoiceSeconds { get; init; }
}

/// <summary>Something that holds for the whole table is different.</summary>
/// <param name="NextBlinds">The blinds from the next hand on, when they rise.</param>
public sealed record TermsChanged(Blinds? NextBlinds) : TableEvent;

/// <summary>The server is about to close for games as old as this one.</summary>
public sealed record ServerCloses : TableEvent;

/// <summary>Players are out of a sit-n-go; the last one has won it.</summary>
/// <param name="Places">The places, as far as they are known now.</param>
/// <param name="ViewerMoneyLog">What the viewer has won and spent, when he is among them and it is told.</param>
public sealed record PlacesTaken(IReadOnlyList<PlaceTaken> Places, JsonArray? ViewerMoneyLog = null) : TableEvent;

/// <param name="User">Who is out.</param>
/// <param name="Place">1 for the winner.</param>
/// <param name="Chips">His prize.</param>
/// <param name="BuddyChips">His prize in buddy chips.</param>
public sealed record PlaceTaken(string? User, long Place, long Chips, long BuddyChips) : TableEvent
{
    public long Prize => Math.Max(Chips, BuddyChips);
}

/// <summary>A winner is called out, while the end of a hand is shown.</summary>
/// <param name="User">Who it is.</param>
/// <param name="Chips">What he wins.</param>
/// <param name="Hand">His hand in words; none when nobody has seen it.</param>
/// <param name="Cards">The cards of it.</param>
/// <param name="Pots">The names of the pots that he takes chips from.</param>
public sealed record WinnerCalled(
    string? User, long Chips, string? Hand, IReadOnlyList<int> Cards, IReadOnlyList<string> Pots) : TableEvent;

/// <summary>The house has its share of a hand.</summary>
public sealed record RakeTaken(long Chips) : TableEvent;

/// <summary>The viewer has his experience for a hand.</summary>
public sealed record ExperienceGained(long Xp) : TableEvent;
