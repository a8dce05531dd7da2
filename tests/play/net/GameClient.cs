using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Quillmoor.Tests;

/// <summary>The real client without a start-up: it talks to a server, and its player can be asked.</summary>
sealed class GameClient : IDisposable
{
    readonly FreshClient _client = new();
    readonly GameKeys _keys = new(new string('k', 50));
    readonly TimeSpan _requestLimit = HttpTransfer.RequestLimit;
    readonly TimeSpan _silenceLimit = HttpTransfer.SilenceLimit;

    /// <param name="serverAddress">Where its server is.</param>
    /// <param name="patience">The seconds after which it gives an attempt up. Few of them make a busy machine look like a bad line.</param>
    public GameClient(string serverAddress, double patience = 10)
    {
        Stage = Stage.WithLayers();
        UIController.ShowIORequestRetryWindow();
        __Config.SetServer(serverAddress);
        HttpTransfer.RequestLimit = HttpTransfer.SilenceLimit = TimeSpan.FromSeconds(patience);
        _ = new IO();
        _ = new User { userId = "42" };
        User.instance.config.token = "secret-token";
    }

    public Stage Stage { get; }

    /// <summary>All that the player can read now.</summary>
    public IEnumerable<string> Texts => _Shown<TextBlock>().Select(text => text.Text ?? "").Where(text => text != "");

    /// <summary>Presses the button with this text, or the only one.</summary>
    public void Press(string text) =>
        _Shown<Button>().Single(button => button.Content as string == text).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    public void Dispose()
    {
        (HttpTransfer.RequestLimit, HttpTransfer.SilenceLimit) = (_requestLimit, _silenceLimit);
        MainSteps.StopAll();
        SocketController.instance?.Destroy();
        Stage.Dispose();
        _keys.Dispose();
        _client.Dispose();
    }

    IEnumerable<T> _Shown<T>() where T : Control =>
        Stage.Window.GetVisualDescendants().OfType<T>().Where(view => view.IsEffectivelyVisible);
}
