/*
 * Builds the feed lines about what players do and win, from comments and levels to hands, casino
 * wins and places on boards. Line finds the function for an event's code in the table; simple
 * codes are answered there, the others by a method that pieces the text together. The feedType can
 * change who is named, whether there is a button and whose face is shown. Optional pieces are
 * empty strings when their fact is missing.
 */
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Social;

// What a player has done and got, at tables and with his buddies.
partial class FeedEvent
{
    const int MostLettersOfWinner = 12;

    /// <summary>
    /// The text goes out as markup, so an unknown wt is escaped. A room id is read behind its first
    /// colon: "7:215" names item 215, and without a colon the name is empty.
    /// </summary>
    static Dictionary<string, Func<FeedEvent, EventLine?>> _OfPlayers => new()
    {
        ["cmt"] = e => e._Line("profile_panel/cmt", "icon_color_comment", e.Sender, e._Message),
        ["pl"] = e => e._Line("profile_panel/pl", "icon_color_like", e.Sender),
        ["j"] = e => e._Line("profile_panel/j", "gg_icon_account", e.Sender),
        ["lu"] = e => e._Number("l") is { } level
            ? e._Line("profile_panel/lu", "gg_icon_star", e.Sender, $"{level}")
            : e._Line("profile_panel/leveled_up", "gg_icon_star", e.Sender),
        ["ach"] = e => e._Line("profile_panel/ach", "icon_badges", e.Sender, _Item(e._Number("iid"))) with { Badge = e._OwnBadge },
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
        ["rminv"] = e => e._Line("profile_panel/rminv", "icon_color_buddy",
            e.Sender, _Item(_ToNumber(e._Text("rmid")?.Split(':').ElementAtOrDefault(1)))),
        ["pvtrminv"] = e => e._Line("tournament/pvtrminv", "icon_color_invite_private_table",
            e.Sender, _Item(e._Number("tbid")).ToUpperInvariant(), _ModeOf(e._TableInfo)),
        ["rpu"] = e => e._OwnHand(),
        ["rpgl"] = e => e._GameResult(),
        ["sitngorw"] = e => e._Places(),
        ["csgrw"] = e => e._CasinoWin(),
        ["lbrw"] = e => e._BoardRank(),
    };

    /// <summary>Among his own news he sees the badge that he has earned.</summary>
    Items.ItemConf? _OwnBadge =>
        feedType == FeedTypes.Notifications && entry.Author == User.instance.userId ? _ItemIn("iid") : null;

    static string _ModeOf(Items.PokerTableInfo? table) => Term(table?.GetGameMode() switch
    {
        PokerLobbyGameTypes.SitNGO => "common/sitngo_text",
        PokerLobbyGameTypes.Showdown => "notifications/showdown",
        _ => "lobby/texas_holdem",
    });

    /// <summary>" with Flush (…)": the hand and what it is made of.</summary>
    static string _BestHand(JsonNode? hand)
    {
        // The kind of hand is a catalogue id. Without it or its name nothing is appended to the
        // caller's sentence. Once it has been read, hand can't be null, which the next line relies
        // on.
        if (hand.Long("h") is not { } kind || _Item(kind) is not { Length: > 0 } name) return "";
        var summary = hand!["crds"] is JsonArray cards ? Util.GetPokerHandSummary((int)kind, 0, null, cards, []) : "";
        return $" {Term("common/with_text")} <b>{name}</b>{(summary.Length > 0 ? $" ({summary.Trim()})" : "")}";
    }

    /// <summary>
    /// Keys are user ids. Values that aren't objects are skipped, and missing winners give an empty
    /// sequence. It is evaluated anew on each pass, so callers take an array first.
    /// </summary>
    IEnumerable<(string User, JsonObject Won)> _Winners => (_facts["winners"] as JsonObject ?? [])
        .Where(winner => winner.Value is JsonObject)
        .Select(winner => (winner.Key, (JsonObject)winner.Value!));

    /// <summary>"You" for the player himself.</summary>
    static string _Winner(string? user) => $"<b>{RichText.Escape(Util.GetPlayerName(user))}</b>";

    /// <summary>"You won 4,000".</summary>
    static string _Won((string User, JsonObject Won) winner) =>
        $"{_Winner(winner.User)}{Term("common/won_small")}<b>{winner.Won.Long("c", 0):N0}</b>";

    /// <summary>What a hand has brought or cost him, and who won it. A club reads it of its members.</summary>
    EventLine _OwnHand()
    {
        var isOfClub = feedType == FeedTypes.ClanGameEvents;
        // Club members read about one another, so the author is named; elsewhere the line speaks
        // to the player himself.
        var who = isOfClub ? Sender : _Winner(User.instance.userId);
        var gain = _Number("cg") ?? 0;
        // The word carries the sign of cg: -250 becomes the lost text with 250.
        var hasGained = Term(gain > 0 ? "common/gained_text" : "common/lost_text");
        // A private table shows its mode in any case, while _Table names only sit-n-go and
        // showdown. Missing table info takes the second way.
        var source = _TableInfo?.isPrivateTable == true
            ? $"{Term("profile_panel/buddychips_from")}{_Item(_Number("tbid"))} [{Term("common/private_text")}] [{_ModeOf(_TableInfo)}]"
            : Term("profile_panel/chips_from") + _Table;
        var text = $"{who}{hasGained}<b>{Math.Abs(gain):N0}</b>{source}{_Round}.";

        var winners = _Winners.ToArray();
        if (winners.Length > 0) text += $" {string.Join(", ", winners.Select(_Won))}.";
        var hasWon = winners.Any(winner => winner.User == User.instance.userId);
        // A club row has its button even without rpid, the player's own row only with it. The
        // trophy is for his own win and is left out in a club.
        return new(text)
        {
            Icon = hasWon && !isOfClub ? "icon_trophy" : null,
            Action = isOfClub ? "replay_or_visit" : _Text("rpid") is null ? null : "replay",
            About = feedType == FeedTypes.GameReplays && winners.Length > 0 ? User.instance.userId : null,
        };
    }

    /// <summary>Who won what at a table.</summary>
    EventLine _GameResult()
    {
        var winners = _Winners.ToArray();
        var hasWinner = winners.Length > 0;
        // The hand is read from each winner's own facts, so it stands behind his chips: "4,000
        // (Flush)".
        var result = hasWinner
            ? string.Join(", ", winners.Select(winner => _Won(winner) + _Hand(winner.Won)))
            : Term("common/nobody_won");
        // Without winners FirstOrDefault gives a default tuple whose User is null, so About stays
        // unset.
        return new($"{result}{Term("common/from_with_space")}{_Table}{_Round}.", hasWinner ? "icon_trophy" : null, "replay_or_visit")
        {
            About = winners.FirstOrDefault().User,
        };
    }

    /// <summary>The prizes of a sit-n-go.</summary>
    EventLine? _Places()
    {
        if (_facts["sitngo_rewards"] is not JsonObject rewards) return null;
        // Places whose player has no name are dropped before the text is built, so they can't
        // supply the face in About either.
        var places = rewards
            .Select(place => place.Value)
            .OfType<JsonObject>()
            .Select(place => (User: place.Text("uid"), Won: place))
            .Where(place => Util.GetPlayerName(place.User) != "")
            .ToArray();
        var lines = places.Select(place => _Say("tournament/sitngorw",
            _Winner(place.User), $"{place.Won.Long("c", 0):N0}", _TableWithMode, $"{place.Won.Long("r", 0):N0}"));
        // In the replay feed the button is left out even when there is a replay id.
        var hasReplay = feedType != FeedTypes.GameReplays && _Text("rpid") is not null;
        return new(string.Concat(lines), "icon_trophy", hasReplay ? Code : null)
        {
            About = places.LastOrDefault().User,
        };
    }

    /// <summary>A win at the slot machine or the wheel.</summary>
    EventLine _CasinoWin()
    {
        // An empty ou counts as none: the sender is then the winner, and About stays null.
        var other = _Text("ou") is { Length: > 0 } user ? user : null;
        var winner = other is null ? Sender : _Name(other, MostLettersOfWinner);
        var chips = _facts["dbup"].Long("c", 0);
        var text = $"{winner}{Term("common/won_small")}<b>{Util.FormatChips(chips)}</b>";
        if (_Item(_Number("csgid")) is { Length: > 0 } game) text += $"{Term("common/in_with_space")}{game}";
        // The extra sentence comes only above 1: an spx of 3 adds it with "3", while 1, 0 or no
        // value leave the text as it is.
        return new(_Number("spx") is { } times and > 1 ? $"{text} {_Say("tournament/spx", $"{times:N0}")}" : text) { About = other };
    }

    /// <summary>A place on a board: on his profile for all to read, elsewhere with what it has brought him.</summary>
    EventLine? _BoardRank()
    {
        if (_Text("lbid") is not { } id) return null;
        var board = BoardName.Read(id);
        // Both forms of the line end with it; it is empty when the prize has no extra item.
        var gift = _Gift("inventory/lb_inv_reward_msg");
        if (feedType == FeedTypes.ProfileEvents)
        {
            var line = _Say("profile_panel/leaderboard_reward", Sender, _Count("rnk"), board.Region, board.Stat, board.Period);
            return new(line + gift, board.Icon);
        }
        var name = $"{board.Category} {Term("leaderboard/leaderboard_reward_text")}. {board.Region} [<b>{board.Stat} {board.Period}</b>].";
        // Only this form passes the code as action; the line on a profile has no button.
        return new(_Say("profile_panel/rank_reward", _Rewards, _Count("rnk"), name) + gift, board.Icon, Code);
    }

    /// <summary>The ring or trophy that comes with a prize.</summary>
    string _Gift(string term) => _NameOf(FeedReward.ExtraOf(_facts)) is { Length: > 0 } name ? _Say(term, name) : "";
}
