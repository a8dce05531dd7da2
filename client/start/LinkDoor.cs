using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using Avalonia.Controls;
using Avalonia.Threading;
using Quillmoor.Outside.Links;

namespace Quillmoor;

/// <summary>
/// A link that is opened while the game runs starts the game once more. That start hands the link to the one that runs and ends.
/// </summary>
static class LinkDoor
{
    const int LongestWait = 500, LongestLink = 4000, SecondsBetweenKnocks = 10;

    /// <summary>Only games of this user with the same data meet here.</summary>
    static string _Name => $"quillmoor-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(UserFolder.DataPath)))[..16]}";

    /// <summary>Hands a link to a game that runs.</summary>
    /// <returns>False when none does.</returns>
    public static bool TryHandOver(string[] args) => args.FirstOrDefault(argument => argument.Contains("://")) is { } link && _Say(link);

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

    /// <summary>Waits for links as long as the game runs. A second game on the same data leaves that to the first, as long as it runs.</summary>
    public static void Open(Window window) => Task.Run(async () =>
    {
        try
        {
            while (_IsOpen()) await Task.Delay(SecondsBetweenKnocks * 1000);
            while (true)
            {
                using var pipe = new NamedPipeServerStream(_Name, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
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
                if (length > 0) Dispatcher.UIThread.Post(() => _Take(Encoding.UTF8.GetString(link, 0, length), window));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogWarning($"Links don't reach this game: {e.Message}");
        }
    });

    public static void BringToFront(Window window)
    {
        if (window.WindowState == WindowState.Minimized) window.WindowState = WindowState.Normal;
        window.Activate();
    }

    static void _Take(string link, Window window)
    {
        PlatformServices.LaunchLink = link;
        BringToFront(window);
        DeepLinkManager.instance?.ProcessDeepLink();
    }
}
