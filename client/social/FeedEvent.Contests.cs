/*
 * Turns tournament and showdown events into the lines that a feed shows. A table maps each event
 * code to a function that builds the EventLine from the event's facts, and is merged with the
 * tables for players and clans into _lines, where Line looks up the code. Longer lines are joined
 * from sentences, and a helper returns an empty string to leave its sentence out. A null result
 * means that the event has no line.
 */
namespace Quillmoor.Social;

// Tournaments and showdowns.
partial class FeedEvent
{
    /// <summary>
    /// Being a property, it is built when the initialiser of _lines reads it, so the order in which
    /// static fields of a partial class are set up doesn't matter. A code that another table has
    /// too makes ToDictionary throw. Values fill a term by position, so keep their order.
    /// </summary>
    static Dictionary<string, Func<FeedEvent, EventLine?>> _OfContests => new()
    {
        ["trnmdvc"] = e => e._NewDivision(),
        ["trnme"] = e => e._Text("trnm_iid") is null
            ? _Notice("tournament/tournament_finished_processing_winners")
            : _Notice("tournament/trnme", e._Contest),
        ["trnmc"] = e => _Notice("tournament/trnmc", e._Tournament),
        ["trnms"] = e => _Notice("tournament/trnms", e._Tournament),
        ["trnmedv"] = e => _Notice("tournament/trnmedv", e._Contest),
        ["trnmedvw"] = e => _Notice("tournament/trnmedvw",
            e._Other, $"{e._facts["w"].Long("c", 0):N0}",
            TournamentBonus.TextOf(e._ItemIn("trnm_iid")).TrimStart(), e._Prize().Rank, e._Contest),
        ["trnmew"] = e => _Notice("tournament/trnmew", e._Other, e._Prize().Chips, e._Prize().Rank, e._Contest),
        ["trnmdvj"] = e => _Notice("tournament/trnmdvj", e._Other, e._Contest),
        ["trnmdv_mlst"] = e => new(_Say("tournament/milestone_reward_collected", e._Other, e._Rewards), "icon_badges"),
        ["trnmend_dv"] = e => new(_Say("tournament/trnmend_dv", e.Sender, e._Plain("rnk"), e._Contest, e._Plain("trnmp"))
            + e._Also(("isbr", "tournament/best_rank_in_div"), ("isbp", "tournament/best_points_in_div"))
            + e._LeagueChange()),
        ["trnmend_wl"] = e => new(_Say("tournament/trnmend_wl", e.Sender, e._Plain("rnk"), e._Contest, e._Plain("trnmp"))
            + e._Also(("isbr", "tournament/best_rank_in_tourn"), ("isbp", "tournament/best_points_in_tourn"))
            + e._Gift("inventory/trnm_inv_reward_msg")),
        ["trnmwlrw"] = e => new(
            _Say("tournament/trnmwlrw", e._Rewards, e._Count("rnk")) + e._Gift("inventory/trnm_inv_reward_msg"),
            "icon_color_reward_tournament_world", e.Code),
        ["trnmdvrw"] = e => new(
            _Say("tournament/trnmdvrw", e._Rewards, e._Count("rnk")) + e._LeagueChange(),
            "icon_color_reward_tournament_division", e.Code),
        ["trnmeohdv"] = e => _Points(e, $" {_Say("tournament/rank_in_division", e._Plain("r"))}"),
        ["shdw_trnmp"] = e => _Points(e, ""),
        ["shdw_j"] = e => _Notice("show_down/events_shdw_j", _Name(e._Text("u"))),
        ["shdw_u"] = e => _Notice("show_down/events_shdw_m", _Name(e._Text("u"))),
        ["shdw_ko"] = e => _Notice(e._Text("s") switch
        {
            "ulv" => "show_down/events_shdw_ulv",
            null or "ko_zc" => "show_down/events_shdw_kozc",
            _ => "show_down/events_shdw_ko",
        }, _Name(e._Text("u"))),
        ["shdw_c"] = _ => _Notice("show_down/events_shdw_c"),
        ["shdw_a"] = _ => _Notice("show_down/events_shdw_a"),
        ["shdw_r"] = _ => _Notice("show_down/events_shdw_r"),
        ["shdw_e"] = _ => _Notice("show_down/events_shdw_e"),
        ["shdw_cncl"] = _ => _Notice("show_down/events_shdw_cl"),
        ["shdwend_wl"] = e => new(_Say("show_down/showdown_wl", e.Sender, e._Plain("rnk"), e._Contest)
            + e._Also(("isbr", "show_down/best_rank_in_showdown"))),
        ["shdw_rw"] = e => e._ShowdownPrize(),
    };

    static EventLine _Points(FeedEvent e, string more)
    {
        // _Contest falls back to a default name, so it is asked only when trnm_iid is there.
        var contest = e._Text("trnm_iid") is null ? "" : _Say("tournament/of_tournament", e._Contest);
        return new(_Say("tournament/trnmeohdv", e._Other, e._Plain("p")) + e._Earned() + contest + more, Notes);
    }

    /// <summary>Its id tells the league and which division of it that is.</summary>
    EventLine _NewDivision()
    {
        // The id counts divisions from 0: "x_3_1" gives league "3" and division 2. A missing or
        // unreadable third piece gives division 1.
        var id = (_Text("trnmdvid") ?? "").Split('_');
        var division = (_ToNumber(id.ElementAtOrDefault(2)) ?? 0) + 1;
        return _Notice("tournament/trnmdvc", $"{division:N0}", _Contest, _League(id.ElementAtOrDefault(1)));
    }

    string _LeagueChange()
    {
        // Callers append the result straight to their text, so without both numbers an empty
        // string leaves that as it is.
        if ((_Number("trnmlg"), _Number("trnmlgn")) is not ({ } before, { } after)) return "";
        // A higher number is a higher league: 2 to 3 is a promotion, 3 to 2 a demotion. The
        // sentence names the new league.
        var term = after > before ? "tournament/you_got_promoted"
            : after < before ? "tournament/you_demoted"
            : "tournament/you_retained";
        return _Say(term, _League($"{after}"));
    }

    /// <summary>
    /// Notifications speak of the player's own prize and carry the code as action; the showdown's
    /// feed names the winner from u and has no button. In other feeds the event gets no line.
    /// </summary>
    EventLine? _ShowdownPrize() => feedType switch
    {
        FeedTypes.Notifications => new(_Say("show_down/shdwrw_n", _Rewards, _Count("rnk")), "icon_color_reward_showdown", Code),
        FeedTypes.ShowdownEvents => _Notice("show_down/shdwrw_e", _Winner(_Text("u")), _Rewards, _Count("rnk")),
        _ => null,
    };
}
