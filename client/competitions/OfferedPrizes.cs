namespace Quillmoor.Competitions;

/// <summary>The prizes that were shown in this lobby. Who closes one isn't asked again until his next visit: it waits for him.</summary>
sealed class OfferedPrizes
{
    readonly HashSet<string> _keys = [];
    object? _lobby;

    public bool HasNew(IEnumerable<string> keys) => keys.Any(key => _lobby != _Lobby || !_keys.Contains(key));

    public void Add(IEnumerable<string> keys)
    {
        if (_lobby != _Lobby) _keys.Clear();
        _lobby = _Lobby;
        _keys.UnionWith(keys);
    }

    static object? _Lobby => UIController.GetScene(SceneKind.Lobby);
}
