namespace Quillmoor.Session;

/// <summary>What a member of a club may do, by the ranks of both. The server decides; this says which buttons there are.</summary>
public static class ClanRights
{
    public const int Leader = 9, Deputy = 8, Manager = 5, Member = 1;

    /// <summary>From this level on a player can be in a club.</summary>
    public static int FirstLevel => Items.instance.GetGameConfig("CLMML", 0);

    /// <summary>Answers requests, changes the club and keeps its wall clean.</summary>
    public static bool IsAdmin(int rank) => rank is Leader or Deputy or Manager;

    /// <summary>Changes what stands beside a member's name.</summary>
    public static bool MayEdit(int viewer, int member, bool isViewer) => IsAdmin(viewer) && (isViewer || member < viewer);

    /// <summary>Gives a member a rank. Only a leader gives his own away.</summary>
    public static bool MayGive(int viewer, int member, int rank, bool isViewer) =>
        isViewer ? rank == viewer : viewer == Leader || IsAdmin(viewer) && rank < viewer && member < viewer;

    public static bool MayRemove(int viewer, int member, bool isViewer) =>
        IsAdmin(viewer) && !isViewer && member != Leader && member < viewer;
}
