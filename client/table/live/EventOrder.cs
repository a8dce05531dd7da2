namespace Quillmoor.Table.Live;

/// <summary>
/// Keeps the events of a room in order. Those for the whole room are numbered: a gap means that one was missed, and
/// the room has to be loaded anew. What arrives until then is held back, so that no turn gets lost meanwhile.
/// </summary>
public sealed class EventOrder
{
    readonly List<JsonObject> _held = [];
    string _lastText = "";
    long _loadedCount = -1;

    public enum Step
    {
        Apply,
        Ignore,
        LoadAnew,
    }

    /// <summary>The number of the last event that counts, -1 before there is a room.</summary>
    public long LastCount { get; private set; } = -1;

    public Step Next(JsonObject data)
    {
        if (data.Long("evc") is not { } count) return Step.Apply;
        if (LastCount != -1 && count - LastCount >= 2) return Step.LoadAnew;
        if (count <= _loadedCount) return Step.Ignore; // late: the room was loaded after it

        var text = data.ToJsonString();
        if (count == LastCount && text == _lastText) return Step.Ignore; // twice: a bet would count double

        // a room that counts anew begins below, so an older number alone is no reason to ignore the event
        (LastCount, _lastText, _loadedCount) = (count, text, -1);
        return Step.Apply;
    }

    public void Hold(JsonObject data) => _held.Add(data);

    /// <summary>The room was loaded, as it was after so many events.</summary>
    /// <returns>The events held back that came after that.</returns>
    public IReadOnlyList<JsonObject> Load(long count)
    {
        LastCount = _loadedCount = count;
        JsonObject[] newer = [.. _held.SkipWhile(data => data.Long("evc", -1) <= count)];
        _held.Clear();
        return newer;
    }
}
