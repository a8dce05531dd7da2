using Avalonia.Headless;
using Avalonia.Input;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Guidance;
using Quillmoor.Scene;
using Quillmoor.Server.Competitions;
using Quillmoor.Session;
using Quillmoor.Table;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class ShowdownTests
{
    [AvaloniaFact]
    public async Task The_player_signs_up_plays_to_the_end_and_sees_the_ranks_and_prizes_of_the_server()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => // he has been comforted for a lost hand before
            server.Players.Set(user, Server.Part.Offers, $"{server.Catalogue.Get("OFFERS", "LOSE_FIRST_HAND").Id}", (long)server.Now));
        _ = new ShowdownManager();
        ShowdownManager.instance.Init();
        ShowdownTables.instance.Init();
        await player.CatchUpAsync();
        var user = User.instance.userId;
        var played = player.Server.Run(() =>
        {
            player.Server.Players.Set(user, Server.Part.Stats, "l", 5);
            player.Server.Players.Set(user, Server.Part.Stats, "c", 20_000);
            player.Server.Players.Set(user, Server.Part.Tasks, "stats", new JsonObject()); // the lobby would collect what they pay
            var rules = new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")) { LeastPlayers = 3 };
            return player.Server.Showdowns.Add(rules, 20, [1, 2, 3, 4, 5]);
        });
        await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(played.Id) is not null);
        var showdown = ShowdownManager.instance.GetShowdown(played.Id)!;

        UIController.ShowShowdownWindow(showdown.showdownId, "dashboard", "players");
        await player.UntilAsync(() => player.CanPress("JoinButton"));
        player.Press("JoinButton");
        await player.UntilAsync(() => showdown.viewer is { HasSignedUp: true });
        Assert.False(player.CanPress("JoinButton"));
        await player.UntilAsync(() => player.CanPress("JoinButton"));
        player.Press("JoinButton");
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room?.info.showdownId == played.Id);
        Assert.Equal(15_000, User.instance.stats.cash);

        // all in with whatever he has, until one has everything
        await player.UntilAsync(() => showdown.ShowdownInfo.status == "e", limit: 3600, pace: 0.5, () =>
        {
            foreach (var button in new[] { "AllInButton", "ButtonCall" })
            {
                if (player.IsAsked && player.CanPress(button)) player.Press(button);
            }
        });
        await player.UntilAsync(() => ShowdownGameResultWindowCtrl.instance is { IsDestroyed: false });
        player.Stage.Pass(1);
        player.Stage.Shoot("play-showdown-result");

        Assert.Equal(played.Prizes.OrderBy(prize => prize.Key), showdown.MembersList.Select(member => KeyValuePair.Create(member.userId, member.rewardChips)).OrderBy(prize => prize.Key));
        Assert.Equal(15_000, User.instance.stats.cash);
        if (played.Prizes[user] > 0)
        {
            await player.PressAsync("BackToLobbyBtn");
            await player.PressAsync("CollectButton");
            await player.UntilAsync(() => User.instance.stats.cash == 15_000 + played.Prizes[user]);
        }
        Assert.Equal("", GamePlayer.Errors);
        ShowdownManager.instance.CleanUpEventListeners();
    }

    [AvaloniaTheory]
    [InlineData(7, false)]
    [InlineData(13, true)]
    [InlineData(13, true, true)]
    public async Task Who_is_out_reads_it_at_once_and_is_back_with_one_press(int others, bool isTableClosed, bool isWatching = false)
    {
        await using var player = await _ComeAsync();
        var user = User.instance.userId;
        var played = await _EnterAsync(player, others);

        // a hand ends, and he has nothing left
        await _EndHandAsync(player, played, (seat, neighbours) =>
        {
            seat.Chips = 0;
            if (isTableClosed) foreach (var other in neighbours.Skip(1)) other.Chips = 0;
            neighbours[0].Chips += 100_000; // he is still in when somebody follows him
        });
        if (!isTableClosed)
        {
            UIController.ShowPrivateLobbyWindow(); // a buddy has asked him to come
            await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(played.Id)!.viewer!.IsOut);
            for (var passed = 0; passed < 5; passed++) player.Stage.Pass(1);
            Assert.Null(ShowdownGameResultWindowCtrl.instance);
            BackKey.Press();
        }
        await player.UntilAsync(() => ShowdownGameResultWindowCtrl.instance is { IsDestroyed: false });
        Assert.False(player.Table is { IsHandOver: true, IsHandOnFelt: true, room.data.seats.viewerSeatId: >= 0 }); // he has seen the winner get his chips
        player.Stage.Pass(1);
        player.Stage.Shoot("play-showdown-out");
        if (isTableClosed)
        {
            // nobody is left there: who only watches would follow the others as soon as he has read his result
            await player.UntilAsync(() => PokerRoomCtrl.instance!.room!.data.GetTotalPlayersCount() == 0);
            player.Stage.Pass(3);
        }
        if (isWatching)
        {
            var former = PokerRoomCtrl.instance;
            ShowdownGameResultWindowCtrl.instance!.Close();
            UIController.ShowSlotMachineMetroWindow();
            for (var passed = 0; passed < 5; passed++)
            {
                player.Stage.Pass(1);
                await player.CatchUpAsync(); // he has heard where the others play now
            }
            Assert.Equal(former, PokerRoomCtrl.instance);
            BackKey.Press(); // he has played enough
            await player.UntilAsync(() => PokerRoomCtrl.instance is { room: not null } table && table != former);
            return;
        }
        await player.UntilAsync(() => player.CanPress("RejoinBtn"));
        player.Press("RejoinBtn");

        await player.UntilAsync(() => PokerRoomCtrl.instance?.IsPlayerOnTable(user) == true && PokerRoomCtrl.instance.room!.data.seats.GetViewerSeatInfo()?.cash > 1000);
        await player.UntilAsync(() => ShowdownGameResultWindowCtrl.instance is null);
        player.Stage.Pass(1);
        player.Stage.Shoot("play-showdown-back");
        Assert.Equal("showdown", ((PokerRoomOptions)PokerRoomCtrl.instance!.GetOptions()!).src); // his own new seat led him here
        Assert.Equal((1, 10_000L), (played.Member(user)!.Rejoins, User.instance.stats.cash));
        Assert.Equal(0, PokerRoomCtrl.instance.room!.info.onlineCount - PokerRoomCtrl.instance.room.data.GetRealPlayersCount());
        Assert.Equal("", GamePlayer.Errors);
        ShowdownManager.instance.CleanUpEventListeners();
    }

    [AvaloniaFact]
    public async Task Who_is_put_at_another_table_reads_why()
    {
        await using var player = await _ComeAsync();
        var played = await _EnterAsync(player, others: 13);
        var former = PokerRoomCtrl.instance!.room!.roomId;
        await _EndHandAsync(player, played, (_, neighbours) =>
        {
            foreach (var other in neighbours) other.Chips = 0;
        });
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room is { } room && room.roomId != former);
        await player.UntilAsync(() => player.Stage.Texts.Contains(Term("show_down/moved_table")), limit: 10, onStep: () => _FoldWhenAsked(player)); // nothing is told in his turn
        Assert.Equal("", GamePlayer.Errors);
        ShowdownManager.instance.CleanUpEventListeners();
    }

    [AvaloniaFact]
    public async Task Who_has_signed_up_for_nothing_hears_of_one_start_and_only_in_the_lobby()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 5));
        var seen = new HashSet<SlideInPanelItemShowdownStartCtrl>();
        async Task _Begin()
        {
            var begun = player.Server.Run(() => player.Server.Showdowns.Add(new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")), 3, [1, 2, 3]));
            await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(begun.Id)?.ShowdownInfo.GetTimeTillStart() <= 0);
            var end = User.Now + 8;
            await player.UntilAsync(() => User.Now > end, onStep: () =>
            {
                if (player.Find<SlideInPanelItemShowdownStartCtrl>() is { } notice) seen.Add(notice);
            });
        }

        await player.SitDownAsync("TABLE_2_P5", 0);
        await _Begin();
        Assert.Empty(seen);
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: true);
        await player.UntilAsync(() => player.IsInLobby);
        await _Begin();
        await _Begin();
        Assert.Single(seen);
    }

    [AvaloniaFact]
    public async Task Who_leaves_before_the_first_hand_gets_his_buy_in_back()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 5));
        var purse = User.instance.stats.cash;
        var opened = player.Server.Run(() => player.Server.Showdowns.Add(new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")), 2, [1, 2, 3]));
        await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(opened.Id)?.ShowdownInfo.status == "a");
        ShowdownManager.instance.JoinShowdown(opened.Id, "test");
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room is { data.seats.viewerSeatId: >= 0 });
        Assert.Equal(purse - opened.Rules.BuyIn, User.instance.stats.cash);

        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
        await player.UntilAsync(() => player.CanPress(Term("room/leave_table")));
        player.Press(Term("room/leave_table"));
        await player.UntilAsync(() => player.IsInLobby && User.instance.stats.cash == purse);
    }

    [AvaloniaFact]
    public async Task The_hall_of_fame_shows_what_ends_while_it_is_open()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 5));
        UIController.ShowHallOfFameShowDownWindow();
        await player.UntilAsync(() => player.Stage.Texts.Contains(Term("tournament/trnmt_hall_of_fame_nodata")));
        await player.HurryAsync(3600);
        await player.UntilAsync(() => player.Find<HallOfFameShowdownWidgetItemCtrl>() is not null);
    }

    [AvaloniaFact]
    public async Task The_call_to_a_showdown_stays_behind_in_the_lobby()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 5));
        player.Server.Run(() => player.Server.Showdowns.Add(new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")), 3, [1, 2, 3]));
        await player.UntilAsync(() => player.Find<SlideInPanelItemShowdownStartCtrl>() is not null);
        await player.SitDownAsync("TABLE_2_P5", 0);
        player.Stage.Pass(0.3);
        player.Stage.Pass(0.3);
        Assert.Null(player.Find<SlideInPanelItemShowdownStartCtrl>());
    }

    [AvaloniaFact]
    public async Task Nobody_is_called_to_a_showdown_that_he_can_hardly_reach_any_more()
    {
        await using var player = await GamePlayer.ComeAsync((server, user) => server.Players.Set(user, Server.Part.Stats, "l", 5));
        var next = player.Server.Run(() => player.Server.Showdowns.Add(new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")), 600, []));
        await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(next.Id) is not null);
        var showdown = ShowdownManager.instance.GetShowdown(next.Id)!;
        void _CallWith(int secondsLeft)
        {
            showdown.UpdateData(next.Id, new() { ["info"] = new JsonObject { ["s"] = "r", ["tr"] = (long)User.Now - showdown.ShowdownInfo.rejoinTimeLimit + secondsLeft } });
            UIController.ShowSlideInPanelShowdownStart(next.Id);
        }

        _CallWith(secondsLeft: 10);
        UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemBiggestWin, options = new SlideInPanelItemBiggestWinOptions(500) });
        await player.UntilAsync(() => player.Find<SlideInPanelItemBiggestWinCtrl>() is not null, onStep: () => Assert.Null(player.Find<SlideInPanelItemShowdownStartCtrl>()));
        _CallWith(secondsLeft: 60);
        await player.UntilAsync(() => player.Find<SlideInPanelItemShowdownStartCtrl>() is not null);

        // who has signed up is called as long as he can come
        await player.UntilAsync(() => player.Find<SlideInPanelItemShowdownStartCtrl>() is null);
        showdown.UpdateData(next.Id, new() { ["members"] = new JsonObject { [User.instance.userId] = new JsonObject { ["tsu"] = (long)User.Now } } });
        _CallWith(secondsLeft: 10);
        await player.UntilAsync(() => player.Find<SlideInPanelItemShowdownStartCtrl>() is not null);
    }

    [AvaloniaFact]
    public async Task Who_closes_his_prize_is_not_asked_again_at_once_and_loses_nothing()
    {
        await using var player = await _GoToPrizeAsync();
        UIController.OfferShowdownRewards(isAnswer: true);
        await player.UntilAsync(() => player.Find<ShowdownRewardWindowCtrl>() is not null);
        for (var i = 0; i < 10; i++) player.Stage.Pass(0.1); // he has seen it
        player.Stage.Window.KeyPress(Key.Escape, RawInputModifiers.None, PhysicalKey.Escape, null);
        player.Stage.Window.KeyRelease(Key.Escape, RawInputModifiers.None, PhysicalKey.Escape, null);
        await player.UntilAsync(() => player.Find<ShowdownRewardWindowCtrl>() is null);
        var later = GameClock.Main.Real.Now + TimeSpan.FromSeconds(8);
        await player.UntilAsync(() => GameClock.Main.Real.Now > later || player.Find<ShowdownRewardWindowCtrl>() is not null);
        Assert.Null(player.Find<ShowdownRewardWindowCtrl>());

        var chips = User.instance.stats.cash;
        UIController.OfferShowdownRewards(isAnswer: true);
        await player.PressAsync("CollectButton");
        await player.UntilAsync(() => User.instance.atomic.showdownRewardCount == 0);
        Assert.Equal(chips + 31_250, User.instance.stats.cash);
    }

    /// <summary>He goes to the lobby, where 31,250 chips wait for him.</summary>
    static async Task<GamePlayer> _GoToPrizeAsync()
    {
        var player = await GamePlayer.ComeAsync((server, user) =>
            server.Feeds.Rewards.Add(user, FeedTypes.ShowdownRewards, "", new() { ["t"] = "shdw_rw", ["rnk"] = 2, ["dbup"] = new JsonObject { ["c"] = 31_250 } }));
        await player.SitDownAsync("TABLE_2_P5", 0);
        UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
        return player;
    }

    static async Task<GamePlayer> _ComeAsync()
    {
        var player = await GamePlayer.ComeAsync((server, user) =>
        {
            server.Players.Set(user, Server.Part.Stats, "l", 5);
            server.Players.Set(user, Server.Part.Stats, "c", 20_000);
        });
        _ = new ShowdownManager();
        ShowdownManager.instance.Init();
        ShowdownTables.instance.Init();
        return player;
    }

    /// <summary>Opens a showdown and takes a seat in it.</summary>
    static async Task<Server.Competitions.Showdown> _EnterAsync(GamePlayer player, int others)
    {
        var played = player.Server.Run(() =>
        {
            player.Server.Players.Set(User.instance.userId, Server.Part.Tasks, "stats", new JsonObject()); // they would pay
            var rules = new ShowdownRules(player.Server.Catalogue, player.Server.Catalogue.Get("SHOWDOWNS", "SHOWDOWN_1")) { LeastPlayers = 3 };
            return player.Server.Showdowns.Add(rules, 3, [.. Enumerable.Range(1, others)]);
        });
        await player.UntilAsync(() => ShowdownManager.instance.GetShowdown(played.Id)?.ShowdownInfo.status == "a");
        ShowdownManager.instance.JoinShowdown(played.Id, "shdw_join");
        await player.UntilAsync(() => PokerRoomCtrl.instance?.room?.info.showdownId == played.Id);
        return played;
    }

    /// <summary>Lets a hand at the player's table end with other chips.</summary>
    static async Task _EndHandAsync(GamePlayer player, Server.Competitions.Showdown played, Action<Server.Poker.Seat, Server.Poker.Seat[]> change)
    {
        var user = User.instance.userId;
        var isOver = false;
        await player.UntilAsync(() => isOver, pace: 0.5, onStep: () =>
        {
            _FoldWhenAsked(player);
            isOver = isOver || player.Server.Run(() =>
            {
                var table = played.Tables.First(table => table.SeatOf(user) is not null);
                if (table.SeatOf(user) is not { Hands: > 0 } seat || table.Seats.Any(table.IsPlaying)) return false;
                change(seat, [.. table.Seats.Where(other => other != seat)]);
                played.EndHand(table, called: 2);
                return true;
            });
        });
    }

    static void _FoldWhenAsked(GamePlayer player)
    {
        if (player.IsAsked && player.CanPress("ButtonFold")) player.Press("ButtonFold");
    }
}
