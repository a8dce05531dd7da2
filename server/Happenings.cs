namespace Quillmoor.Server;

/// <summary>
/// Something that a player has done or got, or a house player. Who caused it tells it once with <see cref="GameServer.Tell"/>;
/// feeds, tasks, badges, points and statistics hear it with <see cref="GameServer.On"/>, and what they do is saved with it.
/// </summary>
/// <param name="User">Whom it happened to.</param>
public abstract record Happening(string User);

/// <summary>
/// A hand is over that he was dealt into. Changes of his record reach him when the table has shown who won; what others see
/// has to wait as long.
/// </summary>
/// <param name="User">The player.</param>
/// <param name="Table">The rules of the table.</param>
/// <param name="Room">Where it was.</param>
/// <param name="Replay">The hand to look at again.</param>
/// <param name="Won">What he took from all pots; 0 for nothing.</param>
/// <param name="IsBest">True for the one who took most.</param>
/// <param name="Hand">The item of his kind of hand, if it was shown.</param>
/// <param name="Shown">How long the table takes to call out who wins.</param>
public sealed record HandPlayed(
    string User, TableItem Table, string Room, string Replay, long Won, bool IsBest, long? Hand, TimeSpan Shown) : Happening(User)
{
    /// <summary>The big blind of this hand: contests raise it.</summary>
    public long BigBlind { get; init; } = Table.BigBlind;

    /// <summary>What was played: showdowns use the tables of other games.</summary>
    public GameMode Mode { get; init; } = Table.Mode;

    /// <summary>What he has put in and not got back.</summary>
    public long Paid { get; init; }

    /// <summary>What he has learned by it; his club gets as much.</summary>
    public long Experience { get; init; }

    /// <summary>Who else was dealt into it, and what each has put in.</summary>
    public IReadOnlyDictionary<string, long> Others { get; init; } = new Dictionary<string, long>();

    /// <summary>True in a contest, where chips are only points.</summary>
    public bool IsForPoints { get; init; }
}

/// <summary>
/// He has deleted his account. Whoever keeps something of players forgets what is his; what others need of it may stay, without
/// his name and picture.
/// </summary>
public sealed record PlayerErased(string User) : Happening(User);

/// <summary>He has reached a level.</summary>
public sealed record LevelReached(string User, long Level) : Happening(User);

/// <summary>A sit-n-go is over for him.</summary>
/// <param name="User">The player.</param>
/// <param name="Table">The rules of the table.</param>
/// <param name="Place">1 for the winner.</param>
/// <param name="Prize">The chips that he has won; 0 for none.</param>
public sealed record SitNGoOver(string User, TableItem Table, int Place, long Prize) : Happening(User);

/// <summary>He has got a badge.</summary>
/// <param name="User">The player.</param>
/// <param name="Badge">Its item.</param>
public sealed record BadgeEarned(string User, string Badge) : Happening(User);

/// <summary>He has played better than ever before.</summary>
/// <param name="User">The player.</param>
/// <param name="Kind">"bh" for his best hand, "bw" for his biggest win.</param>
/// <param name="Hand">The hand, as his profile shows it.</param>
/// <param name="Shown">How long the table takes to show it.</param>
public sealed record RecordSet(string User, string Kind, JsonObject Hand, TimeSpan Shown) : Happening(User);

/// <summary>He is a member of a club from now on.</summary>
/// <param name="User">The player.</param>
/// <param name="Clan">The club.</param>
/// <param name="Name">What it is called then.</param>
/// <param name="IsFounder">True if it is his.</param>
/// <param name="Time">When it was: the house's clubs have a past.</param>
public sealed record ClubEntered(string User, string Clan, string Name, bool IsFounder, long Time) : Happening(User);
