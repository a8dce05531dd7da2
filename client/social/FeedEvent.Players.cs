using Quillmoor.Competitions.Boards;

namespace Quillmoor.Social;

// What a player has done and got, at tables and with his buddies.
partial class FeedEvent
{
    static Dictionary<string, Func<FeedEvent, EventLine?>> _OfPlayers => new()
    {
        ["cmt"] = e => e._Line("profile_panel/cmt", "icon_color_comment", e.Sender, e._Message),
        ["pl"] = e => e._Line("profile_panel/pl", "icon_color_like", e.Sender),
        ["j"] = e => e._Line("profile_panel/j", "gg_icon_account", e.Sender),
        ["lu"] = e => e._Number("l") is { } level ? e._Line("profile_panel/lu", "gg_icon_star", e.Sender, $"{level}") : e._Line("profile_panel/leveled_up", "gg_icon_star", e.Sender),
        ["ach"] = e => e._BadgeEarned(),
        ["bh"] = e => new(_Say("profile_panel/bh", e.Sender) + _BestHand(e._facts["bh"]), "icon_cards", e.Code),
        ["bw"] = e => new(_Say("profile_panel/bw", e.Sender) + _BestHand(e._facts["bwi"]), "icon_pots_flat", e.Code),
        ["prrpg"] = e => e._Line("profile_panel/prrpg", "icon_casino", e.Sender, e._Text("wt") switch
        {
            "bh" => Term("profile_panel/best_hand_small"),
            "bw" => Term("profile_panel/biggest_win_small"),
            var other => RichText.Escape(other),
        }),
        ["mobgft"] = e => e._Line("profile_panel/gift_message", "icon_color_gift", e.Sender, e._Rewards),
        ["rfrr"] = e => e._Line("profile_panel/rfrr", "icon_casino", e._Rewards, e.Sender),
        ["mra"] = e => e._Line("profile_panel/mra", "icon_color_buddy", e.Sender),
        ["rminv"] = e => e._Line("profile_panel/rminv", "icon_color_buddy", e.Sender, _Item(_ToNumber(e._Text("rmid")?.Split(':').ElementAtOrDefault(1)))),
        ["pvtrminv"] = e => e._Line("tournament/pvtrminv", "icon_color_invite_private_table", e.Sender, _Item(e._Number("tbid")), _ModeOf(e._TableInfo)),
        ["rpu"] = e => e._OwnHand(),
        ["rpgl"] = e => e._GameResult(),
        ["sitngorw"] = e => e._Places(),
        ["csgrw"] = e => e._CasinoWin(),
        ["lbrw"] = e => e._BoardRank(),
    };

    /// <summary>Among his own news he is addressed.</summary>
    bool _IsOwn => feedType == FeedTypes.Notifications && entry.Author == User.instance.userId;

    EventLine _BadgeEarned()
    {
        var badge = Items.instance.GetItem((int)(_Number("iid") ?? 0));
        return _IsOwn
            ? _Line("profile_panel/ach_own", "icon_badges", $"<b>{_Item(badge?.itemId)}</b>") with { Badge = badge }
            : _Line("profile_panel/ach", "icon_badges", Sender, _Item(badge?.itemId));
    }

    static string _ModeOf(Items.PokerTableInfo? table) => Term(table?.GetGameMode() switch
    {
        PokerLobbyGameTypes.SitNGO => "common/sitngo_text",
        PokerLobbyGameTypes.Showdown => "notifications/showdown",
        _ => "lobby/texas_holdem",
    });

    /// <summary>" with Flush (…)": the hand and what it is made of.</summary>
    static string _BestHand(JsonNode? hand)
    {
        if (JsonFields.ToLong((hand as JsonObject)?["h"]) is not { } kind || _Item(kind) is not { Length: > 0 } name) return "";
        var summary = hand!["crds"] is JsonArray cards ? Util.GetPokerHandSummary((int)kind, 0, null, cards, []) : "";
        return $" {Term("common/with_text")} <b>{name}</b>{(summary.Length > 0 ? $" ({summary.Trim()})" : "")}";
    }

    IEnumerable<(string User, JsonObject Won)> _Winners =>
        (_facts["winners"] as JsonObject ?? []).Where(winner => winner.Value is JsonObject).Select(winner => (winner.Key, (JsonObject)winner.Value!));

    static string _Chips(long chips) => $"<color=yellow>{chips:N0}</color>";

    /// <summary>"Mina won 4,000 at Lantern Row".</summary>
    static string _Result(string user, long chips, string table, string what) =>
        Term($"profile_panel/{(user == User.instance.userId ? "you" : "player")}_{what}", ("name", _Name(user)), ("chips", _Chips(Math.Abs(chips))), ("table", table));

    /// <summary>"Mina won 4,000".</summary>
    static string _Won(string user, long chips) =>
        Term($"common/{(user == User.instance.userId ? "you" : "player")}_won_chips", ("name", _Name(user)), ("chips", _Chips(chips)));

    /// <summary>What a hand has brought or cost him, and who won it. A club reads it of its members.</summary>
    EventLine _OwnHand()
    {
        var (isOfClub, viewer) = (feedType == FeedTypes.ClanGameEvents, User.instance.userId);
        var player = isOfClub ? entry.Author : viewer;
        var winners = _Winners.ToArray();
        var others = winners.Where(winner => winner.User != player).Select(winner => $". {_Won(winner.User, winner.Won.Long("c", 0))}");
        var gain = _Number("cg") ?? 0;
        return new(_Result(player, gain, _Table + _Round, gain > 0 ? "gained" : "lost") + string.Concat(others),
            !isOfClub && winners.Any(winner => winner.User == viewer) ? "icon_trophy" : null, isOfClub ? "replay_or_visit" : _Text("rpid") is null ? null : "replay")
        {
            About = feedType == FeedTypes.GameReplays && winners.Length > 0 ? viewer : null,
        };
    }

    /// <summary>Who won what at a table.</summary>
    EventLine _GameResult()
    {
        var winners = _Winners.ToArray();
        if (winners.Length == 0) return new(Term("common/nobody_won") + Term("common/from_with_space") + _Table + _Round, null, "replay_or_visit");
        return new(string.Join(". ", winners.Select((winner, index) =>
            (index == 0 ? _Result(winner.User, winner.Won.Long("c", 0), _Table + _Round, "won_at") : _Won(winner.User, winner.Won.Long("c", 0))) + _Hand(winner.Won))), "icon_trophy", "replay_or_visit")
        {
            About = winners[0].User,
        };
    }

    static bool _IsKnown(string? user) => user == User.instance.userId || UserStore.instance.GetUser(user) is not null;

    /// <summary>The prizes of a sit-n-go.</summary>
    EventLine? _Places()
    {
        if (_facts["sitngo_rewards"] is not JsonObject rewards) return null;
        JsonObject[] places = [.. rewards.Select(place => place.Value).OfType<JsonObject>().Where(place => _IsKnown(JsonFields.ToText(place["uid"])))];
        return new(string.Join(" ", places.Select(place =>
            _Say(JsonFields.ToText(place["uid"]) == User.instance.userId ? "tournament/sitngorw_own" : "tournament/sitngorw", _Name(JsonFields.ToText(place["uid"])), $"{place.Long("c", 0):N0}", _Item(_Number("tbid")), $"{place.Long("r", 0):N0}"))),
            "icon_trophy", feedType == FeedTypes.GameReplays || _Text("rpid") is null ? null : Code)
        {
            About = JsonFields.ToText(places.LastOrDefault()?["uid"]),
        };
    }

    /// <summary>A win at the slot machine or the wheel.</summary>
    EventLine _CasinoWin()
    {
        var (winner, game) = (_Text("ou") is { Length: > 0 } other ? other : entry.Author, _Item(_Number("csgid")));
        var chips = JsonFields.ToLong((_facts["dbup"] as JsonObject)?["c"]) ?? 0;
        var text = game.Length > 0 ? $"{game}{Colon}{_Won(winner, chips)}" : _Won(winner, chips);
        return new(_Number("spx") is { } times and > 1 ? $"{text} {_Say("tournament/spx", $"{times:N0}")}" : text) { About = winner };
    }

    /// <summary>A place on a board: on his profile for all to read, elsewhere with what it has brought him.</summary>
    EventLine? _BoardRank()
    {
        if (_Text("lbid") is not { } id) return null;
        var board = BoardName.Read(id);
        var gift = _Gift("inventory/lb_inv_reward_msg");
        if (feedType == FeedTypes.ProfileEvents) return new(_Say("profile_panel/leaderboard_reward", Sender, _Count("rnk"), board.Region, board.Stat, board.Period) + gift, board.Icon);
        var text = _Say("profile_panel/rank_reward", _Rewards, _Count("rnk"), $"{board.Category} {Term("leaderboard/leaderboard_reward_text")}. {board.Region}, {board.Stat}, {board.Period}");
        return new(text + gift, board.Icon, Code);
    }

    string _Gift(string term) => _Extra is { } item ? _Say(term, item) : "";
}
