using Quillmoor.Tests.Poker;

namespace Quillmoor.Tests;

public sealed class BuddiesTests : ServerTests
{
    const string PublicTable = "21002", PrivateTable = "25001";

    [Fact]
    public async Task Two_players_are_buddies_on_both_sides_until_one_of_them_ends_it()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), mina = await TestPlayer.SignInAsync(_server);
        await using TestSocket heard = await TestSocket.ConnectAsync(_server, mina);
        List<JsonObject> told = [];
        heard.Received += (_, data) => told.Add(data);
        string code = mina.Record["info"]!["mcd"]!.ToString();

        Assert.Equal(["own", "notfound", "notfound", "notfound", "notfound"],
            [await _AddAsync(isla, isla.Record["info"]!["mcd"]!.ToString()), await _AddAsync(isla, ""), await _AddAsync(isla, "99999999999999999999"), await _AddAsync(isla, "12345678'"), await _AddAsync(isla, "１２３")]);
        Assert.Equal(["", "exists"], [await _AddAsync(isla, $" {code[..3]} {code[3..6]} {code[6..]} "), await _AddAsync(isla, code)]);
        Assert.Equal("exists", await _AddAsync(mina, isla.Record["info"]!["mcd"]!.ToString()));
        Assert.Equal((isla.Id, mina.Id), (await _ListAsync(mina), await _ListAsync(isla)));
        await heard.CatchUpAsync();
        Assert.Contains(told, news => news["d"]?["n"]?["t"]?.ToString() == "mra" && news["d"]!["f"]!.ToString() == isla.Id);

        await mina.CallAsync("mob/remove_mob", ("ouid", isla.Id));
        Assert.Equal(("", "", 0), (await _ListAsync(mina), await _ListAsync(isla), _server.Players.Stat(isla.Id, "mc")));
    }

    [Fact]
    public async Task A_full_list_takes_nobody_in()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), mina = await TestPlayer.SignInAsync(_server);
        _server.Run(() => _server.Players.Set(mina.Id, Part.Stats, "mc", _server.Catalogue.Number("MAXMC")));

        Assert.Equal("maxmco", await _AddAsync(isla, mina.Record["info"]!["mcd"]!.ToString()));
        Assert.Equal("maxmc", await _AddAsync(mina, isla.Record["info"]!["mcd"]!.ToString()));
        Assert.Equal("", await _ListAsync(isla));
    }

    [Fact]
    public async Task Somebody_met_at_a_table_becomes_a_buddy_and_comes_to_a_private_one()
    {
        await using TableGuest isla = await TableGuest.ComeAsync(_server);
        _server.Run(() => _server.Players.Set(isla.Id, Part.Stats, "l", 5));
        Assert.Equal("", await isla.JoinAsync(("tbid", PublicTable), ("buyin", "4000"), ("src", "lobby")));
        await isla.UntilAsync(_time, () => isla.Events.Any(e => e["a"]!.ToString() == "eoh"), step: 0.5);
        await isla.CallAsync("rooms/leave");
        string[] met = [.. (await isla.CallAsync("mob/get_buddy_recommendation"))["_lsui"]!.AsArray().Select(player => player!["uid"]!.ToString())];
        Assert.All(met, id => Assert.StartsWith("987", id));

        JsonObject answer = await isla.CallAsync("mob/multi_post_mobcode", ("uids", string.Join(',', met)), ("m", "Add%20me"));
        string[] asked = [.. answer["suids"]!.AsArray().Select(id => id!.ToString())];
        await isla.UntilAsync(_time, () => isla.PlayerEvents.Count(e => e["d"]?["n"]?["t"]?.ToString() == "mra") == asked.Length);
        Assert.Equal(met.Except(asked), (await isla.CallAsync("mob/get_buddy_recommendation"))["_lsui"]!.AsArray().Select(player => player!["uid"]!.ToString()));

        Assert.Equal("", await isla.JoinAsync(("tbid", PrivateTable), ("buyin", "1000"), ("src", "private_lobby")));
        await isla.CallAsync("private_room/invite_user", ("uid", asked[0]));
        isla.Events.Clear();
        await isla.UntilAsync(_time, () => isla.Events.Any(e => e["a"]!.ToString() == "nh"));
        Assert.Contains(isla.Seen.Data["seats"]!.AsObject(), seat => seat.Value!["u"]!.ToString() == asked[0]);

        await isla.CallAsync("private_room/update_settings", ("key", "clneoh"), ("value", "1"));
        await isla.UntilAsync(_time, () => _server.Players.Info(asked[0], "rmid") == "", step: 0.5); // and he has time for others again
    }

    [Fact]
    public async Task Gifts_go_to_all_buddies_once_a_day_and_are_collected_once()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), mina = await TestPlayer.SignInAsync(_server);
        Assert.Equal("NEMC", await _SendGiftsAsync(isla));
        await _AddAsync(isla, mina.Record["info"]!["mcd"]!.ToString());
        Assert.Equal(["", "MGFSIN"], [await _SendGiftsAsync(isla), await _SendGiftsAsync(isla)]);
        _time.Advance(TimeSpan.FromDays(1));
        Assert.Equal("MGFSIN", await _SendGiftsAsync(isla)); // a second is missing
        _time.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal("", await _SendGiftsAsync(isla));

        JsonObject[] gifts = [.. (await mina.CallAsync("feed/get_feeds", ("type", "mob_gifts"), ("touid", mina.Id)))["mob_gifts"]!.AsArray().Select(gift => gift!.AsObject())];
        Assert.Equal([isla.Id, isla.Id], gifts.Select(gift => gift["f"]!.ToString()));
        long before = _server.Players.Stat(mina.Id, "c"), chips = (long)gifts[0]["n"]!["dbup"]!["c"]!;
        async Task<string> CollectAsync(TestPlayer by) => (await by.CallAsync("feed/collect_reward", ("type", "mob_gifts"), ("k", gifts[0]["k"]!.ToString())))["err"]?.ToString() ?? "";
        Assert.Equal(["rdne", "", "rdne"], [await CollectAsync(isla), await CollectAsync(mina), await CollectAsync(mina)]);
        JsonObject rest = await mina.CallAsync("feed/collect_all_rewards", ("type", "mob_gifts"));
        Assert.Equal((chips, 0), ((long)rest["_fdrwca"]!["dbup"]!["c"]!, (long)rest["_lat"]!["mg"]!));
        Assert.Null((await mina.CallAsync("feed/collect_all_rewards", ("type", "mob_gifts")))["_fdrwca"]);
        Assert.Equal(before + (2 * chips), _server.Players.Stat(mina.Id, "c"));
    }

    static async Task<string> _SendGiftsAsync(TestPlayer player) => (await player.CallAsync("mobgifts/send_to_all"))["err"]?.ToString() ?? "";

    static async Task<string> _AddAsync(TestPlayer player, string code) => (await player.CallAsync("mob/recruit_mobcode", ("mcd", code)))["err"]?.ToString() ?? "";

    static async Task<string> _ListAsync(TestPlayer player) => string.Join(',', (await player.CallAsync("mob/get_mobs"))["mbl"]!.AsArray());
}
