using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Ui;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

/// <summary>The real client on the real server: a test signs in, presses buttons and reads what stands on the screen.</summary>
sealed class PlayedGame : IAsyncDisposable
{
    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;

    public Stage Stage { get; } = new();

    public FreshClient Client { get; } = new();

    public GameServer Server { get; private set; } = null!;

    /// <summary>All that the player can read now.</summary>
    public IEnumerable<string?> Texts
    {
        get
        {
            Stage.Root.UpdateLayout();
            return Stage.Root.GetVisualDescendants().OfType<TextBlock>().Where(text => text.IsEffectivelyVisible)
                .Select(text => text.Text ?? RichText.Strip(RichText.GetMarkup(text) ?? ""));
        }
    }

    public static async Task<PlayedGame> StartAsync()
    {
        var game = new PlayedGame();
        game.Server = await GameServer.StartAsync(new GameServerOptions { DataFolder = game._serverData, Log = _ => { } });
        __Config.SetServer(game.Server.Address);
        var isLoaded = false;
        Items.instance.Init(() => isLoaded = true);
        await game.Stage.Until(() => isLoaded);
        game.Stage.Root.Children.Add(new WindowLayers());
        UIController.Init(); // nobody sits at a table
        return game;
    }

    /// <summary>A new guest, or the one who was here before.</summary>
    public async Task SignInAsync()
    {
        var isLoaded = false;
        Login.instance.Init(session => User.instance.Init(session, () => isLoaded = true));
        Stage.Pass(1);
        if (Login.instance.loginHandler is null) Press("DeviceLoginButton");
        await Stage.Until(() => isLoaded);
    }

    public void Press(string name) => Find<Button>(name).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    /// <summary>The top-most control of that name that can be seen.</summary>
    public T Find<T>(string name) where T : Control
    {
        Stage.Root.UpdateLayout();
        return Stage.Root.GetVisualDescendants().OfType<T>().Last(control => control.Name == name && control.IsEffectivelyVisible);
    }

    public async ValueTask DisposeAsync()
    {
        await Server.DisposeAsync();
        Client.Dispose();
        Stage.Dispose();
        Directory.Delete(_serverData, recursive: true);
    }
}
