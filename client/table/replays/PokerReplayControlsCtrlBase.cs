using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

public record PokerReplayOptions : ClosableWindowOptions
{
    /// <summary>The id of the recorded hand.</summary>
    public string replayId { get; init; } = "";

    /// <summary>"best" for a player's best hand or win, whose ids stay while their hands change; else empty.</summary>
    public string replayType { get; init; } = "";

    /// <summary>Its record, for whoever has it already.</summary>
    public JsonObject? record { get; init; }
}

/// <summary>
/// A window that shows a recorded hand. It gets the record first, from the server only when nobody has asked for it before.
/// </summary>
public abstract class PokerReplayControlsCtrlBase<TOptions> : ClosableWindowCtrl<TOptions> where TOptions : PokerReplayOptions
{
    protected override void _SetOptions(TOptions options) => GetOrFetchGameReplayData();

    protected virtual void GetOrFetchGameReplayData() => Run(async () =>
    {
        var (id, type) = (Options!.replayId, Options.replayType);
        JsonObject? record;
        try
        {
            record = Options.record?.DeepClone() as JsonObject ?? await ReplayRecords.Find(this, id, type);
        }
        catch (OperationCanceledException) when (!Life.IsCancellationRequested)
        {
            _OnNotFound();
            return;
        }
        if (id != Options.replayId) return;
        if (record is null) ReplayRecords.ShowNotFound(_OnNotFound);
        else GetGameReplayDataResponse(record);
    });

    /// <param name="record">A copy of the record, which may be changed.</param>
    protected abstract void GetGameReplayDataResponse(JsonObject record);

    /// <summary>The player has read that there is no such hand, or doesn't want to wait for it.</summary>
    protected virtual void _OnNotFound() => UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
}

/// <summary>The records of finished hands that were fetched since the game started.</summary>
public static class ReplayRecords
{
    const int MostKept = 50;

    static readonly FIFODictionary<string, JsonObject> _replayDataCache = new(MostKept);

    /// <summary>Whether a hand can have this id, which may come from a link or from typed text.</summary>
    public static bool IsId(string? replayId, string type) =>
        !string.IsNullOrEmpty(replayId) && (type == "best" || PokerRoom.TableIdOf(replayId) > 0);

    /// <summary>A copy of the record; none when the server doesn't know it.</summary>
    /// <exception cref="OperationCanceledException">The server can't be asked, and the player has given up.</exception>
    public static async Task<JsonObject?> Find(BaseComponent view, string replayId, string type)
    {
        if (!IsId(replayId, type)) return null;
        if (type != "best" && _replayDataCache.Get(replayId) is { } known) return (JsonObject)known.DeepClone();

        var reply = await view.Call("game_replays/get_replay", new() { ["rpid"] = replayId, ["rptype"] = type });
        if (reply.isCancelled) throw new OperationCanceledException();
        if (!reply.IsDone || reply.json?["replay_data"] is not JsonObject record) return null;
        if (type != "best") _replayDataCache.Add(replayId, (JsonObject)record.DeepClone());
        return record;
    }

    public static void ShowNotFound(Action? onRead) => MainSteps.Run(async _ =>
    {
        var why = Term("confirm/replay_not_found_server");
        await UIController.Choose(Term("confirm/replay_not_found"), why, [Term("confirm/alright_confirm")]);
        onRead?.Invoke();
    });
}
