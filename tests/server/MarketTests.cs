namespace Quillmoor.Tests;

public sealed class MarketTests : ServerTests
{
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
