using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Lobby;
using Quillmoor.Session;
using Quillmoor.Shell;

namespace Quillmoor.Tests;

/// <summary>A new player in the lobby of the whole game, with a real server in the same time.</summary>
sealed class GamePlayer : IAsyncDisposable
{
    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;
    readonly FreshClient _client = new();

    public Stage Stage { get; } = new(() => new MainWindow());

    public GameServer Server { get; private set; } = null!;

    /// <summary>Signs in as a guest, takes the dealer's gift, goes to the lobby and looks around there by himself.</summary>
    public static async Task<GamePlayer> EnterLobbyAsync()
    {
        var player = await ArriveAsync();
        await player.PressAsync("TutorialSkipButton");
        await player.PressAsync("ContinueButton");
        return player;
    }

    /// <summary>The same, up to the dealer's offer to show him around.</summary>
    public static async Task<GamePlayer> ArriveAsync()
    {
        var player = new GamePlayer();
        player.Server = await GameServer.StartAsync(new GameServerOptions { DataFolder = player._serverData, Time = player.Stage.Time });
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", player.Server.Address);
        Main.Start(((MainWindow)player.Stage.Window).Layers);
        await player.PressAsync("DeviceLoginButton");
        await player.Stage.Until(() => player.Find<TextBox>("InputBox") is not null);
        player.Find<TextBox>("InputBox")!.Text = "Isla Marsh";
        await player.PressAsync("SubmitButton");
        var purse = User.instance.stats.cash;
        await player.PressAsync("ContinueButton");
        await player.Stage.Until(() => User.instance.stats.cash > purse);
        await player.Stage.Until(() => PokerLobbyControlsCtrl.instance is not null);
        return player;
    }

    /// <summary>Waits for a button with this name or text and presses it.</summary>
    public async Task PressAsync(string button)
    {
        Button? Shown() => Stage.Window.GetVisualDescendants().OfType<Button>()
            .LastOrDefault(shown => (shown.Name == button || shown.Content as string == button) && shown.IsEffectivelyVisible);
        await Stage.Until(() => Shown() is { IsEffectivelyEnabled: true });
        Shown()!.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
    }

    public T? Find<T>(string name) where T : Control =>
        Stage.Window.GetVisualDescendants().OfType<T>().LastOrDefault(control => control.Name == name && control.IsEffectivelyVisible);

    public async ValueTask DisposeAsync()
    {
        Main.instance?.Destroy();
        _client.Dispose();
        Stage.Dispose();
        await Server.DisposeAsync();
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", null);
        __Config.SetServer("");
        Directory.Delete(_serverData, recursive: true);
    }
}
