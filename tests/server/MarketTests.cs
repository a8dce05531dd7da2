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

    [Fact]
    public async Task A_promotion_counts_once_and_asks_for_what_it_says()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        async Task<string> Claim(string group, string name) =>
            await player.CallAsync("offers/claim", ("ofid", _server.Catalogue.Get(group, name).Id.ToString())) is var answer ? answer["errin"]?.ToString() ?? answer["status"]!.ToString() : "";
        long tokens = _server.Players.Stat(player.Id, "sc");
        Assert.Equal(["s", "claimed", "ismp", "ivl", "dbue"], [await Claim("FEEDBACK_REWARDS", "PROMO_DISCORD"), await Claim("FEEDBACK_REWARDS", "PROMO_DISCORD"),
            await Claim("FEEDBACK_REWARDS", "INSTALL_MOBILE"), await Claim("FEEDBACK_REWARDS", "PLAY_IVL"), await Claim("FEEDBACK_REWARDS", "PROMO_CODE")]);
        _server.Run(() => _server.Players.Set(player.Id, Part.Info, "ismp", 1));
        Assert.Equal("s", await Claim("FEEDBACK_REWARDS", "INSTALL_MOBILE"));
        Assert.Equal(tokens + 10, _server.Players.Stat(player.Id, "sc"));

        Assert.Equal("f", await Claim("PROMOTIONS", "GOOGLE_LOGIN")); // a guest
        _server.Run(() => _server.Logins.Add("gg:1", player.Id));
        Assert.Equal(["s", "claimed"], [await Claim("PROMOTIONS", "GOOGLE_LOGIN"), await Claim("PROMOTIONS", "GOOGLE_LOGIN")]);
    }
}
