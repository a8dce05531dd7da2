using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Ui;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

/// <summary>Guests of the real client on the real server.</summary>
public sealed class GuestTests : IDisposable
{
    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;

    [AvaloniaFact]
    public async Task Two_guests_choose_names_and_see_each_other()
    {
        using var stage = new Stage();
        using var client = new FreshClient();
        await using var server = await _StartAsync(stage);
        stage.Root.Children.Add(new WindowLayers());

        await _SignInAsync(stage);
        Assert.False(User.instance.HasName());
        var first = User.instance.userId;
        UIController.ShowPlayerNameWindow();
        stage.Pass(1);
        _Find<TextBox>(stage, "InputBox").Text = new string('W', 200);
        _Press(stage, "SubmitButton");
        await stage.Until(() => _Find<Button>(stage, "SubmitButton").IsEnabled);
        Assert.False(User.instance.HasName());

        _Find<TextBox>(stage, "InputBox").Text = "<b>Isla & Co";
        _Press(stage, "SubmitButton");
        await stage.Until(() => User.instance.HasName());

        client.SwitchPlayer("second");
        await _SignInAsync(stage);
        Assert.NotEqual(first, User.instance.userId);
        UserBase? met = null;
        UserStore.instance.GetOrFetchUser(first, user => met = user);
        await stage.Until(() => met is not null);
        Assert.Equal("<b>Isla & Co", met!.info.nameOrg);
        Assert.NotNull(met.info.thumbUrl);

        // back at the first computer, with the tutorial done
        client.SwitchPlayer("first");
        await _SignInAsync(stage);
        User.instance.settings.UpdateViewerServerSettings("tuts", "done");
        await stage.Until(() => server.Run(() => server.Players.Get(first, Part.Settings, "tuts")) != null);
        client.SwitchPlayer("first");
        await _SignInAsync(stage);

        // from now on he is there before the server has answered, and even without one
        await server.DisposeAsync();
        client.SwitchPlayer("first");
        var isShown = false;
        Login.instance.Init(session => User.instance.InitWithCache(session, () => isShown = true));
        Assert.True(isShown);
        Assert.Equal((first, "<b>Isla & Co"), (User.instance.userId, User.instance.info.name));
    }

    [AvaloniaFact]
    public async Task Enough_experience_brings_new_levels_and_their_rewards()
    {
        using var stage = new Stage();
        using var client = new FreshClient();
        await using var server = await _StartAsync(stage);
        stage.Root.Children.Add(new WindowLayers());
        UIController.Init(); // nobody sits at a table
        await _SignInAsync(stage);
        var purse = User.instance.stats.cash;
        server.Run(() => server.Players.Set(User.instance.userId, Part.Stats, "xp", 160));

        // two hands in a row tell of it
        foreach (var xp in new[] { 150, 160 })
            User.instance.ProcessServerResponse(new() { ["_ls"] = new JsonObject { ["xp"] = xp }, ["_ls_delta"] = new JsonObject { ["xp"] = 10 } }, null);
        await stage.Until(() => User.instance.stats.level == 3);
        stage.Pass(1);

        Assert.Equal(server.Players.Stat(User.instance.userId, "c"), User.instance.stats.cash);
        Assert.True(User.instance.stats.cash > purse);
        Assert.Contains("Reward for level 2", _Texts(stage));
        for (var i = 0; i < 12; i++) stage.Pass(1);
        Assert.Contains(_Texts(stage), text => text?.StartsWith("Level 3. You get", StringComparison.Ordinal) == true);
    }

    [AvaloniaFact]
    public async Task A_stored_login_that_the_server_refuses_is_explained_and_forgotten()
    {
        using var stage = new Stage();
        using var client = new FreshClient();
        await using var server = await _StartAsync(stage);
        stage.Root.Children.Add(new WindowLayers());
        LocalStore.instance.SetValue("_lss", new() { ["at"] = "test", ["t"] = "111111" });

        Login.instance.Init(session => User.instance.Init(session, () => Assert.Fail("The server knows him.")));
        await stage.Until(() => _Texts(stage).Contains("You were signed out"));
        stage.Pass(1);
        stage.Root.GetVisualDescendants().OfType<Button>().Last(button => button.IsEffectivelyVisible).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        await stage.Until(() => LocalStore.instance.GetValue("_lss")!.Count == 0);
        Assert.Equal("1", LocalStore.instance.GetLocalSetting("_logged_out", "0"));
    }

    public void Dispose() => Directory.Delete(_serverData, recursive: true);

    static async Task _SignInAsync(Stage stage)
    {
        var isLoaded = false;
        Login.instance.Init(session => User.instance.Init(session, () => isLoaded = true));
        stage.Pass(1);
        if (Login.instance.loginHandler is null) _Press(stage, "DeviceLoginButton");
        await stage.Until(() => isLoaded);
    }

    static void _Press(Stage stage, string name) => _Find<Button>(stage, name).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    static IEnumerable<string?> _Texts(Stage stage)
    {
        stage.Root.UpdateLayout();
        return stage.Root.GetVisualDescendants().OfType<TextBlock>().Select(text => text.Text ?? RichText.Strip(RichText.GetMarkup(text) ?? ""));
    }

    static T _Find<T>(Stage stage, string name) where T : Control
    {
        stage.Root.UpdateLayout();
        return stage.Root.GetVisualDescendants().OfType<T>().Last(control => control.Name == name && control.IsEffectivelyVisible);
    }

    async Task<GameServer> _StartAsync(Stage stage)
    {
        var server = await GameServer.StartAsync(new GameServerOptions { DataFolder = _serverData, Log = _ => { } });
        __Config.SetServer(server.Address);
        var isLoaded = false;
        Items.instance.Init(() => isLoaded = true);
        await stage.Until(() => isLoaded);
        return server;
    }
}
