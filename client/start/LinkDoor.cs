using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using Avalonia.Controls;
using Avalonia.Threading;

namespace Quillmoor;

/// <summary>
/// A link that is opened while the game runs starts the game once more. That start hands the link to the one that runs and ends.
/// </summary>
static class LinkDoor
{
    const int LongestWait = 500, LongestLink = 4000, SecondsBetweenKnocks = 10;

    /// <summary>The window to which links lead, as soon as the game has begun in it.</summary>
    static readonly TaskCompletionSource<Window> _window = new();

    static bool _isNobodyThere;

    /// <summary>Only games of this user with the same data meet here.</summary>
    static string _Name => $"quillmoor-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(UserFolder.DataPath)))[..16]}";

    /// <summary>Hands a link to a game that runs.</summary>
    /// <returns>False when none does.</returns>
    public static bool TryHandOver(string[] args)
    {
        if (args.FirstOrDefault(argument => argument.Contains("://")) is not { } link) return false;
        var isTaken = _Say(link);
        _isNobodyThere = !isTaken;
        return isTaken;
    }

    static bool _IsOpen() => _Say("");

    /// <returns>False when nobody listens.</returns>
    static bool _Say(string link)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", _Name, PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(LongestWait);
            pipe.Write(Encoding.UTF8.GetBytes(link));
            return true;
        }
        catch (Exception e) when (e is TimeoutException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>
    /// Waits for links as long as the game runs, and before it has a window: the second of two quick presses on a link must find it.
    /// A second game on the same data leaves that to the first, as long as it runs.
    /// </summary>
    public static void Open() => Task.Run(async () =>
    {
        try
        {
            while (!_isNobodyThere && _IsOpen()) await Task.Delay(SecondsBetweenKnocks * 1000);
            while (true)
            {
                using var pipe = new NamedPipeServerStream(
                    _Name, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                var (link, length) = (new byte[LongestLink], 0);
                try
                {
                    await pipe.WaitForConnectionAsync();
                    using var limit = new CancellationTokenSource(LongestWait);
                    length = await pipe.ReadAtLeastAsync(link, link.Length, throwOnEndOfStream: false, limit.Token);
                }
                catch (Exception e) when (e is OperationCanceledException or IOException)
                {
                    continue; // the other start has gone before it was done; the next one is heard again
                }
                if (length > 0) _ = _TakeAsync(Encoding.UTF8.GetString(link, 0, length));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogWarning($"Links don't reach this game: {e.Message}");
        }
    });

    /// <summary>The game has begun: now it takes the links that have come.</summary>
    public static void LeadTo(Window window) => _window.TrySetResult(window);

    public static void BringToFront(Window window)
    {
        if (window.WindowState == WindowState.Minimized) window.WindowState = WindowState.Normal;
        window.Activate();
    }

    static async Task _TakeAsync(string link)
    {
        var window = await _window.Task;
        Dispatcher.UIThread.Post(() =>
        {
            PlatformServices.LaunchLink = link;
            BringToFront(window);
            DeepLinkManager.instance?.ProcessDeepLink();
        });
    }
}
