namespace Quillmoor.Tests;

public sealed class MarketTests : ServerTests
{
    [Fact]
    public async Task A_code_brings_its_gain_once_to_each_player()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        async Task<string> Redeem(TestPlayer by, string code) => (await by.CallAsync("offers/trigger_promo_code", ("pcd", code)))["err"]?.ToString() ?? "";
        long tokens = _server.Players.Stat(player.Id, "sc");

        Assert.Equal(["", "claimed", "nf", "nf", "expired"],
            [await Redeem(player, " moonrise "), await Redeem(player, "MOONRISE"), await Redeem(player, "SUNRISE"), await Redeem(player, ""), await Redeem(player, "FIRSTLIGHT")]);
        Assert.Equal("", await Redeem(other, "MOONRISE"));
        Assert.Equal(tokens + 5, _server.Players.Stat(player.Id, "sc"));
    }

    [Theory]
    [InlineData("2", null, 5, 100_000)]
    [InlineData("3", "dbue", 25, 0)]
    [InlineData("0", "inbi", 25, 0)]
    [InlineData("-2", "inbi", 25, 0)]
    [InlineData("922337203685477580", "inbi", 25, 0)]
    public async Task Chips_are_sold_for_tokens(string count, string? error, long tokensLeft, long chipsMore)
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        _server.Run(() => _server.Players.Set(player.Id, Part.Stats, "sc", 25));
        long before = _server.Players.Stat(player.Id, "c");

        JsonObject answer = await player.CallAsync("inventory/buy_deal", ("iid", _server.Catalogue.Get("DEALS", "CHIP_REFILL").Id.ToString()), ("c", count));

        Assert.Equal(error, answer["err"]?.ToString());
        Assert.Equal((tokensLeft, before + chipsMore), (_server.Players.Stat(player.Id, "sc"), _server.Players.Stat(player.Id, "c")));
        Assert.Equal(error == null ? chipsMore : null, (long?)answer["_inuse"]?["dbup"]?["c"]);
    }
}
