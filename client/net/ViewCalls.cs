using Avalonia.VisualTree;

namespace Quillmoor.Net;

/// <summary>What a view asks of the server and of the player. Nothing comes back to a view that is gone.</summary>
public static class ViewCalls
{
    /// <summary>Who presses something as a window comes back gets that instead, and no question.</summary>
    const double SecondsToSeeView = 0.7;

    /// <inheritdoc cref="IO.Ask"/>
    public static Task<JsonObject?> Ask(this BaseComponent view, string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        IO._Ask(path, parameters, upload, view.Life);

    /// <inheritdoc cref="IO.Call"/>
    public static Task<IOResponse> Call(this BaseComponent view, string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        IO._Call(path, parameters, upload, view.Life);

    /// <inheritdoc cref="UIController.Confirm(string, string, string, bool, string?, CancellationToken, bool)"/>
    public static Task<bool> Confirm(this BaseComponent view, string title, string message, string yes, bool isLoss = false, string? no = null) =>
        view.AskWhileSeen(life => UIController.Confirm(title, message, yes, isLoss, no, life));

    /// <inheritdoc cref="UIController.Choose(string, string, string[], int, bool, CancellationToken)"/>
    public static Task<int> Choose(this BaseComponent view, string title, string message, string[] answers, int loss = -1) =>
        view.AskWhileSeen(life => UIController.Choose(title, message, answers, loss, life: life));

    /// <summary>Asks something as long as the view is there to be seen: what steps aside takes its question along, and brings it back.</summary>
    /// <param name="view">What the question belongs to.</param>
    /// <param name="ask">Asks it, until the view has gone.</param>
    public static async Task<T> AskWhileSeen<T>(this BaseComponent view, Func<CancellationToken, Task<T>> ask)
    {
        while (true)
        {
            var (answer, isInterrupted) = await _AskOnce(view, ask);
            if (!isInterrupted) return answer;
            bool wasAside;
            do
            {
                wasAside = _IsAside(view);
                await GameClock.Main.Real.Wait(SecondsToSeeView, view.Life);
            }
            while (wasAside || _IsAside(view)); // his next turn may follow at once
            if (view.Up<ClosableWindowCtrl>()?.IsWindowCloseCalled() == true) return answer; // he has gone on to something else
        }
    }

    static async Task<(T Answer, bool IsInterrupted)> _AskOnce<T>(BaseComponent view, Func<CancellationToken, Task<T>> ask)
    {
        using var asking = CancellationTokenSource.CreateLinkedTokenSource(view.Life);
        var isInterrupted = false;
        WindowLayers.RoomMade.Listen(EndAside);
        try
        {
            return (await ask(asking.Token).WaitAsync(view.Life), isInterrupted);
        }
        finally
        {
            WindowLayers.RoomMade.Leave(EndAside);
            asking.Cancel();
        }

        void EndAside()
        {
            if (!_IsAside(view)) return;
            isInterrupted = true;
            asking.Cancel();
        }
    }

    static bool _IsAside(BaseComponent view) => view.Up<BaseWindowManager>()?.WindowsAside.Any(window => window == view || window.IsVisualAncestorOf(view)) == true;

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
