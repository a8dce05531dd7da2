namespace Quillmoor.Foundation;

/// <summary>Tells whoever listens that something is different now. No handler is held twice.</summary>
public sealed class Change
{
    Action? _listeners;

    public void Listen(Action handler) => _listeners = _listeners - handler + handler;

    public void Leave(Action handler) => _listeners -= handler;

    public void Tell() => _listeners?.Invoke();

    /// <summary>The same, each on its own: one that fails is reported, and the others still hear of it.</summary>
    public IEnumerable<Action> Listeners => _listeners?.GetInvocationList().Cast<Action>() ?? [];
}

/// <summary>The same, and tells what it is.</summary>
public sealed class Change<T>
{
    Action<T>? _listeners;

    public void Listen(Action<T> handler) => _listeners = _listeners - handler + handler;

    public void Leave(Action<T> handler) => _listeners -= handler;

    public void Tell(T news) => _listeners?.Invoke(news);
}
