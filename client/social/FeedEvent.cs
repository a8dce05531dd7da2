using System.Globalization;
using Quillmoor.Clans;

namespace Quillmoor.Social;

/// <summary>What an event says.</summary>
/// <param name="Text">The line, with markup.</param>
/// <param name="Icon">The name of its icon; none for no icon.</param>
/// <param name="Action">What its button does; none for no button.</param>
public readonly record struct EventLine(string Text, string? Icon = null, string? Action = null);

/// <summary>An event of a feed. Its code says what happened; each code has one line in a table.</summary>
public sealed class FeedEvent(FeedEntry entry, string feedType)
{
    static readonly Dictionary<string, Func<FeedEvent, EventLine?>> _lines = new()
    {
        ["cmt"] = e => e._Line("profile_panel/cmt", "icon_color_comment", e.Sender, RichText.Escape(CommentItemCtrl.ReadableText(e._Text("mu") ?? e._Text("m") ?? ""))),
        ["pl"] = e => e._Line("profile_panel/pl", "icon_color_like", e.Sender),
        ["j"] = e => e._Line("profile_panel/j", "gg_icon_account", e.Sender),
        ["lu"] = e => e._Number("l") is { } level ? e._Line("profile_panel/lu", "gg_icon_star", e.Sender, $"{level}") : e._Line("profile_panel/leveled_up", "gg_icon_star", e.Sender),
        ["ach"] = e => e._Line("profile_panel/ach", "icon_badges", e.Sender, _Item(e._Number("iid"))),
        ["bh"] = e => new(_Say("profile_panel/bh", e.Sender) + _Hand(e._facts["bh"]), "icon_cards", e.Code),
        ["bw"] = e => new(_Say("profile_panel/bw", e.Sender) + _Hand(e._facts["bwi"]), "icon_pots_flat", e.Code),
        ["prrpg"] = e => e._Line("profile_panel/prrpg", "icon_casino", e.Sender, e._Text("wt") switch
        {
            "bh" => Term("profile_panel/best_hand_small"),
            "bw" => Term("profile_panel/biggest_win_small"),
            var other => RichText.Escape(other),
        }),
        ["sitngorw"] = e => e._Places(),
        ["mobgft"] = e => e._Line("profile_panel/gift_message", "icon_color_gift", e.Sender, e._Rewards),
        ["rfrr"] = e => e._Line("profile_panel/rfrr", "icon_casino", e._Rewards, e.Sender),
        ["mra"] = e => e._Line("profile_panel/mra", "icon_color_buddy", e.Sender),
        ["rminv"] = e => e._Line("profile_panel/rminv", "icon_color_buddy", e.Sender, _Item(_ToNumber(e._Text("rmid")?.Split(':').ElementAtOrDefault(1)))),
        ["rpgl"] = e => e._GameResult(),
        ["shdw_c"] = _ => _Notice("show_down/events_shdw_c"),
        ["shdw_a"] = _ => _Notice("show_down/events_shdw_a"),
        ["shdw_r"] = _ => _Notice("show_down/events_shdw_r"),
        ["shdw_e"] = _ => _Notice("show_down/events_shdw_e"),
        ["shdw_cncl"] = _ => _Notice("show_down/events_shdw_cl"),
        ["shdw_j"] = e => _Notice("show_down/events_shdw_j", _Name(e._Text("u"))),
        ["shdw_u"] = e => _Notice("show_down/events_shdw_m", _Name(e._Text("u"))),
        ["shdw_ko"] = e => _Notice(e._Text("s") switch
        {
            "ulv" => "show_down/events_shdw_ulv",
            null or "ko_zc" => "show_down/events_shdw_kozc",
            _ => "show_down/events_shdw_ko",
        }, _Name(e._Text("u"))),
        ["clc"] = e => e._ClanLine("tournament/clcgl", e.Sender, RichText.Escape(e._Text("n"))),
        ["clmj"] = e => e._ClanLine("tournament/clmj", e.Sender, e._Clan),
        ["cljn"] = e => e._ClanLine("tournament/cljn", e.Sender, e._Other),
        ["cljn_auto"] = e => e._ClanLine("tournament/cljn_auto", e._Other),
        ["cllv"] = e => e._ClanLine("tournament/cllv", e.Sender, e._Clan),
        ["clko"] = e => e._ClanLine("tournament/clko", e.Sender, e._Other, e._Clan),
        ["clrnk"] = e => e._ClanLine("tournament/clrnk", e.Sender, e._Other, _Rank(e._Number("r_o")), _Rank(e._Number("r"))),
        ["cllvup"] = e => e._ClanLine("tournament/cllvup", e._Clan, $"{e._Number("cllv")}"),
        ["clrn"] = e => e._ClanLine("tournament/clrn", e.Sender, RichText.Escape(e._Text("n_o")), RichText.Escape(e._Text("n_n"))),
        ["clavh"] = e => e._ClanLine("tournament/clavh", e.Sender),
        ["clend_wl"] = e => e._ClanLine("tournament/clend_wl", $"{e._Number("clrnk"):N0}", _Item(e._Number("trnm_iid")), $"{e._Number("cl_trnmp"):N0}"),
        ["cldb"] = e => e._ClanLine("tournament/cldb", e.Sender),
    };

    readonly JsonObject _facts = entry.Facts ?? [];

    /// <summary>All codes that have a line.</summary>
    public static IEnumerable<string> Codes => _lines.Keys;

    public string Code => entry.EventCode ?? "";

    public string Sender => _Name(entry.Author);

    /// <summary>None for a code that nobody knows, and for an event that lacks what its line needs.</summary>
    public EventLine? Line => _lines.GetValueOrDefault(Code)?.Invoke(this);

    /// <summary>Whether the cards of a hand belong to it.</summary>
    public bool HasHands => Code is "rpu" or "rpgl" && feedType != FeedTypes.ClanGameEvents;

    string _Other => _Name(_Text("ou"));

    string _Clan => $"<b>{RichText.Escape(ClanStore.instance.GetClan(_Text("clid") ?? "")?.info.name ?? _Text("n") ?? "")}</b>";

    string _Rewards => Util.SerializeRewards(_facts["dbup"] as JsonObject);

    static string _Say(string term, params string[] values) =>
        LocalizationHandler.GetLocaleWithParams(term, values.Index().ToDictionary(value => $"{value.Index}", value => (string?)value.Item));

    static string _Name(string? user) => user == User.instance.userId
        ? $"<b>{Term("common/you")}</b>"
        : $"<b>{RichText.Escape(UserStore.instance.GetUser(user)?.info.name ?? Term("common/unknown"))}</b>";

    static long? _ToNumber(string? text) => long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    static string _Item(long? id) => id is { } known ? Items.instance.GetItem((int)known)?.locale.name ?? "" : "";

    static string _Rank(long? rank) => Items.instance.GetGroupItem("CLAN_RANKS", $"{rank}") is { } known ? LocalizationHandler.GetLocaleDynaConf(known, "n") : "";

    /// <summary>" (Flush)", or nothing when the hand wasn't shown.</summary>
    static string _Hand(JsonNode? hand) => _Item(JsonFields.ToLong((hand as JsonObject)?["h"])) is { Length: > 0 } name ? $" ({name})" : "";

    string? _Text(string key) => JsonFields.ToText(_facts[key]);

    long? _Number(string key) => JsonFields.ToLong(_facts[key]);

    EventLine _Line(string term, string icon, params string[] values) => new(_Say(term, values), icon, Code);

    /// <summary>A line that leads nowhere.</summary>
    static EventLine _Notice(string term, params string[] values) => new(_Say(term, values), "gg_icon_event_notes");
    EventLine _ClanLine(string term, params string[] values) => new(_Say(term, values), "icon_color_clan_member");

    /// <summary>The prizes of a sit-n-go.</summary>
    EventLine _Places() => new(string.Concat((_facts["sitngo_rewards"] as JsonObject ?? []).Select(place => place.Value).OfType<JsonObject>().Select(place =>
        _Say("tournament/sitngorw", _Name(JsonFields.ToText(place["uid"])), $"{place.Long("c", 0):N0}", _Item(_Number("tbid")), $"{place.Long("r", 0):N0}"))), "icon_trophy");

    /// <summary>Who won what at a table.</summary>
    EventLine _GameResult()
    {
        var table = _Item(_Number("tbid"));
        var winners = (_facts["winners"] as JsonObject ?? []).Where(winner => winner.Value is JsonObject).Select(winner =>
            Term(winner.Key == User.instance.userId ? "profile_panel/you_gained" : "profile_panel/player_gained", ("name", _Name(winner.Key)), ("chips", $"<color=yellow>{JsonFields.ToLong(winner.Value!["c"]) ?? 0:N0}</color>"), ("table", table)) + _Hand(winner.Value)).ToArray();
        var text = winners.Length > 0 ? string.Join(' ', winners) : Term("common/nobody_won");
        return new(text, winners.Length > 0 ? "icon_trophy" : null, "replay_or_visit");
    }
}
