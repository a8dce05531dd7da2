using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Session;
using Quillmoor.Shell;

namespace Quillmoor.Tests;

/// <summary>Guests of the real client on the real server.</summary>
public sealed class GuestTests
{
    [AvaloniaFact]
    public async Task Two_guests_choose_names_and_see_each_other()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.SignInAsync();
        Assert.False(User.instance.HasName());
        var first = User.instance.userId;
        UIController.ShowPlayerNameWindow();
        game.Stage.Pass(1);
        game.Find<TextBox>("InputBox").Text = new string('W', 200);
        game.Press("SubmitButton");
        await game.Stage.Until(() => game.Find<Button>("SubmitButton").IsEnabled);
        Assert.False(User.instance.HasName());

        game.Find<TextBox>("InputBox").Text = "<b>Isla & Co";
        game.Press("SubmitButton");
        await game.Stage.Until(() => User.instance.HasName());

        game.Client.SwitchPlayer("second");
        await game.SignInAsync();
        Assert.NotEqual(first, User.instance.userId);
        UserBase? met = null;
        UserStore.instance.GetOrFetchUser(first, user => met = user);
        await game.Stage.Until(() => met is not null);
        Assert.Equal("<b>Isla & Co", met!.info.nameOrg);
        Assert.NotNull(met.info.thumbUrl);

        // back at the first computer, with the tutorial done
        game.Client.SwitchPlayer("first");
        await game.SignInAsync();
        User.instance.settings.UpdateViewerServerSettings("tuts", "done");
        await game.Stage.Until(() => game.Server.Run(() => game.Server.Players.Get(first, Part.Settings, "tuts")) != null);
        game.Client.SwitchPlayer("first");
        await game.SignInAsync();

        // from now on he is there before the server has answered, and even without one
        await game.Server.DisposeAsync();
        game.Client.SwitchPlayer("first");
        var isShown = false;
        Login.instance.Init(session => User.instance.InitWithCache(session, () => isShown = true));
        Assert.True(isShown);
        Assert.Equal((first, "<b>Isla & Co"), (User.instance.userId, User.instance.info.name));
    }

    [AvaloniaFact]
    public async Task Enough_experience_brings_new_levels_and_their_rewards()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.SignInAsync();
        var purse = User.instance.stats.cash;
        game.Server.Run(() => game.Server.Players.Set(User.instance.userId, Part.Stats, "xp", 160));

        // two hands in a row tell of it
        foreach (var xp in new[] { 150, 160 })
            User.instance.ProcessServerResponse(new() { ["_ls"] = new JsonObject { ["xp"] = xp }, ["_ls_delta"] = new JsonObject { ["xp"] = 10 } }, null);
        await game.Stage.Until(() => User.instance.stats.level == 3);
        Assert.Equal(game.Server.Players.Stat(User.instance.userId, "c"), User.instance.stats.cash);
        Assert.True(User.instance.stats.cash > purse);

        // one after the other, each for a while
        foreach (var told in new[] { "Level 2", "Level 3", "Reward for level 2", "Reward for level 3" })
            await game.Stage.Until(() => game.Texts.Any(text => text?.StartsWith(told, StringComparison.Ordinal) == true));
    }

    [AvaloniaFact]
    public async Task A_stored_login_that_the_server_refuses_is_explained_and_forgotten()
    {
        await using var game = await PlayedGame.StartAsync();
        LocalStore.instance.SetValue("_lss", new() { ["at"] = "test", ["t"] = "111111" });

        Login.instance.Init(session => User.instance.Init(session, () => Assert.Fail("The server knows him.")));
        await game.Stage.Until(() => game.Texts.Contains("You were signed out"));
        game.Stage.Pass(1);
        game.Stage.Root.GetVisualDescendants().OfType<Button>().Last(button => button.IsEffectivelyVisible).RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        await game.Stage.Until(() => LocalStore.instance.GetValue("_lss")!.Count == 0);
        Assert.Equal("1", LocalStore.instance.GetLocalSetting("_logged_out", "0"));
    }
}
