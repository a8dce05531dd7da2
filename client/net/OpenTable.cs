namespace Quillmoor.Net;

/// <summary>What the ground floors may know of the poker table on the screen. The table's window registers itself here.</summary>
public interface IOpenTable
{
    /// <summary>None until the table knows its room.</summary>
    string? RoomId { get; }

    /// <summary>The id under which the running hand can be replayed.</summary>
    string? ReplayId { get; }

    /// <summary>The kind of table; none until the catalogue knows it.</summary>
    Items.ItemConf? Table => null;

    /// <summary>What others type to come to a private table.</summary>
    string? InviteCode => null;

    /// <summary>People play here, the room is loaded and its table is known in the catalogue.</summary>
    bool IsLoaded { get; }

    /// <summary>The player sits at the table.</summary>
    bool IsSeated { get; }

    /// <summary>The table fetches its whole state anew.</summary>
    bool IsSyncing { get; }

    /// <summary>Hands that the player has played since the table was opened.</summary>
    int HandsPlayed { get; }

    /// <summary>The parameters of the last move.</summary>
    Dictionary<string, string?>? LastMove { get; }

    /// <summary>What else the player gives up with his seat, a line for each.</summary>
    IEnumerable<string> LeaveWarnings => [];

    /// <summary>Leaves for the lobby without a question.</summary>
    void LeaveToLobby();

    /// <summary>The back key has reached the table.</summary>
    void OnBackKey() { }

    /// <summary>How the table shows players may have changed.</summary>
    void RefreshPlayerRelation() { }

    /// <summary>Goes from the screen; the seat stays.</summary>
    void Close() { }
}

/// <summary>The poker table on the screen.</summary>
public static class OpenTable
{
    /// <summary>None while no table is open.</summary>
    public static IOpenTable? instance { get; set; }

    /// <summary>Something has happened at the table, or it was loaded anew.</summary>
    public static Change Changed { get; } = new();

    /// <summary>Told with true when the table begins to fetch its state anew, and with false at the end.</summary>
    public static Change<bool> OnDataResync { get; } = new();
}
