using Avalonia.Controls;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public sealed class ProfileTests
{
    [AvaloniaFact]
    public async Task A_player_changes_his_name_and_another_one_sees_him_and_likes_him()
    {
        await using var game = await PlayedGame.StartAsync();
        await game.SignInAsync();
        var isla = User.instance.userId;
        game.Server.Run(() =>
        {
            game.Server.Players.TryName(isla, "Isla");
            game.Server.Players.Set(isla, Part.Stats, "sc", 25);
            foreach (var (key, value) in new[] { ("hpc", 10), ("wc", 4), ("mv_cl", 9), ("mv_fld_0", 3) }) game.Server.Players.Set(isla, Part.Stats, key, value);
        });
        await game.SignInAsync();

        // what he writes is no markup, and he is asked before he pays
        UIController.ShowProfileEditItem(Items.instance.GetItemByName("RENAME_PLAYER")!);
        game.Stage.Pass(1);
        Assert.False(game.Find<Button>("UpdateButton").IsEnabled);
        game.Find<TextBox>("TextBox").Text = "  <b>Isla   & Co ";
        game.Press("UpdateButton");
        game.Stage.Pass(1);
        Assert.Contains("Change your name from Isla to <b>Isla & Co for 20 VIP tokens?", game.Texts);
        Assert.Equal(25, User.instance.stats.specialCash);
        SystemOverlayManager.instance.Overlay.Children.OfType<MessageWindowCtrl>().Single().OnClickButton(1);
        await game.Stage.Until(() => User.instance.info.nameOrg == "<b>Isla & Co");
        Assert.Equal(5, User.instance.stats.specialCash);

        game.Client.SwitchPlayer("second");
        await game.SignInAsync();
        UserBase? met = null;
        UserStore.instance.GetOrFetchUser(isla, user => met = user);
        await game.Stage.Until(() => met is not null);
        UIController.ShowProfile(met!, "stats");
        await game.Stage.Until(() => game.Texts.Contains("40%"));
        Assert.Contains("<b>Isla & Co", game.Texts);

        game.Press("LikeButton");
        await game.Stage.Until(() => User.instance.profileLikes.IsLiked(isla));
        Assert.Equal((1, 1), (met!.stats.likesCount, game.Server.Players.Stat(isla, "lc")));
        game.Press("LikeButton");
        await game.Stage.Until(() => !User.instance.profileLikes.IsLiked(isla));
        game.Stage.Pass(0);
        Assert.False(game.Find<Button>("LikeButton").IsEnabled);
    }
}
