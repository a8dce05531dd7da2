/*
 * Turns the events of clubs into the lines that a feed shows. _OfClans maps the code of an event
 * to a function that builds its EventLine from the facts, partly through _Setting, _ClubPoints and
 * _Said below. EventItemCtrl then shows the text and icon, and takes the two hashes of Avatars for
 * the pictures under a "clavh" line. A new code needs an entry here and, if its button is to lead
 * somewhere, a case in OnClickActionButton.
 */
namespace Quillmoor.Social;

// Clubs.
partial class FeedEvent
{
    /// <summary>
    /// Names of sprites. EventItemCtrl looks them up among the icons and hides the place when none
    /// is found, so a misspelt name shows up only as a missing picture.
    /// </summary>
    const string Members = "icon_color_clan_member", Requests = "icon_color_clan_request";
    const string Prizes = "icon_color_reward_clan", Words = "icon_color_comment";

    /// <summary>
    /// The dictionary is built anew at each read, while a function in it runs only when called with
    /// an event. Values without a name fill their term by position, so their order must fit the
    /// translations: "clrc" gives the sender, the old rank, then the new one. Names from the facts,
    /// as in "clrn" and "clc", are escaped because the line is shown as rich text.
    /// </summary>
    static Dictionary<string, Func<FeedEvent, EventLine?>> _OfClans => new()
    {
        ["clr"] = e => e._Line("tournament/clr", Requests, e.Sender, e._Clan),
        ["clra"] = e => e._Line("tournament/clra", Requests, e.Sender, e._Clan),
        ["clmj"] = e => e._Line("tournament/clmj", Members, e.Sender, e._Clan),
        ["clkon"] = e => e._Line("tournament/clkon", Notes, e.Sender, e._Clan),
        ["clrc"] = e => e._Line("tournament/clrc", Notes, e.Sender, _Rank(e._Text("r_o")), _Rank(e._Text("r"))),
        ["clcgl"] = e => e._Line("tournament/clcgl", Notes, e.Sender, e._Clan),
        ["clmsg"] = e => e._Said("tournament/clmsg", "clubs/voice_in_chat"),
        ["clcmt"] = e => e._Said("tournament/clcmt", "clubs/voice_on_wall"),
        ["cllvr"] = e => e._Line("tournament/cllvr", Prizes, e._Rewards, e._Count("cllv"), e._Clan),
        ["trnmclrw"] = e => e._Line("tournament/trnmclrw", Prizes, e._Rewards, e._Count("clrnk")),
        ["clko"] = e => _Notice("tournament/clko", e.Sender, e._Other, e._Clan),
        ["cljn"] = e => new(_Say("tournament/cljn", e.Sender, e._Other), Requests),
        ["cljn_auto"] = e => new(_Say("tournament/cljn_auto", e._Other), Members),
        ["cllv"] = e => _Notice("tournament/cllv", e.Sender, e._Clan),
        ["clrn"] = e => _Notice("tournament/clrn", e.Sender, RichText.Escape(e._Text("n_o")), RichText.Escape(e._Text("n_n"))),
        ["cldb"] = e => _Notice("tournament/cldb", e.Sender),
        ["clrnk"] = e => _Notice("tournament/clrnk", e.Sender, e._Other, _Rank(e._Text("r_o")), _Rank(e._Text("r"))),
        ["clc"] = e => _Notice("tournament/clcgl", e.Sender, $"[<b>{RichText.Escape(e._Text("n"))}</b>]"),
        ["clcc"] = e => _Setting("clubs/event_set_club_country", e,
            ("countryemoji", Util.GetCountryFlagEmojiFromCode(e._Text("v"))),
            ("country_name", Items.instance.GetCountryNameFromCode(e._Text("v") ?? "")),
            ("countryCode", e._Text("v"))),
        ["cllrq"] = e => _Setting("clubs/event_set_club_reqleague", e, ("requiredLeague", _League(e._Text("v")))),
        ["clrma"] = e => _Setting("clubs/event_set_club_type", e,
            ("clabType", Util.GetClanRecruitModeText(e._Number("v") ?? -1, formatColor: true))),
        ["clcrq"] = e => _Setting("clubs/event_set_club_reqchips", e, ("requiredChips", Util.FormatChips(e._Number("v") ?? 0))),
        ["clavh"] = e => _Notice("tournament/clavh", e.Sender),
        ["clew"] = e => _Notice("tournament/clew", e._Clan, e._Prize().Chips, e._Prize().Rank, e._Contest),
        ["cllvup"] = e => new(_Say("tournament/cllvup", e._Clan, e._Count("cllv")), Members),
        ["clxpr"] = e => new(_Say("tournament/clxpr", e._Clan, e._Count("clxp"), e._Count("clrnk"), e._Tournament), Members),
        ["clend_wl"] = e => new(_Say("tournament/clend_wl", e._Plain("clrnk"), e._Contest, e._Plain("cl_trnmp"))
            + e._Also(("isbr", "tournament/isbr"), ("isbp", "tournament/isbp")), Members),
        ["cl_trnmp"] = e => e._ClubPoints(),
    };

    /// <summary>The club's old and new badge, as hashes.</summary>
    public (string? Old, string? New)? Avatars => Code == "clavh" ? (_Text("avh_o"), _Text("avh")) : null;

    /// <summary>
    /// Used for the old and the new rank alike, in "clrc" and "clrnk".
    /// </summary>
    static string _Rank(string? rank) => _GroupItem("CLAN_RANKS", rank);

    /// <summary>
    /// Unlike the lines filled by position, these terms take values by name. The sender is put
    /// first for all of them, so "clcrq" ends up with fromUserName and requiredChips.
    /// </summary>
    static EventLine _Setting(string term, FeedEvent e, params (string, object?)[] values) =>
        new(Term(term, [("fromUserName", e.Sender), .. values]), Notes);

    /// <summary>The club itself reads who has won them, everybody else which club it was.</summary>
    EventLine _ClubPoints()
    {
        var who = feedType == FeedTypes.ClanEvents ? Sender : _Clan;
        // The contest is named only when the event has a "trnm_iid"; otherwise the line ends after
        // the points and what _Earned adds.
        var contest = _Text("trnm_iid") is null ? "" : _Say("tournament/of_club_tournament", _Contest);
        return new(_Say("tournament/points_gained_label", who, _Plain("p")) + _Earned() + contest, Notes);
    }

    EventLine _Said(string term, string voiceTerm) =>
        new(_facts.ContainsKey("vid") ? Term(voiceTerm, ("name", Sender)) : _Say(term, Sender, _Message), Words, Code);
}
