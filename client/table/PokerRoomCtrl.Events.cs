namespace Quillmoor.Table;

// what others may listen to at the open table
partial class PokerRoomCtrl
{
    /// <summary>The pots of the running hand were counted anew.</summary>
    public static event Action? OnUpdateLivePots;

    /// <summary>A winner is called out.</summary>
    public static event Action<PokerRoom.WinnerData>? OnUpdateWinnerInfo;

    /// <summary>A winner gets his chips.</summary>
    public static event Action<PokerRoom.WinnerData>? OnUpdateWinnerChips;

    /// <summary>Something has happened at the table, and is shown there already.</summary>
    public static event Action<TableEvent>? OnRoomUpdate;

    /// <summary>The viewer has to choose his move now. Windows that he only reads close then.</summary>
    public static Change OnViewerAsked { get; } = new();

    /// <summary>The winners of a hand have their chips, and the felt is empty.</summary>
    public Change OnHandShown { get; } = new();

    /// <summary>True when the table opens, false when it is gone.</summary>
    public static event Action<bool>? OnComponentActive;

    /// <summary>True while the table is loaded anew.</summary>
    public static event Action<bool>? OnDataResync;

    public static event Action<string>? OnUserLeave;

    public static event Action<string>? OnUserJoin;

    /// <summary>The table is joined, or was joined again.</summary>
    public static event Action? OnJoinPokerRoom;

    /// <summary>The player wants one of his buddies to take a free seat.</summary>
    public static event Action? OnInviteWanted;

    /// <summary>A finished hand was added to the history.</summary>
    public static event Action? OnHandComplete;

    public static void TriggerOnUpdateLivePots() => OnUpdateLivePots?.Invoke();

    internal void RaiseWinnerInfo(PokerRoom.WinnerData winner) => OnUpdateWinnerInfo?.Invoke(winner);

    internal void RaiseWinnerChips(PokerRoom.WinnerData winner) => OnUpdateWinnerChips?.Invoke(winner);

    internal void RaiseHandComplete() => OnHandComplete?.Invoke();
}
