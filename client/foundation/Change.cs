namespace Quillmoor.Foundation;

/// <summary>
/// Tells whoever listens that something is different now. No handler is held twice; one that fails is reported, and the
/// others still hear of it. A view listens with Follow.
/// </summary>
public sealed class Change
{
    Action? _listeners;

    public void Listen(Action handler) => _listeners = _listeners - handler + handler;

    public void Leave(Action handler) => _listeners -= handler;

    public void Tell() => ErrorTrace.TellAll("What follows a change", _listeners, listener => listener());
}

/// <summary>The same, and tells what it is.</summary>
public sealed class Change<T>
{
    Action<T>? _listeners;

    public void Listen(Action<T> handler) => _listeners = _listeners - handler + handler;

    public void Leave(Action<T> handler) => _listeners -= handler;

    public void Tell(T news) => ErrorTrace.TellAll("What follows a change", _listeners, listener => listener(news));
}
