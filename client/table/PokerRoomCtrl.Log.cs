using Quillmoor.Table.Model;
using Quillmoor.Table.Panels;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table;

// The story of the table: what its events were, for those who want to read it.
partial class PokerRoomCtrl
{
    const int MostRoomActions = 150;

    readonly List<RoomActionData> _roomActions = [];

    /// <summary>The story has a new line.</summary>
    public Change OnUpdateRoomActions { get; } = new();

    /// <summary>The last lines of the story, the newest first.</summary>
    public IReadOnlyList<RoomActionData> GetRoomActions() => _roomActions;

    /// <summary>Writes down what has happened, and tells it beside the buttons.</summary>
    /// <param name="happened">What it was.</param>
    /// <param name="isTold">False for what is only there to be looked up.</param>
    internal void Log(TableEvent happened, bool isTold = true)
    {
        foreach (var line in RoomActionData.Of(happened, GetTimeNow()))
        {
            _roomActions.Insert(0, line);
            if (_roomActions.Count > MostRoomActions) _roomActions.RemoveAt(MostRoomActions);
            if (isTold && PokerLeaveRoomWindowCtrl.instance is null) _controls.ShowEvent(line.GetEventString());
        }
        OnUpdateRoomActions.Tell();
    }
}
