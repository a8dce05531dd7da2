using Quillmoor.Table.Model;

namespace Quillmoor.Table;

// what others may listen to at the open table
partial class PokerRoomCtrl
{
    /// <summary>The pots of the running hand were counted anew.</summary>
    public static Change OnUpdateLivePots { get; } = new();

    /// <summary>A winner is called out.</summary>
    public static Change<PokerRoom.WinnerData> OnUpdateWinnerInfo { get; } = new();

    /// <summary>A winner gets his chips.</summary>
    public static Change<PokerRoom.WinnerData> OnUpdateWinnerChips { get; } = new();

    /// <summary>Something has happened at the table where people play, and is shown there already.</summary>
    public static Change<TableEvent> OnRoomUpdate { get; } = new();

    /// <summary>Something has happened at this table, be it live or a replay.</summary>
    public Change<TableEvent> OnEventShown { get; } = new();

    /// <summary>The winners of a hand have their chips, and the felt is empty.</summary>
    public Change OnHandShown { get; } = new();

    /// <summary>True when the table opens, false when it is gone.</summary>
    public static Change<bool> OnComponentActive { get; } = new();

    /// <summary>True while the table is loaded anew.</summary>
    public static Change<bool> OnDataResync => OpenTable.OnDataResync;

    public static Change<string> OnUserLeave { get; } = new();

    public static Change<string> OnUserJoin { get; } = new();

    /// <summary>The table is joined, or was joined again.</summary>
    public static Change OnJoinPokerRoom { get; } = new();

    /// <summary>The player wants one of his buddies to take a free seat.</summary>
    public static Change OnInviteWanted { get; } = new();

    /// <summary>A finished hand was added to the history.</summary>
    public static Change OnHandComplete { get; } = new();

    public static void TriggerOnUpdateLivePots() => OnUpdateLivePots.Tell();
}
