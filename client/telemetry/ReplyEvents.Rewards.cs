
/*
 * Turns the server's answers about rewards, purchases and prizes into analytics events. A handler
 * gets one Answered, gathers texts and numbers in fresh dictionaries and hands them to _Track or
 * Analytics. Calls of Take come before the event because they fill the numbers it carries.
 * _TrackOffer reports an offer for two of the handlers, and _DescribeReward finds out what a feed
 * reward was for. Nothing is kept between answers, but names come from Items and the count of play
 * days from User.instance.
 */
namespace Quillmoor.Telemetry;

// What the player has got, bought and won outside the tables.
partial class ReplyEvents
{
    static readonly HashSet<long> _playDays = [20, 25, 30, 50, 75, 100, 200, 300, 400, 500];

    static void _ProcessIOResponse_DailyTaskCollect(Answered answer)
    {
        if (!answer.IsDone) return;
        var (item, numbers) = (answer.ItemOf("iid"), new Dictionary<string, double>());
        answer.Take("_dtask", "dbup", "collect_daily_task", item?.name, numbers);
        // The bonus goes into the same dictionary as the reward, with the mark _bonus to tell the
        // two apart.
        answer.Take("_dtask", "bonus", "collect_daily_task_bonus", item?.name, numbers, "_bonus");
        _Track("collect_daily_task", new() { ["daily_task_name"] = item?.name, ["daily_task_gn"] = item?.group.groupName }, numbers);
    }

    static void _ProcessIOResponse_AchievementValidate(Answered answer)
    {
        // A missing list counts as empty, and ids that match no item become null here and are
        // dropped by OfType, so three ids with one unknown give two events.
        var earned = (answer.Json["_lna"] as JsonArray ?? []).Select(id => _FindItem(id?.ToString()));
        foreach (var item in earned.OfType<Items.ItemConf>())
        {
            _Track("achievement_trigger",
                new() { ["achievement_name"] = $"{item.group.groupName}_{item.name}" }, new() { ["achievement_id"] = item.itemId });
        }
    }

    static void _ProcessIOResponse_OffersClaim(Answered answer)
    {
        if (!answer.IsDone) return;
        // These offers are reported before the test for _ofcl, so an answer that has only _lof
        // still counts. The ids are the keys; the values aren't used.
        foreach (var (id, _) in answer.Json["_lof"] as JsonObject ?? []) _TrackOffer(_FindItem(id));
        if (answer.Json["_ofcl"] is null) return;
        var (name, numbers) = (answer.ItemOf("ofid")?.name, new Dictionary<string, double>());
        answer.Take("_ofcl", "dbup", "offer_collect", name, numbers);
        answer.Take("_ofcl", "bonus", "offer_collect_bonus", name, numbers, "_bonus");
        // Only these offers send a second event with the same numbers. The two video rewards share
        // one name; any other offer gives null and sends none.
        var told = name switch
        {
            "ANYTIME_BONUS" => "instant_bonus",
            "VIDEO_REWARD" or "VIDEO_REWARD_REGAIN" => "watch_video",
            "LOSE_FIRST_HAND" => "bad_luck_bonus",
            "WELCOME_BACK_BONUS" => "welcome_back_bonus",
            _ => null,
        };
        if (told is not null) _Track(told, null, numbers);
    }

    static void _ProcessIOResponse_RefererReward(Answered answer)
    {
        if (answer.Json["_rfrr"] is not JsonObject reward) return;
        var offer = Items.instance.GetGroupItem("PROMOTIONS", "REFER_FRIEND");
        _TrackOffer(offer);
        Analytics.TrackSourceSink("offer_collect", reward["dbup"] as JsonObject, offer?.name);
    }

    /// <summary>
    /// An unknown offer is still reported, with an empty name and id 0, since the numbers can't
    /// hold null.
    /// </summary>
    static void _TrackOffer(Items.ItemConf? offer) => _Track("offer_collect",
        new() { ["offer_name"] = offer?.name ?? "" }, new() { ["offer_id"] = offer?.itemId ?? 0 });

    static void _ProcessIOResponse_FeedCollectReward(Answered answer)
    {
        if (answer.Json["_fdrw"] is not JsonObject reward) return;
        // Without this branch the kind is "unknown" and the texts stay empty, but the reward is
        // still taken, under feed_collect_unknown.
        var news = Util.GetJsonTree(answer.Json, ["_newval", "n"]) as JsonObject ?? [];
        var kind = news.Text("t", "unknown");
        var texts = new Dictionary<string, string?>();
        // Must come before the takes and the event: it returns the scope they count under and
        // fills the texts as it goes.
        var scope = _DescribeReward(kind, news, texts);

        var numbers = new Dictionary<string, double>();
        answer.Take("_fdrw", "dbup", $"feed_collect_{kind}", scope, numbers);
        answer.Take("_fdrw", "bonus", $"feed_collect_bonus_{kind}", scope, numbers, "_bonus");
        foreach (var (id, count) in reward["dbiu"] as JsonObject ?? [])
        {
            // The key item:12 is looked up as 12. Unknown items are left out, an unreadable count
            // becomes 0, and of two ids whose items share a name only the later count stays.
            if (_FindItem(id.Replace("item:", "")) is { } item) numbers[$"dbiu_{item.name}"] = JsonFields.ToLong(count) ?? 0;
        }
        var told = kind switch
        {
            "mobgft" => "mob_gift_collect",
            "ach" => $"achievemt_collect_{scope}",
            "trnmdvrw" => "trnm_div_reward_collect",
            "trnmwlrw" => "trnm_world_reward_collect",
            "lbrw" => "leaderboard_reward_collect",
            "trnmclrw" => "clan_reward_collect",
            _ => null,
        };
        if (told is not null) _Track(told, texts, numbers);
    }

    /// <summary>Writes into the texts of an event what a reward was for.</summary>
    /// <returns>What its chips are counted under, if anything.</returns>
    static string? _DescribeReward(string kind, JsonObject news, Dictionary<string, string?> texts)
    {
        string? scope = null;
        switch (kind)
        {
            case "ach":
                scope = _FindItem(Of("iid"))?.name;
                break;
            case "trnmclrw":
                scope = $"rank_{Of("clrnk")}";
                Add("clan_id", Of("clan_id"));
                break;
            case "trnmdvrw":
                if (Of("trnmlg") is { } league) scope = Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", league)?.name ?? "";
                // Keeps the last two pieces of the id: a_b_c_d becomes c_d, and an id with fewer
                // pieces stays whole.
                Add("trnm_id", Of("trnmdvid") is { } division ? string.Join('_', division.Split('_').TakeLast(2)) : null);
                break;
            case "trnmwlrw":
                scope = $"rank_{Of("rnk")}";
                Add("trnm_id", Of("trnmid"));
                break;
            case "lbrw" when Of("lbid") is { } board:
                // Cuts off the last piece: lb_xp_week_SE_12 is counted under lb_xp_week_SE. An id
                // without an underscore stays whole.
                scope = board.LastIndexOf('_') is > 0 and var end ? board[..end] : board;
                // Five pieces mean a board of one country: in lb_xp_week_SE_12 the country is SE,
                // the stats xp and the category week. With any other number of pieces the country
                // is World, and a missing second or third piece gives null.
                var parts = board.Split('_');
                (texts["country"], texts["country_name"]) = parts.Length == 5
                    ? (parts[3], Items.instance.GetCountryNameFromCode(parts[3]))
                    : ("World", "World");
                (texts["stats"], texts["category"]) = (parts.ElementAtOrDefault(1), parts.ElementAtOrDefault(2));
                break;
        }
        if (kind is "trnmclrw" or "trnmdvrw" or "trnmwlrw") Add("trnm_type", _FindItem(Of("trnm_iid"))?.name);
        return scope;

        string? Of(string key) => news[key]?.ToString();

        void Add(string name, string? value)
        {
            if (value is not null) texts[name] = value;
        }
    }

    static void _ProcessIOResponse_MonthlyStreakClaim(Answered answer)
    {
        if (answer.Json["_mscl"] is null) return;
        var (day, numbers) = (_FindItem(answer.Json["msid"]?.ToString())?.name, new Dictionary<string, double>());
        answer.Take("_mscl", "dbup", "dailystreak_claim", day, numbers);
        answer.Take("_mscl", "bonus", "dailystreak_claim_bonus", day, numbers, "_bonus");
        _Track("dailly_streak_collect", new() { ["day_count"] = day }, numbers);
        var played = User.instance.stats.playDayCount;
        _Track("play_day", new() { ["pdc"] = $"{played}" });
        // Days below 15 and those in _playDays get an event named after the day: 14 sends
        // play_day_D14, 15 sends nothing more, 20 sends play_day_D20.
        if (played < 15 || _playDays.Contains(played)) Analytics.TrackCustom($"play_day_D{played}");
    }

    static void _ProcessIOResponse_InventoryBuyDeal(Answered answer)
    {
        var (name, numbers) = (answer.ItemOf("iid")?.name, new Dictionary<string, double>());
        answer.Take("_inuse", "dbue", "buy_deal_bonus", name, numbers);
        answer.Take("_inuse", "dbup", "buy_deal", name, numbers); // of one currency both given and taken, what was given counts
        Analytics.TrackCustom("deals_buy", new() { ["deal_type"] = name }, numbers,
            includeUserdata: true, includeActiveTournamentData: true);
    }

    static void _ProcessIOResponse_InventoryBuy(Answered answer)
    {
        var (item, numbers) = (answer.ItemOf("iid"), new Dictionary<string, double>());
        var group = Items.KindOf(item);
        // dbue is taken before dbup, as for a deal, because both write into the same numbers and
        // the order settles which one counts.
        answer.Take("_inuse", "dbue", "inventory_buy_bonus", group, numbers);
        answer.Take("_inuse", "dbup", "inventory_buy", group, numbers);
        _Track("inventory_buy", new()
        {
            ["id"] = answer["iid"], ["count"] = answer["c"], ["name"] = item?.name, ["group_name"] = group,
        }, numbers);
    }

    static void _ProcessIOResponse_OfferPromoCode(Answered answer)
    {
        if (Util.GetJsonTree(answer.Json, ["_prmcd", "dbup"]) is null) return;
        var numbers = new Dictionary<string, double>();
        answer.Take("_prmcd", "dbup", "promocode_collect", answer["pcd"], numbers);
        Analytics.TrackCustom("promocode_collect", new() { ["code"] = answer["pcd"] }, numbers,
            includeMonetisation: true, includeUserdata: true);
    }

    static void _ProcessIOResponse_CasinoGameRandom(Answered answer)
    {
        if (Util.GetJsonTree(answer.Json, ["_csgrw", "dbup"]) is not JsonObject won) return;
        var (texts, numbers) = (new Dictionary<string, string?>(), new Dictionary<string, double>());
        AssignDBdeltaValues(numbers, won);
        if (answer.Json.Double("spx") is { } factor) numbers["spx"] = factor;
        string? prize = null;
        // Without a rewardId the event carries no is_jackpot at all and the chips are counted
        // without a prize. With one, any prize but the jackpot gives "no".
        if (answer.Json["rewardId"] is { } id)
        {
            prize = _FindItem(id.ToString())?.name;
            texts["is_jackpot"] = prize == "SLOT_MACHINE_1_PRIZE_1" ? "yes" : "no";
        }
        if (answer["multi"] is { } multi) texts["is_5x"] = multi == "1" ? "yes" : "no";
        var game = $"casinogames_{answer.ItemOf("mid")?.name}";
        _Track(game, texts, numbers);
        Analytics.TrackSourceSink(game, won, prize);
    }
}
