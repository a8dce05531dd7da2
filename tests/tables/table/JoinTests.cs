using Avalonia.Controls;
using Quillmoor.Guidance;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Table;

namespace Quillmoor.Tests;

public class JoinTests
{
    [AvaloniaFact]
    public async Task Who_sits_elsewhere_may_give_up_that_seat_and_finds_himself_at_the_new_table()
    {
        await using var player = await GamePlayer.ComeAsync();
        var (rooms, user) = (player.Server.Rooms, User.instance.userId);
        player.Server.Run(() =>
        {
            var other = rooms.Choose(player.Server.Catalogue.Tables.First(table => table.Item.Name == "TABLE_1_P5"));
            Assert.True(other.TrySit(other.FreeSeats().First(), user, other.Table.LeastBuyIn));
        });

        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = Items.instance.GetItemByName("TABLE_2_P5")!.itemId, buyInAmount = 2000, src = "lobby" }, forceQuitRoom: false);
        await player.PressAsync(Term("confirm/leave_table_continue")); // he is quicker than the way back to the lobby
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room?.data.seats.GetViewerSeatInfo() is { cash: > 0 });
        Assert.Equal("TABLE_2_P5", rooms.OfPlayer(user)!.Table.Item.Name);
        Assert.Equal(rooms.OfPlayer(user)!.Id, player.Table.room!.roomId);
    }

    [AvaloniaFact]
    public async Task Who_plays_is_told_that_the_server_closes()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 2000);
        player.Server.IsUnderMaintenance = true;
        await player.UntilAsync(() => player.Find<SlideInPanelItemMaintenanceCtrl>() is not null);
        player.Stage.Pass(1);
        player.Stage.Shoot("play-closing");
    }

    [AvaloniaFact]
    public async Task A_table_plays_on_as_long_as_somebody_watches()
    {
        await using var player = await GamePlayer.ComeAsync();
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        await player.HurryAsync(120);
        await player.UntilAsync(() => player.Table.IsHandOver, limit: 60);
        await player.UntilAsync(() => !player.Table.IsHandOver, limit: 30);
        Assert.Equal(1, player.Table.room!.info.onlineCount);
    }

    [AvaloniaFact]
    public async Task Who_waits_alone_reads_why_again_when_the_dealer_has_said_something_else()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 3));
        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = 25001, buyInAmount = 1000, src = "private_lobby" }, forceQuitRoom: false);
        string? Said() => PokerRoomCtrl.instance?.IsSaying == true ? player.Find<TextBlock>("MessageText")?.Text : null;
        await player.UntilAsync(() => Said() == Term("room/wait_other_players"));
        _ = player.Table.ShowMessage("Thank you!");
        Assert.Equal("Thank you!", Said());
        await player.UntilAsync(() => Said() == Term("room/wait_other_players"));
    }
}
