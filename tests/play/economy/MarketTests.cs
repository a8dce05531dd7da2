using Quillmoor.Lobby;
using Quillmoor.Session;
using Quillmoor.Shell;

namespace Quillmoor.Tests;

public sealed class MarketTests
{
    [AvaloniaFact]
    public async Task What_was_paid_before_the_game_ended_arrives_at_the_next_start()
    {
        Environment.SetEnvironmentVariable("QUILLMOOR_STORE", "breaks");
        try
        {
            await using var player = await GamePlayer.ComeAsync();
            var tokens = User.instance.stats.specialCash;
            await player.PressAsync("MarketButton");
            await player.PressAsync("$99.99");
            await player.PressAsync("Buy");
            player.Stage.Pass(1);
            Assert.Equal(tokens, User.instance.stats.specialCash);

            Util.ReloadApplication();
            await player.UntilAsync(() => User.instance.stats.specialCash > tokens);
            Assert.Equal(tokens + 1600 + 50 + 400, User.instance.stats.specialCash); // with what the first purchase and the sale of a weekend add

            // and now something for them
            await player.UntilAsync(() => PokerLobbyControlsCtrl.instance is not null);
            UIController.ShowMarketWindow("deals");
            await player.PressAsync("BuyButton");
            await player.UntilAsync(() => User.instance.stats.specialCash < tokens + 2050);
            Assert.Equal(player.Server.Players.Stat(User.instance.userId, "sc"), User.instance.stats.specialCash);
        }
        finally
        {
            Environment.SetEnvironmentVariable("QUILLMOOR_STORE", null);
            PlatformServices.Store = null;
        }
    }
}
