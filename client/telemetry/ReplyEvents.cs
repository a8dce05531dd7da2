
/*
 * Turns the server's replies into analytics events. Init subscribes to the replies, and each one
 * is packed with its question into an Answered before a short wait, so that later steps no longer
 * depend on the response object. After the wait the reply passes three stages in order: level-ups,
 * the handler registered for its path, and the check for slowness. Handlers take the request's
 * parameters and the reply's JSON from Answered and send events through _Track or Analytics, while
 * amounts of money also go to TrackSourceSink.
 */
namespace Quillmoor.Telemetry;

/// <summary>
/// Much of what happens in the game shows in the server's replies: they are read here for analysis, so that no window has to
/// report what it has asked for.
/// </summary>
public static partial class ReplyEvents
{
    /// <summary>Seconds in which the reply reaches the player's records.</summary>
    const double DeferWait = 0.5;

    /// <summary>
    /// In seconds, and exclusive: a reply that took exactly 1 is not reported.
    /// </summary>
    const double SlowReply = 1;

    /// <summary>
    /// Key is the server's short form, Name the parameter in the event. An amount under a key that
    /// is not listed here does not reach the event's numbers.
    /// </summary>
    static readonly (string Key, string Name)[] _currencies =
        [("c", "chips"), ("sc", "vip_tokens"), ("ptc", "buddy_chips"), ("slc", "slot_chips"), ("spc", "spin_chips")];

    /// <summary>
    /// Looked up by the exact path, case included; a path without an entry has no event of its own
    /// but still passes the level-up and slowness stages. An entry written twice would not fail:
    /// the later one silently wins.
    /// </summary>
    static readonly Dictionary<string, Action<Answered>> _handlers = new()
    {
        ["dailytasks/collect"] = _ProcessIOResponse_DailyTaskCollect,
        ["achievements/validate"] = _ProcessIOResponse_AchievementValidate,
        ["feed/add_feed"] = _ProcessIOResponse_FeedAddFeed,
        ["tablepurchases/buy_item"] = _ProcessIOResponse_TablePurchaseBuyItem,
        ["tablepurchases/buy_gift"] = _ProcessIOResponse_TablePurchaseBuyGift,
        ["rooms/join"] = _ProcessIOResponse_RoomsJoin,
        ["offers/claim"] = _ProcessIOResponse_OffersClaim,
        ["offers/trigger_referer_reward"] = _ProcessIOResponse_RefererReward,
        ["feed/collect_reward"] = _ProcessIOResponse_FeedCollectReward,
        ["monthlystreak/claim"] = _ProcessIOResponse_MonthlyStreakClaim,
        ["inventory/buy_deal"] = _ProcessIOResponse_InventoryBuyDeal,
        ["offers/trigger_promo_code"] = _ProcessIOResponse_OfferPromoCode,
        ["private_room/invite_user"] = _ProcessIOResponse_PrivateRoomInviteUser,
        ["private_room/update_settings"] = _ProcessIOResponse_PrivateRoomUpdateSettings,
        ["settings/set"] = _ProcessIOResponse_SetSetting,
        ["casinogames/get_random"] = _ProcessIOResponse_CasinoGameRandom,
        ["edit_profile/edit_profile"] = _ProcessIOResponse_EditProfile,
        ["socket_server/get_host"] = _ProcessIOResponse_SocketServerGetHost,
        ["clans/create"] = _ProcessIOResponse_ClansCreate,
        ["claninvite/request_join"] = _ProcessIOResponse_ClanInviteRequestJoin,
        ["clanaction/leave_clan"] = answer => _TrackClans(answer, "clan_leave"),
        ["claninvite/accept_invite"] = _ProcessIOResponse_ClanInviteAccept,
        ["claninvite/reject_invite"] = _ProcessIOResponse_ClanInviteReject,
        ["feed/report"] = _ProcessIOResponse_FeedReport,
        ["inventory/buy"] = _ProcessIOResponse_InventoryBuy,
        ["inventory/showcase"] = _ProcessIOResponse_InventoryShowcase,
        ["rooms/tip_dealer"] = _ProcessIOResponse_TipDealer,
        ["rooms/sit_out"] = _ProcessIOResponse_SitInSitOut,
        ["rooms/sit_in"] = _ProcessIOResponse_SitInSitOut,
        ["showdown/signup"] = _ProcessIOResponse_ShowdownSignUp,
    };

    /// <summary>Listens to the server's replies until the game is reloaded.</summary>
    public static void Init() => IO.OnIOResponse.Listen(response => MainSteps.Run(life => _ProcessIOResponse(response, life)));

    /// <summary>Writes amounts of the game's currencies into the numbers of an event, under names that can be read.</summary>
    public static void AssignDBdeltaValues(Dictionary<string, double> eventParms, JsonObject? dbDelta, string postfix = "")
    {
        foreach (var (key, name) in _currencies)
        {
            // A currency that is absent adds no parameter, while a 0 is written. With the postfix
            // "_won", amounts of c = 500 and sc = 0 become chips_won = 500 and vip_tokens_won = 0.
            if (dbDelta.Long(key) is { } amount) eventParms[name + postfix] = amount;
        }
    }

    static async Task _ProcessIOResponse(IOResponse response, CancellationToken life)
    {
        // Nothing is tracked without an analytics instance, for a developer's account or for a
        // reply without JSON. The level-up stage relies on this check when it uses
        // Analytics.instance without asking again.
        if (Analytics.instance is not { _isDevUser: false } || response.json is not { } json) return;

        // the response may be emptied meanwhile
        var question = response.orgOptions;
        // A missing path becomes empty text and missing parameters an empty dictionary, so
        // handlers can look up keys without null checks.
        var answer = new Answered(question.ApiPath ?? "", question.originalRequestParams ?? [], json, response.timeLapsed);
        await GameClock.Main.Game.Wait(DeferWait, life);
        if (answer.Path == "user/get")
        {
            // A user/get reply may come without a status and then counts as good. Only a status
            // other than success ends the work here, and then the level-up and slowness stages are
            // skipped too.
            if (answer.Json.ContainsKey("status") && !answer.IsDone) return;
            // Only the presence of new_install counts; its value is not read.
            PlaySessions.Begin(answer.Json.ContainsKey("new_install"));
        }
        // Runs for every path, because the level-ups are looked for in the reply itself and not
        // tied to one question.
        _ProcessIOResponse_LevelUp(answer);
        _handlers.GetValueOrDefault(answer.Path)?.Invoke(answer);
        _ProcessIOResponse_APIResponseSlow(answer);
    }

    static void _ProcessIOResponse_LevelUp(Answered answer)
    {
        // A missing or malformed list counts as empty, and entries that are not numbers are
        // dropped. One reply may bring several levels, each with its own event.
        foreach (var level in (answer.Json["_lvu"] as JsonArray ?? []).Select(JsonFields.ToLong).OfType<long>())
        {
            // The duration is play time since the previous level-up, and the mark is moved on at
            // once. With a mark of 1000 and a play time of 1600 the first level gets 600, and a
            // second one in the same reply about 0. Without a mark the whole play time counts.
            var (last, now) = (LocalStore.instance.GetUserData("_last_level_up", 0), Analytics.instance!._gamePlayTime);
            LocalStore.instance.SetUserData("_last_level_up", now, true);
            Analytics.TrackCustom("user_level_up", null, new()
            {
                ["level"] = level,
                ["level_up_duration"] = now - last,
                ["user_stat_c"] = User.instance.stats.cash,
                ["user_stat_sc"] = User.instance.stats.specialCash,
            }, includeMonetisation: true, includeUserdata: true, includeGamePlayTime: true);
            var isMilestone = level is 1 or 5 or 8 or 10 or 25 or 50 or 75 or 100 or 200 or 300 or 400 or 500;
            // Milestones get a second event with the level in its name: 25 sends user_level_up and
            // user_level_up_L25, 26 only the first.
            if (isMilestone) Analytics.TrackCustom($"user_level_up_L{level}");
        }
    }

    static void _ProcessIOResponse_APIResponseSlow(Answered answer)
    {
        if (answer.Seconds <= SlowReply) return;
        _Track("api_response_slow", new() { ["api_path"] = answer.Path, ["connection_type"] = Reachability.Current },
            new() { ["time_lapsed"] = answer.Seconds, ["request_params_length"] = IO.GetRequestParamsLength(answer.Request) });
    }

    /// <summary>
    /// Sent whatever the status of the reply. The screen is "room" while a table is open, and the
    /// time since focus falls back to 0 when there is no Main instance.
    /// </summary>
    static void _ProcessIOResponse_SocketServerGetHost(Answered answer) => Analytics.TrackCustom("get_host",
        new() { ["src"] = answer["src"], ["screen"] = OpenTable.instance is null ? "lobby" : "room" },
        new()
        {
            ["time_since_app_focus"] = Main.instance?.GetTimeSinceLastApplicatinFocus() ?? 0,
            ["time_since_app_start"] = GameClock.Main.Real.Now.TotalSeconds,
        },
        includePlatform: true, includeLocalisaion: true, includeUserdata: true, includeGamePlayTime: true);

    static void _ProcessIOResponse_SetSetting(Answered answer)
    {
        // The new values are read from the question's data parameter, since the reply only
        // confirms them with "ok".
        if (answer.Json.Text("msg", "") != "ok" || Util.ParseJson(answer["data"]) is not { } data) return;
        (string Key, string Action)[] settings = [("stetrnmp", "trnmp_set"), ("starbc", "auto_re_buy"), ("statoc", "auto_top_off")];
        foreach (var (key, action) in settings)
        {
            // One event for each known setting that the question held. Data with stetrnmp = 1 and
            // starbc = 0 sends trnmp_set with "1" and auto_re_buy with "0".
            if (data[key] is { } value) Analytics.TrackCustom("settings", new() { ["action"] = action, ["value"] = $"{value}" });
        }
    }

    static void _ProcessIOResponse_EditProfile(Answered answer)
    {
        if (!answer.IsDone || answer.ItemOf("iid") is not { } item) return;
        Analytics.TrackSourceSink("edit_profile", Util.GetJsonTree(answer.Json, ["_usract", "dbue"]) as JsonObject, item.name);
        // The frame comes as "item:" and a number. The prefix must go before the lookup, which
        // takes digits only; an unknown number still sends the event, without a name.
        if (answer.Json["_lui"].Text("avf") is { Length: > 0 } frame)
            _Track("selected_avatar_frame", new() { ["frame"] = _FindItem(frame.Replace("item:", ""))?.name });
        // The reply's own text comes first, then the one that was asked for, then an empty one.
        var text = answer.Json["_lui"].Text("avh")?.Replace("item:", "") ?? answer["t"] ?? "";
        // Cut to 20 characters. The Math.Min is needed because a range beyond the end of a shorter
        // text would throw.
        var texts = new Dictionary<string, string?> { ["action"] = item.name, ["text_value"] = text[..Math.Min(20, text.Length)] };
        if (answer["o"] is { } option) texts["option_value"] = option;
        _Track("edit_profile", texts);
        // Disbanding a clan arrives as an item of this call, so its clan event is sent from here,
        // after the edit_profile event.
        if (item.name == "DISBAND_CLAN") _TrackClans(answer, "clan_disband");
    }

    static void _ProcessIOResponse_FeedAddFeed(Answered answer)
    {
        if (answer.IsDone) _Track("feed_post", new() { ["feed_type"] = answer["type"] });
    }

    /// <summary>
    /// Reports are counted without a look at the status, unlike posts, which need a success.
    /// </summary>
    static void _ProcessIOResponse_FeedReport(Answered answer) => _Track("feed_report", new()
    {
        ["type"] = answer["type"], ["touid"] = answer["touid"], ["id"] = answer["k"], ["sid"] = answer["f"],
    });

    static void _ProcessIOResponse_InventoryShowcase(Answered answer)
    {
        if (!answer.IsDone) return;
        var item = answer.ItemOf("iid");
        var group = Items.KindOf(item);
        // Compared as text, because the parameter is text. If the player's records now show the
        // requested item for its group, showcase is 1, else 0; this is only right once the reply
        // has reached the records, hence after the wait.
        var isShown = $"{User.instance.info.GetInventoryShowcasedItem(group)}" == answer["iid"];
        _Track("inventory_showcase",
            new() { ["id"] = answer["iid"], ["name"] = item?.name, ["group_name"] = group },
            new() { ["showcase"] = isShown ? 1 : 0 });
    }

    /// <summary>
    /// Adds the user data to each event sent this way; table optionally names the item of the table
    /// it belongs to.
    /// </summary>
    static void _Track(
        string name, Dictionary<string, string?>? texts = null, Dictionary<string, double>? numbers = null, Items.ItemConf? table = null) =>
        Analytics.TrackCustom(name, texts, numbers, includeUserdata: true, tableItemConf: table);

    /// <summary>
    /// A null, empty or non-numeric id gives null instead of an exception.
    /// </summary>
    static Items.ItemConf? _FindItem(string? id) => int.TryParse(id, out var number) ? Items.instance.GetItem(number) : null;

    /// <summary>A question to the server with its answer.</summary>
    sealed record Answered(string Path, Dictionary<string, string?> Request, JsonObject Json, double Seconds)
    {
        public bool IsDone => Json.Text("status", "") == IOResponse.ApiStatus.Success;

        /// <summary>What was asked.</summary>
        public string? this[string key] => Request.GetValueOrDefault(key);

        /// <summary>The item of the catalogue that the question named.</summary>
        public Items.ItemConf? ItemOf(string key) => _FindItem(this[key]);

        /// <summary>Puts what was given or taken into the numbers of an event, and reports where it came from.</summary>
        public void Take(string reward, string part, string action, string? scope, Dictionary<string, double> numbers, string postfix = "")
        {
            // If the reply has no object at reward and part, the numbers stay untouched and
            // nothing is reported. The dictionary is filled in place, so call this before sending
            // the event that carries it.
            if (Util.GetJsonTree(Json, [reward, part]) is not JsonObject amounts) return;
            AssignDBdeltaValues(numbers, amounts, postfix);
            Analytics.TrackSourceSink(action, amounts, scope);
        }
    }
}
