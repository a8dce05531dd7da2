using Quillmoor.Competitions.Boards;

namespace Quillmoor.Tests.Outside;

/// <summary>Links from anywhere that lead into the game.</summary>
public sealed class LinkTests
{
    [AvaloniaFact]
    public async Task A_link_opens_what_it_names_once_and_asks_before_it_joins_anything()
    {
        await using var player = await GamePlayer.ComeAsync();
        string[] others =
        [
            "https://somewhere.example/deeplink/Leaderboard", "javascript:alert(1)?action=Leaderboard", $"{__Config.apiPath}/deeplink/Leaderboard?x={new string('a', 1000)}",
            $"quillmoor://open?action=BuddyInvite&param1={User.instance.info.mobCode}", "quillmoor://open?action=Replay", "quillmoor://open?action=Unheard&param1=1", "no link at all",
        ];
        foreach (var other in others)
        {
            _Open(other);
            await _PassAsync(player);
            Assert.True(WindowOverlayManager.instance.GetActiveWindowName() is null && WindowOverlayBackManager.instance.GetActiveWindowName() is null, other);
        }

        Tour.IsOn = true; // who is being shown around isn't led away
        _Open($"{__Config.apiPath}/deeplink/Leaderboard");
        await _PassAsync(player);
        Assert.Null(player.Find<WorldLeaderboardWindowCtrl>());
        Tour.IsOn = false;
        await player.UntilAsync(() => player.Find<WorldLeaderboardWindowCtrl>() is not null);
        player.Find<WorldLeaderboardWindowCtrl>()!.Close();
        await player.UntilAsync(() => player.Find<WorldLeaderboardWindowCtrl>() is null);
        _Open($"{__Config.apiPath}/deeplink/Leaderboard"); // he presses it once more, and the game starts anew meanwhile
        DeepLinkManager.Init();
        await player.UntilAsync(() => player.Find<WorldLeaderboardWindowCtrl>() is not null);
        player.Find<WorldLeaderboardWindowCtrl>()!.Close();
        await player.UntilAsync(() => player.Find<WorldLeaderboardWindowCtrl>() is null);

        _Open("quillmoor://open?action=PrivateTableInvite&param1=1234");
        await player.UntilAsync(() => player.CanPress(Term("confirm/yes_continue_text")));
        Assert.Contains(player.Stage.Texts, text => text.Contains("1234"));
        Assert.Equal("", GamePlayer.Errors);
    }

    static void _Open(string link)
    {
        PlatformServices.LaunchLink = link;
        DeepLinkManager.instance!.ProcessDeepLink();
    }

    static async Task _PassAsync(GamePlayer player)
    {
        player.Stage.Pass(1.5);
        await player.CatchUpAsync();
    }
}
