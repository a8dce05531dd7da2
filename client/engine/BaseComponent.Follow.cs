namespace Quillmoor.Engine;

// What a view follows while it lives, and how others find it.
partial class BaseComponent
{
    static readonly Dictionary<Type, BaseComponent> _shown = [];

    /// <summary>The view of this kind that was shown last, as long as it lives; else null.</summary>
    protected static T? Shown<T>() where T : BaseComponent => _shown.GetValueOrDefault(typeof(T)) as T;

    /// <summary>Shows each change, until the view is destroyed.</summary>
    protected void Follow(Change? change, Action show)
    {
        if (change is null) return;
        change.Listen(show);
        WhenDestroyed(() => change.Leave(show));
    }

    /// <inheritdoc cref="Follow(Change?, Action)"/>
    protected void Follow<T>(Change<T>? change, Action<T> show)
    {
        if (change is null) return;
        change.Listen(show);
        WhenDestroyed(() => change.Leave(show));
    }

    void _NoteShown() => _shown[GetType()] = this;

    void _NoteGone()
    {
        if (_shown.GetValueOrDefault(GetType()) == this) _shown.Remove(GetType());
    }
}
