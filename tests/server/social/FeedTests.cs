namespace Quillmoor.Tests;

public sealed class FeedTests : ServerTests
{
    const string Walls = "profile_comments", Chat = "world-chat";

    [Fact]
    public async Task A_post_reaches_those_who_look_on_and_stays()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        await using TestSocket socket = await TestSocket.ConnectAsync(_server, other);
        await socket.EmitAsync("join_room", $"{Walls}:{isla.Id}");
        await socket.CatchUpAsync();
        var told = new List<JsonObject>();
        socket.Received += (name, data) => told.Add(data);

        JsonObject posted = await _PostAsync(isla, isla.Id, "Tea%20at%20nine%3F");
        await socket.CatchUpAsync();
        await _RestartAsync();
        using TestPlayer again = await TestPlayer.SignInAsync(_server, other.Login);
        JsonObject wall = await again.CallAsync("feed/get_feeds", ("type", Walls), ("touid", isla.Id));

        JsonObject live = Assert.Single(told);
        Assert.Equal((Walls, isla.Id, isla.Id), (live["ty"]!.ToString(), live["to"]!.ToString(), live["_lsui"]![0]!["uid"]!.ToString()));
        Assert.True(JsonNode.DeepEquals(posted["nfo"], live["nfo"]));
        Assert.True(JsonNode.DeepEquals(posted["nfo"], Assert.Single(wall[Walls]!.AsArray())));
        Assert.Equal("Tea%20at%20nine%3F", posted["nfo"]!["m"]!.ToString());
    }

    [Theory]
    [InlineData(Walls, "release-notes", "Hi", "rdne")]
    [InlineData(Walls, "nobody", "Hi", "rdne")]
    [InlineData("misc_events", "global_events", "Hi", "rdne")]
    [InlineData("player_chat", "room:1:x", "Hi", "normid")]
    [InlineData(Walls, "support", "%20%0A", "fl")]
    [InlineData(Walls, "support", "%E2%80%8B%E2%81%A0", "fl")]
    [InlineData(Walls, "support", null, "fl")]
    [InlineData(Walls, "support", "Same%20again", "fdexists")]
    public async Task What_nobody_may_post_is_refused(string type, string id, string? text, string error)
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        await _PostAsync(player, "support", "Same%20again");

        JsonObject reply = await player.CallAsync("feed/add_feed", ("type", type), ("touid", id), ("m", text ?? new string('a', 501)));

        Assert.Equal(error, reply["err"]?.ToString());
        Assert.Equal("fl", (await player.CallAsync("feed/add_feed", ("type", Walls), ("touid", "support"), ("m", "Short"), ("mu", new string('a', 501))))["err"]?.ToString());
    }

    [Fact]
    public async Task Who_floods_the_chat_writes_for_himself()
    {
        using TestPlayer loud = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        for (int i = 0; i < 8; i++)
        {
            await _PostAsync(loud, Chat, $"Buy%20{i}");
        }

        Assert.Equal(6, (await _ReadAsync(other, Chat)).Count(entry => entry!["f"]!.ToString() == loud.Id));
        Assert.Equal(8, (await _ReadAsync(loud, Chat)).Count(entry => entry!["f"]!.ToString() == loud.Id));
    }

    [Fact]
    public async Task A_wall_obeys_its_owner()
    {
        using TestPlayer owner = await TestPlayer.SignInAsync(_server), guest = await TestPlayer.SignInAsync(_server);
        string key = (await _PostAsync(guest, owner.Id, "Hello"))["nfo"]!["k"]!.ToString();

        Assert.Equal("ign", await _ChangeAsync(guest, "feed/make_sticky", ("sticky", "1")));
        Assert.Equal("ign", await _ChangeAsync(guest, "feed/report"));
        Assert.Null(await _ChangeAsync(owner, "feed/make_sticky", ("sticky", "1")));
        Assert.Null(await _ChangeAsync(owner, "feed/report"));
        Assert.Null(await _ChangeAsync(owner, "feed/report"));
        JsonNode entry = Assert.Single(await _ReadAsync(guest, owner.Id))!;
        Assert.Equal(("1", $"""["{owner.Id}"]"""), (entry["stk"]!.ToString(), entry["reported_by"]!.ToJsonString()));

        Assert.Null(await _ChangeAsync(owner, "feed/block_user", ("ouid", guest.Id)));
        Assert.Equal("blku", (await _PostAsync(guest, owner.Id, "Hello?"))["err"]?.ToString());
        Assert.Equal("blkself", (await _PostAsync(owner, guest.Id, "Hello!"))["err"]?.ToString());
        using TestPlayer again = await TestPlayer.SignInAsync(_server, owner.Login);
        Assert.Equal($"""["{guest.Id}"]""", again.Record["blocked"]!.ToJsonString());

        Assert.Null(await _ChangeAsync(owner, "feed/delete_feed"));
        Assert.Equal("rdne", await _ChangeAsync(owner, "feed/delete_feed"));
        Assert.Empty(await _ReadAsync(guest, owner.Id));

        async Task<string?> _ChangeAsync(TestPlayer player, string path, params (string, string)[] more) =>
            (await player.CallAsync(path, [("type", Walls), ("touid", owner.Id), ("k", key), .. more]))["err"]?.ToString();
    }

    [Fact]
    public async Task A_reward_is_given_once_and_to_its_player_only()
    {
        const string type = "leaderboard_rewards";
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        string[] keys = _server.Run(() => new[] { """{"c":500}""", """{"c":"70","sc":2}""", """{"c":8}""" }
            .Select(reward => _server.Feeds.Add(type, isla.Id, "", new JsonObject { ["n"] = new JsonObject { ["t"] = "lbrw", ["dbup"] = JsonNode.Parse(reward), ["dbiu"] = new JsonObject { ["item:77"] = 1 } } })["k"]!.ToString()).ToArray());
        long before = _server.Players.Stat(isla.Id, "c");

        Assert.Equal("rdne", (await other.CallAsync("feed/collect_reward", ("type", type), ("k", keys[0])))["err"]?.ToString());
        JsonObject taken = await isla.CallAsync("feed/collect_reward", ("type", type), ("k", keys[0]));
        Assert.Equal("rdne", (await isla.CallAsync("feed/collect_reward", ("type", type), ("k", keys[0])))["err"]?.ToString());
        JsonObject rest = await isla.CallAsync("feed/collect_all_rewards", ("type", type));
        JsonObject nothing = await isla.CallAsync("feed/collect_all_rewards", ("type", type));

        Assert.Equal(("1", """{"dbup":{"c":500},"dbiu":{"item:77":1}}"""), (taken["_newval"]!["_c"]!.ToString(), taken["_fdrw"]!.ToJsonString()));
        Assert.Equal((before + 500, before + 578), ((long)taken["_ls"]!["c"]!, (long)rest["_ls"]!["c"]!));
        Assert.Equal("""{"dbup":{"c":78,"sc":2}}""", rest["_fdrwca"]!.ToJsonString());
        Assert.Equal(("3", null), (rest["_li"]!["77"]!.ToString(), nothing["_fdrwca"]));
    }

    [Fact]
    public async Task The_bell_counts_what_others_did_until_the_player_has_looked()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), mina = await TestPlayer.SignInAsync(_server);
        string code = _server.Players.Info(mina.Id, "mcd"), other = _server.Players.Info(isla.Id, "mcd");
        JsonObject first = await _PostAsync(mina, isla.Id, $"Add%20me%3A%20{code}");
        JsonObject copied = await _PostAsync(mina, isla.Id, other);
        await _PostAsync(isla, isla.Id, "To%20myself");
        await using (TestSocket socket = await TestSocket.ConnectAsync(_server, isla))
        {
            await socket.EmitAsync("join_room", $"{Walls}:{isla.Id}");
            await socket.CatchUpAsync();
            await _PostAsync(mina, isla.Id, "You%20read%20this%20at%20once");
        }

        await mina.CallAsync("profilelikes/like", ("ouid", isla.Id));
        await mina.CallAsync("mob/recruit_mobcode", ("mcd", other));
        _server.Run(() => _server.Feeds.Rewards.Add(isla.Id, "mob_gifts", mina.Id, new JsonObject { ["t"] = "mobgft", ["dbup"] = new JsonObject { ["c"] = 5 } }));
        _server.Run(() => _server.Feeds.Add("quest_rewards", isla.Id, "", new JsonObject { ["n"] = new JsonObject { ["t"] = "ach", ["iid"] = "77" } })); // he has been shown it
        Assert.Equal((code, null), (first["nfo"]!["mcd"]?.ToString(), copied["nfo"]!["mcd"]?.ToString())); // only his own

        using TestPlayer again = await TestPlayer.SignInAsync(_server, isla.Login);
        Assert.Equal("5", again.Record["_lat"]!["n"]!.ToString());
        JsonObject list = await again.CallAsync("feed/get_feeds", ("type", "notifications"), ("touid", isla.Id));
        Assert.Equal(["cmt", "cmt", "pl", "mra", "mobgft", "ach"], list["notifications"]!.AsArray().Select(entry => entry!["n"]!["t"]!.ToString()));
        Assert.Equal("rdne", (await mina.CallAsync("feed/get_feeds", ("type", "notifications"), ("touid", isla.Id)))["err"]?.ToString());
        Assert.Equal("rdne", (await again.CallAsync("feed/collect_reward", ("type", "notifications"), ("k", list["notifications"]![4]!["k"]!.ToString())))["err"]?.ToString());

        using TestPlayer later = await TestPlayer.SignInAsync(_server, isla.Login, "later");
        Assert.Equal("0", later.Record["_lat"]!["n"]!.ToString());

        foreach (HousePlayer buddy in _server.Catalogue.HousePlayers.Take(4)) // one line tells of them
        {
            _server.Run(() => _server.Feeds.Notices.Add(isla.Id, buddy.Id, new JsonObject { ["t"] = "mra" }));
        }

        using TestPlayer befriended = await TestPlayer.SignInAsync(_server, isla.Login, "befriended");
        Assert.Equal("1", befriended.Record["_lat"]!["n"]!.ToString());
    }

    [Fact]
    public async Task What_a_player_achieves_can_be_read_in_his_profile()
    {
        using TestPlayer isla = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        _server.Run(() => _server.Players.Set(isla.Id, Part.Stats, "xp", 500));
        await isla.CallAsync("user/check_level_update");
        Assert.Equal(_server.Catalogue.Get("USER_ACTIONS", "CREATE_CLAN").Amounts("OB", "dbue")["sc"], -_server.Players.Stat(isla.Id, "sc")); // an evening pays for a club
        await isla.CallAsync("achievements/validate");
        await isla.CallAsync("clans/create", ("n", "Silver Thorns"));
        TableItem table = _server.Catalogue.Tables.First(table => table.Prizes.Count > 0);
        _server.Run(() =>
        {
            _server.Tell(new SitNGoOver(isla.Id, table, Place: 3, Prize: 0));
            _server.Tell(new SitNGoOver(isla.Id, table, Place: 1, Prize: 700));
        });

        Assert.Equal("rdne", (await other.CallAsync("feed/get_feeds", ("type", "user_game_replays"), ("touid", isla.Id)))["err"]?.ToString()); // it tells cards that she hasn't shown
        JsonArray career = (await other.CallAsync("feed/get_feeds", ("type", "profile_events"), ("touid", isla.Id)))["profile_events"]!.AsArray();
        Assert.Equal(["lu 2", "lu 3", "lu 4", "lu 5", "ach", "clc Silver Thorns", "sitngorw 700"], career.Select(entry => entry!["n"]!)
            .Select(facts => $"{facts["t"]} {facts["l"] ?? facts["n"] ?? facts["sitngo_rewards"]?["0"]!["c"]}".Trim()));
    }

    [Fact]
    public void A_club_reads_once_of_a_hand_that_two_members_have_won()
    {
        TableItem table = _server.Catalogue.Tables.First(table => table.Mode == GameMode.TexasHoldem && !table.IsPrivate);
        var club = _server.Run(() => _server.Catalogue.HousePlayers.Select(player => player.Id).Where(id => _server.Clans.Of(id) != null).GroupBy(id => _server.Clans.Of(id)!.Clan).First(members => members.Count() > 1));
        _server.Run(() =>
        {
            foreach (string member in club.Take(2))
            {
                _server.Tell(new HandPlayed(member, table, "room:1:x", "shared", table.BigBlind * 30, IsBest: false, Hand: null, TimeSpan.Zero));
            }
        });
        _Pass(minutes: 1);
        Assert.Single(_server.Run(() => _server.Feeds.Latest("clan_game_events", club.Key, 10)), entry => entry["n"]?["rpid"]?.ToString() == "shared");
    }

    [Fact]
    public async Task Who_has_played_for_long_has_a_past_in_his_profile()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        string stranger = _server.Run(() => _server.HousePlayers.Visitor(5000));
        for (int i = 0; i < 2; i++)
        {
            JsonArray career = (await player.CallAsync("feed/get_feeds", ("type", "profile_events"), ("touid", stranger)))["profile_events"]!.AsArray();
            Assert.Equal(["bh", "lu"], career.Select(entry => entry!["n"]!["t"]!.ToString()));
        }

        var told = _server.Run(() => _server.Feeds.Latest("misc_events", "global_events", 5));
        Assert.NotEmpty(told);
        foreach (JsonObject news in told)
        {
            Assert.Contains(_server.Run(() => _server.Feeds.Latest("profile_events", $"{news["f"]}", 9)), entry => $"{entry["t"]} {entry["n"]}" == $"{news["t"]} {news["n"]}");
        }
    }

    [Fact]
    public async Task The_house_talks_as_long_as_somebody_listens()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        JsonArray first = await _ReadAsync(player, Chat);
        Assert.InRange(first.Count, 10, 30);
        Assert.Equal(first.OrderBy(entry => (long)entry!["t"]!), first);
        Assert.All(first, entry => Assert.StartsWith("HOUSE:", entry!["ln"]?.ToString())); // each game has it in its own language
        Assert.DoesNotContain(first.Zip(first.Skip(1)), pair => pair.First!["f"]!.ToString() == pair.Second!["f"]!.ToString());
        JsonArray hangout = await _ReadAsync(player, _server.Catalogue.Setting("CLANSHOUTUID"));
        Assert.NotEmpty(hangout);
        Assert.Empty(first.Select(entry => $"{entry!["m"]}").Intersect(hangout.Select(entry => $"{entry!["m"]}"))); // nobody repeats what others have just said elsewhere

        await using (TestSocket socket = await TestSocket.ConnectAsync(_server, player))
        {
            await socket.EmitAsync("join_room", $"{Walls}:{Chat}");
            await socket.CatchUpAsync();
            await _PassAsync(minutes: 10, socket);
            Assert.InRange(_Count(), first.Count + 4, first.Count + 40);
            await socket.EmitAsync("leave_room", $"{Walls}:{Chat}");
            await socket.CatchUpAsync();
        }

        int said = _Count();
        _Pass(minutes: 300);
        Assert.Equal(said, _Count());
        Assert.InRange((await _ReadAsync(player, Chat)).Count, said + 10, said + 30);
        Assert.Equal("nice%20hand", (await _PostAsync(player, Chat, "nice%20hand"))["nfo"]?["m"]?.ToString()); // it has an answer to everything

        int _Count() => _server.Run(() => _server.Feeds.Latest(Walls, Chat, 1000).Count);
    }

    [Fact]
    public async Task Who_begins_a_talk_ends_it_where_the_line_is_his_own()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        for (int visit = 0; visit < 10; visit++) // until all talks have had their turn
        {
            await _ReadAsync(player, Chat);
            _Pass(minutes: 300);
        }

        (string Speaker, string Line)[] said = [.. Enumerable.Reverse(_server.Run(() => _server.Feeds.Latest(Walls, Chat, 1000))).Select(entry => (entry["f"]!.ToString(), Uri.UnescapeDataString(entry["m"]!.ToString())))];
        JsonObject talk = JsonNode.Parse(File.ReadAllText(_server.TalkFile))!.AsObject();
        foreach (string own in talk["own"]!.AsArray().Select(line => line!.ToString()))
        {
            string[] lines = [.. talk["talks"]!.AsArray().Select(one => one!.AsArray().Select(line => line!.ToString()).ToArray()).Single(one => one[^1] == own)];
            int end = Array.FindIndex(said, one => one.Line == own);
            Assert.Equal((lines[0], said[end].Speaker), (said[end - lines.Length + 1].Line, said[end - lines.Length + 1].Speaker));
        }
    }

    /// <summary>Each is asked right after the one before, and the same again gets another answer.</summary>
    [Fact]
    public async Task Who_asks_the_room_gets_one_fitting_answer()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        await _ReadAsync(player, Chat);
        string level = _server.Catalogue.Setting("CLMML");
        foreach (var (asked, fitting) in new[]
        {
            ("how do I get more tokens?", "daily rewards"), ("Wie bekomme ich mehr Token?", "daily rewards"), ("what are tokens for", "VIP tokens (pay|go)|market"),
            ("where can I get free chips?", "(?i)free chips"), ("what is an ante?", "ante"), ("Was ist ein Ante", "ante"), ("who pays the blinds?", "blinds"),
            ("anyone up for a table?", "table"), ("Hat jemand Lust auf einen Tisch?", "table"), ("is anyone here?", "here|awake"), ("Ist jemand da?", "here|awake"),
            ("what does the club do?", $"club has.*{level}|for the club"), ("What do club points bring?", "members count|bring points"), ("how do the machines work?", "slot chips"), ("How do I get more slot chips?", "VIP tokens (pay|go)|market"), ("Wie gehen die Automaten?", "slot chips"),
            ("when does the tournament end?", @"than \d+ hours|time that is left"), ("Wann endet das Turnier?", @"than \d+ hours|time that is left"),
            ("what beats a flush?", "full house, flush, straight"), ("Was schlägt einen Flush?", "full house, flush, straight"), ("Hello! Who beat me with four fours?", "next hand|breath|morning"), ("I lost everything to a flush", "next hand|breath|morning"), ("Can I win real money?", "cash|money"), ("when does the next showdown start?", "set time|lobby shows"), ("When does a sit-n-go start?", "taken"), ("Any tip for the last table of a showdown?", "Candle Corner|Tip of the day"),
            ("Hi all, I'm new. What is a kicker?", "kicker|Questions and answers"), ("What is a join blind?", "join blind"), ("Which club takes new players?", "Night Herons|Heather"), ("what does all-in mean?", "Questions and answers"), ("Wie spielt man das?", "Questions and answers"), ("What does the D mean?", "Questions and answers"), ("I have no chips left", "next hand|breath|morning"), ("This game is rigged!", "next hand|breath|morning"), ("Merry Christmas", "too|Same"), ("Are you a bot?", "computer"), ("Seid ihr echte Menschen?", "computer"), ("What is a straight?", "Hands"), ("Was ist ein Full House?", "Hands"),
            ("how can I play with my friend?", "(?i)private table"), ("what are buddy chips?", "(?i)private table"), ("Can I change my buddy chips back into normal chips?", "stay"), ("How do I get out of the Heather league?", "league|points"), ("What do buddies bring?", "free chips"),
            ("who wants to be my buddy?", "request|add me"), ("how do I reach the next level?", "XP"), ("How do I get XP faster to join a club?", "XP"), ("Won my first sit-n-go tonight! How long does it take to level 5?", "XP"), ("how are you?", "thanks"), ("good game", "Good game|you too"),
            ("Hello! Never played poker before. Any tips?", "Candle Corner|Tip of the day"), ("hello", "Hi|Hello|Hey|Welcome"), ("Guten Abend", "Hi|Hello|Hey|Welcome"), ("thanks!", "welcome|Any time|mention"), ("Danke dir", "welcome|Any time|mention"),
        })
        {
            string[] answers = [_Ask(asked), _Ask(asked)];
            Assert.All(answers, answer => Assert.Matches(fitting, answer));
            Assert.All(answers, answer => Assert.DoesNotContain('{', answer));
            Assert.NotEqual(answers[0], answers[1]);
        }

        string _Ask(string text)
        {
            _server.Run(() => _server.Feeds.Add(Walls, Chat, player.Id, new JsonObject { ["m"] = Uri.EscapeDataString(text) }));
            _time.Advance(TimeSpan.FromSeconds(8));
            JsonObject[] said = [.. _server.Run(() => _server.Feeds.Latest(Walls, Chat, 10)).TakeWhile(entry => entry["f"]!.ToString() != player.Id)];
            return Uri.UnescapeDataString(Assert.Single(said)["m"]!.ToString());
        }
    }

    [Fact]
    public async Task Who_is_named_in_a_chat_answers_himself()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server), friend = await TestPlayer.SignInAsync(_server);
        await _ReadAsync(player, Chat);
        _server.Run(() => _server.Players.TryName(friend.Id, "The Sorrel"));
        _Say(friend, "Evening");
        Assert.Empty(_Say(player, "Thanks for the private table, Sorrel! Good night all"));
        Assert.Single(_Say(player, "Thanks for the private table!"));

        string house = _server.Run(() => _server.Catalogue.HousePlayers.First(one => _server.HousePlayers.IsAbout(one.Id)).Id);
        Assert.Equal([house], _Say(player, $"Thanks, {_server.Run(() => _server.Players.Info(house, "n"))}!"));

        string[] _Say(TestPlayer speaker, string text)
        {
            _server.Run(() => _server.Feeds.Add(Walls, Chat, speaker.Id, new JsonObject { ["m"] = Uri.EscapeDataString(text) }));
            _time.Advance(TimeSpan.FromSeconds(8));
            return [.. _server.Run(() => _server.Feeds.Latest(Walls, Chat, 10)).Select(entry => entry["f"]!.ToString()).TakeWhile(user => user != speaker.Id)];
        }
    }

    [Fact]
    public void Each_line_of_the_house_is_known_to_the_games()
    {
        string[] known = _server.Catalogue.Get("QUICK_CHAT", "HOUSE").Text("LEN", "v").Split("<br/>");
        JsonObject talk = JsonNode.Parse(File.ReadAllText(_server.TalkFile))!.AsObject();
        IEnumerable<JsonNode?> lines = [.. talk["talks"]!.AsArray().SelectMany(one => one!.AsArray()), .. talk["answers"]!.AsObject().SelectMany(one => one.Value!.AsArray()), .. talk["wins"]!.AsArray()];
        Assert.Empty(lines.Select(line => line!.ToString()).Except(known));
    }

    [Fact]
    public async Task What_the_house_says_reaches_each_game_in_its_language_also_where_it_is_quoted()
    {
        using TestPlayer player = await TestPlayer.SignInAsync(_server);
        _server.Run(() =>
        {
            var club = _server.Clans.Create("Silver Thorns", player.Id)!;
            _server.Clans.Add(club, _server.Catalogue.HousePlayers.First(one => _server.Clans.Of(one.Id) == null).Id);
            _server.Feeds.Add("clan_messages", club.Id, player.Id, new JsonObject { ["m"] = "What%20beats%20a%20flush%3F" }); // who writes English reads his own language, too
        });
        _Pass(minutes: 1);
        JsonObject notice = _server.Run(() => _server.Feeds.Latest("notifications", player.Id, 1)[0]);
        Assert.Equal("clmsg", notice["n"]!["t"]!.ToString());
        Assert.StartsWith("HOUSE:", notice["n"]!["ln"]?.ToString());
    }

    [Fact]
    public async Task Nobody_is_told_as_news_what_the_house_said_in_his_club_hours_ago()
    {
        using TestPlayer reader = await TestPlayer.SignInAsync(_server), other = await TestPlayer.SignInAsync(_server);
        string club = _server.Run(() =>
        {
            var herons = _server.Clans.All()[0];
            _server.Clans.Add(herons, reader.Id);
            _server.Clans.Add(herons, other.Id);
            return herons.Id;
        });
        _Pass(minutes: 300);
        string[] newcomers = _server.Run(() =>
        {
            string[] free = [.. _server.Catalogue.HousePlayers.Select(one => one.Id).Where(one => _server.Clans.Of(one) == null).Take(20)];
            Array.ForEach(free, one => _server.Clans.Add(_server.Clans.Find(club)!, one));
            return free;
        });
        JsonObject chat = await reader.CallAsync("feed/get_feeds", ("type", "clan_messages"), ("touid", club));
        Assert.True(chat["clan_messages"]!.AsArray().Count > 1);
        Assert.DoesNotContain(chat["clan_messages"]!.AsArray(), entry => newcomers.Contains(entry!["f"]!.ToString())); // they weren't there yet
        Assert.DoesNotContain(_server.Run(() => _server.Feeds.Latest("notifications", other.Id, 50)), notice => notice["n"]?["t"]?.ToString() == "clmsg");
    }

    static Task<JsonObject> _PostAsync(TestPlayer player, string wall, string text) =>
        player.CallAsync("feed/add_feed", ("type", Walls), ("touid", wall), ("m", text), ("custom", "1"));

    static async Task<JsonArray> _ReadAsync(TestPlayer player, string wall) =>
        (await player.CallAsync("feed/get_feeds", ("type", Walls), ("touid", wall)))[Walls]!.AsArray();
}
