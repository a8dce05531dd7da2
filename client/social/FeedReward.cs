using System.Globalization;
using Quillmoor.Clans;
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Social;

/// <summary>How a reward reads in the list of those that wait.</summary>
/// <param name="Title">Names it when it is collected.</param>
/// <param name="Text">The line, with markup.</param>
/// <param name="Icon">The name of its icon.</param>
/// <param name="Picture">The address of what the reward is about; none for a pile of chips.</param>
public readonly record struct FeedReward(string Title, string Text, string? Icon, string? Picture = null)
{
    static readonly Dictionary<string, Func<JsonObject, FeedReward>> _kinds = new()
    {
        ["trnmclrw"] = facts => _OfClan("leaderboard/leaderboard_trnt_club_displayname", "leaderboard/leaderboard_trnt_club_cln_info", facts, facts.Text("clan_id", "")),
        ["trnmwlrw"] = facts => _OfRank(Term("leaderboard/leaderboard_trnt_displayname"), "leaderboard/leaderboard_trnmt_worldreward_info", facts, "icon_color_reward_tournament_world"),
        ["trnmdvrw"] = facts => _OfRank(Term("tournament/trnmt_division_reward"), "leaderboard/leaderboard_received_rank", facts, "icon_color_reward_tournament_division"),
        ["shdw_rw"] = facts => _OfRank(Term("show_down/showdown_reward_displayname"), "show_down/showdown_reward_info", facts, "icon_color_reward_showdown"),
        ["lbrw"] = _OfBoard,
        ["cllvr"] = facts => _OfClan("leaderboard/leaderboard_clublevelup_displayname", "leaderboard/leaderboard_trnt_club_level_info", facts, facts.Text("clid", "")),
    };

    /// <summary>All codes that have a line.</summary>
    public static IEnumerable<string> Codes => _kinds.Keys;

    /// <summary>Without words for a code that nobody knows: it can be collected all the same.</summary>
    public static FeedReward Of(JsonObject? facts) => facts is not null && _kinds.GetValueOrDefault(facts.Text("t", "")) is { } read ? read(facts) : new("", "", null);

    /// <inheritdoc cref="Of(JsonObject?)"/>
    public static FeedReward Of(FeedEntry entry) => Of(entry.Facts);

    /// <summary>Tells what he has got when the server has given it to him.</summary>
    /// <param name="reply">Its answer.</param>
    public void ShowCollected(IOResponse reply)
    {
        if (reply.json?["_fdrw"]?["dbup"] is not JsonObject amounts) return;
        StatsCollectReward[] given = [new(Title, null, (JsonObject)amounts.DeepClone())];
        if (Picture is { } picture) UIController.ShowStatsCollectWindowWithIconUrl(given, picture, useRoundTexture: false, showWhileInPokerRoom: true);
        else UIController.ShowStatsCollectWindow(given, showWhileInPokerRoom: true);
    }

    /// <param name="title">Names it.</param>
    /// <param name="text">The term of its line.</param>
    /// <param name="facts">What the server tells of it.</param>
    /// <param name="icon">The name of its icon.</param>
    /// <param name="more">What else stands in the line.</param>
    static FeedReward _OfRank(string title, string text, JsonObject facts, string icon, params (string, object?)[] more)
    {
        var line = Term(text, [("rewardItem", Util.SerializeRewards(facts["dbup"] as JsonObject)), ("rnk", $"{facts.Long("rnk", 0):N0}"), ("additionalInfo", _NameOfTournament(facts)), ("extraPoints", ""), .. more]).Trim();
        if (facts["trnmlgn"] is not null && Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{facts.Long("trnmlgn", 0)}") is { } league)
        {
            var way = facts.Long("trnmlgn", 0).CompareTo(facts.Long("trnmlg", 0));
            line += $"{Term(way > 0 ? "leaderboard/leaderboard_promoted" : way < 0 ? "leaderboard/leaderboard_demoted" : "leaderboard/leaderboard_retained")} <b>{LocalizationHandler.GetLocaleDynaConf(league, "n")}</b>.";
        }

        // the ring or trophy that comes with it
        var item = CatalogueFields.ReferredItem((facts["dbiu"] as JsonObject)?.FirstOrDefault().Key) is { } id ? Items.instance.GetItem(id) : null;
        if (item is not null) line += Term("inventory/lb_inv_reward_feed", ("0", LocalizationHandler.GetLocaleDynaConf(item, "n")));
        return new(title, line, icon, item is null ? null : Util.GetThumbUrl(item));
    }

    static FeedReward _OfBoard(JsonObject facts)
    {
        var id = facts.Text("lbid", "").Split('_');
        var (isWin, isSeason, country) = (id.ElementAtOrDefault(1) == "bw", id.ElementAtOrDefault(2) == "m", id.Length == 5 ? id[3] : null);
        _ = long.TryParse(id[^1], NumberStyles.None, CultureInfo.InvariantCulture, out var index);
        var category = Term(isSeason ? "common/seasonal_label" : "common/daily");
        return _OfRank($"{category}: {Term("leaderboard/leaderboard_reward_text")}", "leaderboard/leaderboard_lbrw_info", facts, isWin ? "icon_color_reward_biggest_win" : "icon_color_reward_hands_win",
            ("category", category),
            ("country", country is null ? Term("common/world") : $"{Util.GetCountryFlagEmojiFromCode(country)} {Items.instance.GetCountryNameFromCode(country)}"),
            ("stats", Term(isWin ? "leaderboard/leaderboard_biggest_win_label" : "leaderboard/leaderboard_hand_won_label") + ":"),
            ("timePeriod", BoardQuery.NameOf(isSeason, index)));
    }

    static string _NameOfTournament(JsonObject facts) =>
        int.TryParse(facts.Text("trnm_iid", ""), out var id) && Items.instance.GetItem(id) is { } tournament ? LocalizationHandler.GetLocaleDynaConf(tournament, "n") : "";

    static FeedReward _OfClan(string title, string text, JsonObject facts, string clanId)
    {
        var clan = ClanStore.instance.GetClan(clanId)?.info;
        return new(Term(title), Term(text, ("rewardItem", Util.SerializeRewards(facts["dbup"] as JsonObject)), ("clrnk", $"{facts.Long("clrnk", 0):N0}"), ("cllv", $"{facts.Long("cllv", 0):N0}"), ("clanName", $"<b>{RichText.Escape(clan?.name)}</b>"), ("additionalInfo", _NameOfTournament(facts))), "icon_color_reward_clan", clan?.Picture);
    }
}
