namespace Quillmoor.Net;

/// <summary>What a view asks of the server and of the player. Nothing comes back to a view that is gone.</summary>
public static class ViewCalls
{
    /// <inheritdoc cref="IO.Ask"/>
    public static Task<JsonObject?> Ask(
        this BaseComponent view, string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        IO._Ask(path, parameters, upload, view.Life);

    /// <inheritdoc cref="IO.Call"/>
    public static Task<IOResponse> Call(
        this BaseComponent view, string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        IO._Call(path, parameters, upload, view.Life);

    /// <inheritdoc cref="UIController.Confirm(string, string, string, bool, string?, CancellationToken)"/>
    public static Task<bool> Confirm(
        this BaseComponent view, string title, string message, string yes, bool isLoss = false, string? no = null) =>
        UIController.Confirm(title, message, yes, isLoss, no, view.Life).WaitAsync(view.Life);

    /// <inheritdoc cref="UIController.Choose(string, string, string[], int, bool, CancellationToken)"/>
    public static Task<int> Choose(this BaseComponent view, string title, string message, string[] answers, int loss = -1) =>
        UIController.Choose(title, message, answers, loss, life: view.Life).WaitAsync(view.Life);

    /// <summary>Joins a channel of the socket until the result is disposed of, or the view is gone.</summary>
    public static IDisposable? JoinRoom(this BaseComponent view, string channel)
    {
        var part = SocketController.instance?.JoinRoom(channel);
        if (part is not null) view.WhenDestroyed(part.Dispose);
        return part;
    }

    /// <summary>Lets the player see for himself what the news tell, until the result is disposed of or the view is gone.</summary>
    /// <inheritdoc cref="SharedState.HoldBack"/>
    public static IDisposable HoldNews(this BaseComponent view, params string[] paths) => SharedState.HoldBack(view.Life, paths);
}
