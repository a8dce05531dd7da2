using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Lobby;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Table;

namespace Quillmoor.Tests;

/// <summary>The way of a new player from the first window to his first seat; client and server live in the same time.</summary>
public sealed class NewcomerTests : IDisposable
{
    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;
    readonly FreshClient _client = new();
    readonly Stage _stage = new(() => new MainWindow());

    [AvaloniaFact]
    public async Task A_guest_gets_a_name_a_gift_and_a_seat()
    {
        await using var server = await GameServer.StartAsync(new GameServerOptions { DataFolder = _serverData, Time = _stage.Time });
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", server.Address);
        Main.Start(((MainWindow)_stage.Window).Layers);

        await _PressAsync("DeviceLoginButton");
        await _stage.Until(() => _Find<TextBox>("InputBox") is not null);
        _Find<TextBox>("InputBox")!.Text = "Isla Marsh";
        await _PressAsync("SubmitButton");
        var purse = User.instance.stats.cash;
        await _PressAsync("ContinueButton"); // the dealer's gift
        await _stage.Until(() => User.instance.stats.cash > purse);
        await _stage.Until(() => UIController.GetScene(SceneKind.Lobby) is not null);
        Assert.True(User.instance.stats.cash > purse);
        Assert.False(PokerLobbyIntroCtrl.IsNewInstall());
        await _PressAsync("TutorialSkipButton");
        await _PressAsync("ContinueButton"); // the dealer's welcome
        await _PressAsync("TexasHoldemButton");
        await _PressAsync("PlayButton");
        await _stage.Until(() => PokerRoomCtrl.instance?.room?.data.seats.GetViewerSeatInfo() is not null);

        Assert.Equal(server.Players.Stat(User.instance.userId, "c"), User.instance.stats.cash);
        Assert.Null(PokerLobbyCtrl.instance);
        Assert.Null(PokerLobbyControlsCtrl.instance);
    }

    [AvaloniaFact]
    public async Task Whatever_the_catalogue_lacks_he_gets_a_seat()
    {
        await using var server = await GameServer.StartAsync(new GameServerOptions { DataFolder = _serverData, Time = _stage.Time });
        var catalogue = JsonNode.Parse(server.Content.Catalogue)!;
        var tables = catalogue["groups"]!.AsArray().Single(group => (string?)group!["group_name"] == "POKER_TABLES")!;
        catalogue["groups"] = new JsonArray(tables.DeepClone(), JsonNode.Parse("""{"group_id": "999999", "group_name": "NEWS", "items": [{"item_id": "999999", "name": "N"}]}"""));
        server.Content.Catalogue = catalogue.ToJsonString();
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", server.Address);
        Main.Start(((MainWindow)_stage.Window).Layers);

        await _PressAsync("DeviceLoginButton");
        await _stage.Until(() => _Find<TextBox>("InputBox") is not null);
        _Find<TextBox>("InputBox")!.Text = "Isla Marsh";
        await _PressAsync("SubmitButton");
        await _PressAsync("TexasHoldemButton");
        await _PressAsync("PlayButton");
        await _stage.Until(() => PokerRoomCtrl.instance?.room?.data.seats.GetViewerSeatInfo() is not null);
    }

    public void Dispose()
    {
        Main.instance?.Destroy();
        _client.Dispose();
        _stage.Dispose();
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", null);
        __Config.SetServer("");
        Directory.Delete(_serverData, recursive: true);
    }

    async Task _PressAsync(string name)
    {
        await _stage.Until(() => _Find<Button>(name) is { IsEffectivelyEnabled: true });
        _Find<Button>(name)!.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
    }

    T? _Find<T>(string name) where T : Control => _stage.Window.GetVisualDescendants().OfType<T>().LastOrDefault(control => control.Name == name && control.IsEffectivelyVisible);
}
