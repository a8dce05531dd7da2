using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Guidance;
using Quillmoor.Scene;
using Quillmoor.Session;
using Quillmoor.Table;

namespace Quillmoor.Tests.Guidance;

public class OpinionTests
{
    [AvaloniaFact]
    public async Task An_opinion_is_rewarded_once()
    {
        await using var player = await GamePlayer.ComeAsync();
        Assert.True(Offers.IsOfferActive("RATE_FEEDBACK"));
        var tokens = User.instance.stats.specialCash;
        UIController.ShowRatingFeedbackWindow(noQueue: true);
        await player.PressAsync("GoodButton");
        await player.PressAsync("BackButton");
        await player.PressAsync("GreatButton");
        player.Stage.Pass(1);
        Assert.False(player.CanPress("SubmitButton")); // no words, no reward
        player.Find<TextBox>("MessageBox")!.Text = "The dealers!";
        await player.PressAsync("SubmitButton");
        await player.UntilAsync(() => player.Find<RatingFeedbackWindowCtrl>() is null);
        Assert.Equal(tokens + 5, User.instance.stats.specialCash);
        Assert.False(Offers.IsOfferActive("RATE_FEEDBACK") || Offers.IsOfferActive("RATE_FEEDBACK_STORE"));
    }

    [AvaloniaFact]
    public async Task Who_comes_back_after_long_is_greeted_with_chips_for_his_level()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) =>
        {
            server.Players.Set(user, Part.Info, "wbbs", 1);
            server.Players.Set(user, Part.Stats, "l", 3);
        });
        var chips = User.instance.stats.cash;
        await player.PressAsync("ClaimButton");
        await player.UntilAsync(() => User.instance.stats.cash > chips);
        Assert.Equal(3 * 5000, User.instance.stats.cash - chips);
        await player.UntilAsync(() => player.Find<WelcomeBackWindowCtrl>() is null);
        Assert.False(Offers.IsOfferActive("WELCOME_BACK_BONUS"));
    }

    [AvaloniaTheory]
    [InlineData(true, 500, 1000, true)]
    [InlineData(false, 500, 1000, false)] // knocked out, though a task has been paid
    [InlineData(true, -500, 1000, false)]
    [InlineData(true, 500, 300, false)] // something else has been asked a moment ago
    public async Task Only_who_comes_richer_from_a_won_hand_is_asked_for_his_opinion(bool hasWonHand, long chips, int secondsSinceQuestion, bool isAsked)
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Part.Stats, "hpc", 30));
        // as in the lobby: the chips are paid before the table opens
        PokerRoomManager.instance.Join(new PokerRoomOptions { tableId = Items.instance.GetItemByName("TABLE_2_P5")!.itemId, buyInAmount = 2000, src = "lobby" },
            (room, _) => UIController.ShowPokerRoom(new PokerRoomOptions { roomId = room!.roomId, tableId = -1 }, forceQuitRoom: false));
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room is not null);
        PokerRoomCtrl.OnRoomUpdate.Tell(new HandEnded([new(null!) { seatId = 1 }], [], [], new Dictionary<int, int[]>(), new Dictionary<int, int>(), new Dictionary<int, string> { [1] = hasWonHand ? User.instance.userId : "somebody" }, 0, []));
        player.Server.Run(() => player.Server.Players.Add(User.instance.userId, "c", chips));
        LocalStore.instance.SetUserData("LobbyLastAsked", (long)User.Now - secondsSinceQuestion, true);
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: true);
        await player.UntilAsync(() => player.IsInLobby);
        var end = GameClock.Main.Real.Now.TotalSeconds + 10;
        await player.UntilAsync(() => player.Find<RatingFeedbackWindowCtrl>() is not null || GameClock.Main.Real.Now.TotalSeconds > end);
        Assert.Equal(isAsked, player.Find<RatingFeedbackWindowCtrl>() is not null);
    }
}
