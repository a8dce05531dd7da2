using Avalonia.Media;
using Quillmoor.Art;
using Quillmoor.Table;
using Quillmoor.Table.Model;
using Quillmoor.Tests.Poker;

namespace Quillmoor.Tests;

public sealed class TableLookTests
{
    [AvaloniaFact]
    public async Task Who_deals_and_on_which_cloth_is_up_to_the_player_and_at_a_private_table_to_its_host()
    {
        using var keys = new GameKeys(TestPlayer.SigningKey, TestPlayer.DeviceLoginKey);
        await using var player = await GamePlayer.ComeAsync();
        await using var host = await TableGuest.ComeAsync(player.Server);
        player.Server.Run(() =>
        {
            foreach (var id in new[] { User.instance.userId, host.Id }) player.Server.Players.Set(id, Part.Stats, "l", 20);
            player.Server.Players.Set(host.Id, Part.Stats, "c", 100_000);
        });

        // whoever has chosen nothing gets the usual dealer and the room's cloth
        await player.SitDownAsync("TABLE_2_P5", chips: 0);
        Assert.Equal(("dealer-everyday", player.Table.tableConf!.pokerTableInfo!.tableColorCenter), Seen());
        GameClock.Main.Run(async () =>
        {
            foreach (var chosen in new[] { "OUTFIT_EVERYDAY_3", "DESIGN_EMBER" }) await IO.Ask("inventory/showcase", new() { ["iid"] = $"{Items.instance.GetItemByName(chosen)!.itemId}" });
        });
        await player.UntilAsync(() => Seen() == ("young-everyday", Color.Parse("#B23A55")));

        await player.UntilAsync(() => player.Table.dealer.Shown == player.Table.dealer.Look); // his package came from the server

        // the host has chosen a dealer, but no table
        player.Server.Run(() => player.Server.Players.Set(host.Id, Part.Info, "inv_sh", new JsonObject { ["dc"] = $"{Items.instance.GetItemByName("OUTFIT_EVERYDAY_5")!.itemId}", ["r"] = "7" }));
        Assert.Equal("", await host.JoinAsync(("tbid", "25001"), ("buyin", "1000"), ("src", "private_lobby")));
        var code = host.Seen.Room["info"]!["invcd"]!.ToString();
        GameClock.Main.Run(async () =>
        {
            await IO.Ask("private_room/get_invite_info", new() { ["invcd"] = code });
            UIController.ShowPokerRoom(new PokerRoomOptions { roomId = host.RoomId, roomInviteCode = code, src = "lobby" }, forceQuitRoom: true);
        });
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room?.roomId == host.RoomId);
        await player.UntilAsync(() => Seen() == ("singer-everyday", Color.Parse("#B23A55")));

        // and then a table as well
        await host.CallAsync("inventory/showcase", ("iid", $"{Items.instance.GetItemByName("DESIGN_HEATHER")!.itemId}"));
        await player.UntilAsync(() => Seen() == ("singer-everyday", Color.Parse("#7A4FA8")));
        await player.UntilAsync(() => player.Stage.Texts.Contains($"{UserStore.instance.GetUser(host.Id)!.info.name} chose a new table"));
        Assert.Equal(7, UserStore.instance.GetUser(host.Id)!.info.GetInventoryShowcasedItem("r")); // his ring is still there

        (string, Color) Seen() => ($"{Path.GetFileName(player.Table.dealer.Look.Package).Split('.')[0]}-{player.Table.dealer.Look.Outfit}", FeltArt.GetFelt(player.Table));
    }
}
