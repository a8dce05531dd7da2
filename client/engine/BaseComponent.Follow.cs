namespace Quillmoor.Engine;

// What a view follows while it lives, and how others find it.
partial class BaseComponent
{
    static readonly Dictionary<Type, BaseComponent> _shown = [];

    CancellationTokenSource? _showing;

    /// <summary>The view of this kind that was shown last, as long as it lives; else null.</summary>
    protected static T? Shown<T>() where T : BaseComponent => _shown.GetValueOrDefault(typeof(T)) as T;

    /// <summary>Cancelled when the view has other options or is destroyed. Before the first ones it is its life.</summary>
    CancellationToken _Showing => _showing?.Token ?? Life;

    /// <summary>
    /// Shows each change until the view has other options or is destroyed. What OnCreated follows lasts as long as the view.
    /// </summary>
    protected void Follow(Change? change, Action show)
    {
        if (change is null) return;
        change.Listen(show);
        _Showing.Register(() => change.Leave(show));
    }

    /// <inheritdoc cref="Follow(Change?, Action)"/>
    protected void Follow<T>(Change<T>? change, Action<T> show)
    {
        if (change is null) return;
        change.Listen(show);
        _Showing.Register(() => change.Leave(show));
    }

    void _NoteShown()
    {
        _shown[GetType()] = this;
        _showing?.Cancel();
        _showing?.Dispose();
        _showing = CancellationTokenSource.CreateLinkedTokenSource(Life);
    }

    void _NoteGone()
    {
        if (_shown.GetValueOrDefault(GetType()) == this) _shown.Remove(GetType());
    }
}
