using System.Globalization;
using Quillmoor.Table.Live;
using Quillmoor.Table.Moves;

namespace Quillmoor.Table;

// What others ask of a table at which people play. Anywhere else nothing happens.
partial class PokerRoomCtrl
{
    /// <summary>What this table does beside drawing; none in a replay and in the tutorial.</summary>
    public LiveTable? live { get; private set; }

    /// <summary>A hand that was played before, in a replay or in the tutorial.</summary>
    public bool IsReplay => live is null;

    /// <summary>A replay in which the player makes the moves of his seat himself; they go nowhere.</summary>
    public bool IsReplaySim => Options is { isLesson: true };

    /// <summary>A recorded hand under the player's own control; nothing is dealt after it.</summary>
    internal bool EndsWithHand => Options is { hasReplayControls: true };

    /// <summary>The player has asked to leave.</summary>
    public bool LeaveRoomRequest
    {
        get => live is { LeaveRoomRequest: true };
        set => live?.LeaveRoomRequest = value;
    }

    /// <summary>Hands begun while the viewer was seated.</summary>
    public int HandsPlayed => live?.HandsPlayed ?? 0;

    /// <summary>The last move sent, until the table has answered.</summary>
    public Dictionary<string, string?>? LastMoveRequestParams => live?.LastMoveRequestParams;

    /// <summary>The table is being loaded anew; events wait until then.</summary>
    public bool _reSyncingActive => live is { IsSyncing: true };

    /// <inheritdoc cref="LiveTable.ReSyncRoomData"/>
    public void ReSyncRoomData(string reason) => live?.ReSyncRoomData(reason);

    public void OnClickTipDealerButton() => live?.OnClickTipDealerButton();

    /// <summary>Makes the move that the viewer has chosen.</summary>
    /// <param name="action">Which one.</param>
    /// <param name="source">How he has chosen it: by a button or ahead.</param>
    /// <param name="chips">What a raise puts in.</param>
    /// <param name="reported">More about a choice made ahead.</param>
    internal void Play(string action, string source, long chips, IEnumerable<KeyValuePair<string, string?>>? reported = null)
    {
        if (room is not { data.seats.viewerSeatId: >= 0 and var seat }) return;
        Dictionary<string, string?> move = new(reported ?? [])
        {
            ["e"] = action, ["rmid"] = room.roomId, ["sid"] = $"{seat}",
            ["_src"] = source, ["tm"] = User.Now.ToString(CultureInfo.InvariantCulture),
        };
        if (action == AutoPlay.Raise) move["c"] = chips.ToString(CultureInfo.InvariantCulture);
        autoPlay.ForgetLastTouched();
        SendPlayerMove(move);
    }

    /// <summary>The viewer has chosen his move.</summary>
    public void SendPlayerMove(Dictionary<string, string?> move)
    {
        seats.Viewer?.HideProgresRim();
        HideMessage(); // the dealer's question is answered
        live?.SendPlayerMove(move);
    }
}
