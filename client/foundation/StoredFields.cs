namespace Quillmoor.Foundation;

/// <summary>
/// Single values that are stored together. Another game on the same data may have stored some meanwhile:
/// a write keeps those that this game has not changed.
/// </summary>
sealed class StoredFields
{
    readonly LocalStore _store;
    readonly string _key;
    readonly HashSet<string> _changed = [];
    readonly DelayedWrite _write;

    public StoredFields(LocalStore store, string key)
    {
        _store = store;
        _key = key;
        _write = new DelayedWrite(_Write);
        Values = store.GetValue(key, acceptsRest: true) ?? [];
    }

    public JsonObject Values { get; }

    public bool IsWritePending => _write.IsPending;

    /// <param name="name">The name of the value.</param>
    /// <param name="value">What it is from now on.</param>
    /// <param name="canWait">True to let the write wait for others.</param>
    public void Set(string name, JsonNode? value, bool canWait)
    {
        Values[name] = value;
        _changed.Add(name);
        if (canWait) _write.Start();
        else _write.WriteNow();
    }

    /// <summary>Takes over what another game has stored since.</summary>
    public void Refresh()
    {
        foreach (var (name, value) in _store.GetValue(_key) ?? [])
        {
            if (!_changed.Contains(name)) Values[name] = value?.DeepClone();
        }
    }

    /// <summary>Writes now if a write was waiting.</summary>
    public void Finish() => _write.Finish();

    void _Write()
    {
        Refresh();
        _changed.Clear();
        _store.SetValue(_key, Values);
    }
}
