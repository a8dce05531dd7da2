namespace Quillmoor.Table.Model;

/// <summary>Which table to open, and how to join it.</summary>
public sealed record PokerRoomOptions : ClosableWindowOptions
{
    /// <summary>The table type; 0 or less when the room or the replay names it.</summary>
    public int tableId { get; init; }
    public long buyInAmount { get; init; }
    public string? roomId { get; init; }

    /// <summary>Set when the window replays a hand.</summary>
    public string? replayId { get; init; }
    public string? replayType { get; init; }

    /// <summary>Its record, which was fetched before the window opened.</summary>
    public JsonObject? replayRecord { get; init; }

    /// <summary>Whether the player steers the replay himself: pause, speed and rounds.</summary>
    public bool hasReplayControls { get; init; }

    /// <summary>In a lesson the player makes the recorded moves of his seat himself.</summary>
    public bool isLesson { get; init; }

    /// <summary>What made the player join.</summary>
    public string? src { get; init; }
    public int joinAnotherRoom { get; init; }
    public string roomInviteCode { get; init; } = "";
    public string showdownId { get; init; } = "";
    public bool preferredSelected { get; init; }
    public int preferredSeatId { get; init; } = -1;
}
