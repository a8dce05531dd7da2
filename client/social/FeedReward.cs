using Quillmoor.Competitions.Boards;
using Quillmoor.Rewards;

namespace Quillmoor.Social;

/// <summary>How a reward reads in the list of those that wait.</summary>
/// <param name="Title">Names it when it is collected.</param>
/// <param name="Text">The line, with markup.</param>
/// <param name="Icon">The name of its icon.</param>
/// <param name="Picture">The address of what the reward is about; none for a pile of chips.</param>
public readonly record struct FeedReward(string Title, string Text, string? Icon, string? Picture = null)
{
    /// <summary>The currencies in the order in which they are told.</summary>
    static readonly string[] _currencies = ["sc", "c", "slc", "spc"];

    static readonly Dictionary<string, Func<JsonObject, UserBase?, FeedReward>> _kinds = new()
    {
        ["lbrw"] = (facts, _) => _OfBoard(facts),
        ["trnmwlrw"] = (facts, _) => _OfRank(Term("leaderboard/leaderboard_trnt_displayname"),
            "leaderboard/leaderboard_trnmt_worldreward_info", facts, "icon_color_reward_tournament_world"),
        ["trnmdvrw"] = (facts, _) => _OfRank(Term("tournament/trnmt_division_reward"),
            "leaderboard/leaderboard_received_rank", facts, "icon_color_reward_tournament_division"),
        ["trnmclrw"] = (facts, _) => _OfClan("leaderboard/leaderboard_trnt_club_displayname",
            "leaderboard/leaderboard_trnt_club_cln_info", facts, facts.Text("clan_id", "")),
        ["cllvr"] = (facts, _) => _OfClan("leaderboard/leaderboard_clublevelup_displayname",
            "leaderboard/leaderboard_trnt_club_level_info", facts, facts.Text("clid", "")),
        ["shdw_rw"] = (facts, _) => _OfRank(Term("show_down/showdown_reward_displayname"),
            "show_down/showdown_reward_info", facts, "icon_color_reward_showdown"),
        ["rfrr"] = (facts, friend) => _OfBuddy("leaderboard/leaderboard_referal_reward_label",
            "leaderboard/leaderboard_received_referal_reward", facts, friend, "icon_casino"),
        ["mobgft"] = (facts, buddy) => _OfBuddy("leaderboard/leaderboard_giftpack_label", "buddy/mobgft", facts, buddy, "icon_color_gift"),
        ["ach"] = (facts, _) => _OfBadge(facts),
    };

    /// <summary>All codes that have a line.</summary>
    public static IEnumerable<string> Codes => _kinds.Keys;

    /// <summary>Without words for a code that nobody knows: it can be collected all the same.</summary>
    /// <param name="facts">What the server tells of it.</param>
    /// <param name="sender">Who has given it, if anybody.</param>
    public static FeedReward Of(JsonObject? facts, UserBase? sender = null) =>
        facts is not null && _kinds.GetValueOrDefault(facts.Text("t", "")) is { } read ? read(facts, sender)._Tidied : new("", "", null);

    /// <inheritdoc cref="Of(JsonObject?, UserBase?)"/>
    public static FeedReward Of(FeedEntry entry) => Of(entry.Facts, UserStore.instance.GetUser(entry.Author));

    FeedReward _Tidied => this with { Text = FeedEvent.Tidy(Text) };

    /// <summary>"20 VIP tokens, 12.5K chips": the tokens first.</summary>
    public static string AmountsOf(JsonObject facts)
    {
        var amounts = facts["dbup"] as JsonObject ?? [];
        var sorted = amounts
            .OrderBy(amount => Array.IndexOf(_currencies, amount.Key) is >= 0 and var place ? place : _currencies.Length)
            .Select(amount => KeyValuePair.Create(amount.Key, amount.Value?.DeepClone()));
        return Util.SerializeRewards(new JsonObject(sorted), formatNumber: true);
    }

    /// <summary>The ring or trophy that comes with it.</summary>
    public static Items.ItemConf? ExtraOf(JsonObject facts) =>
        Items.instance.GetItem((facts["dbiu"] as JsonObject)?.FirstOrDefault().Key);

    /// <summary>Tells what he has got when the server has given it to him.</summary>
    /// <param name="reply">Its answer.</param>
    public void ShowCollected(IOResponse reply)
    {
        var given = GivenBy(reply.json?["_fdrw"], Title);
        if (given.Count == 0) return;
        if (Picture is { } picture) UIController.ShowStatsCollectWindowWithIconUrl(given, picture, useRoundTexture: false);
        else UIController.ShowStatsCollectWindow(given);
    }

    /// <summary>What the server has given: the reward, and what the player's league adds to it.</summary>
    /// <param name="reward">"dbup" and "bonus" of the answer.</param>
    /// <param name="title">Names the reward.</param>
    public static IReadOnlyList<StatsCollectReward> GivenBy(JsonNode? reward, string title)
    {
        var (given, told) = (new List<StatsCollectReward>(), reward as JsonObject);
        if (told?["dbup"] is JsonObject { Count: > 0 } amounts) given.Add(new StatsCollectReward(title, null, amounts));
        if (told?["bonus"] is JsonObject { Count: > 0 } bonus) given.Add(LeagueBonus.Of(bonus));
        return given;
    }

    /// <param name="title">Names it.</param>
    /// <param name="text">The term of its line.</param>
    /// <param name="facts">What the server tells of it.</param>
    /// <param name="icon">The name of its icon.</param>
    /// <param name="more">What else stands in the line.</param>
    static FeedReward _OfRank(string title, string text, JsonObject facts, string? icon, params (string, object?)[] more)
    {
        var line = Term(text,
        [
            ("rewardItem", AmountsOf(facts)),
            ("rnk", $"{facts.Long("rnk", 0):N0}"),
            ("additionalInfo", _NameOfTournament(facts)),
            ("extraPoints", TournamentBonus.TextOf(_TournamentOf(facts))),
            .. more,
        ]).Trim() + _LeagueChange(facts);
        if (ExtraOf(facts) is not { } item) return new(title, line, icon);
        line += Term("inventory/lb_inv_reward_feed", ("0", LocalizationHandler.GetLocaleDynaConf(item, "n")));
        return new(title, line, icon, Util.GetThumbUrl(item));
    }

    /// <summary>Which league it has brought him to, or left him in.</summary>
    static string _LeagueChange(JsonObject facts)
    {
        if (facts["trnmlg"] is null || facts["trnmlgn"] is null) return "";
        var (before, after) = (facts.Long("trnmlg", 0), facts.Long("trnmlgn", 0));
        if (Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{after}") is not { } league) return "";
        var change = after > before ? "leaderboard/leaderboard_promoted"
            : after < before ? "leaderboard/leaderboard_demoted"
            : "leaderboard/leaderboard_retained";
        return $"{Term(change).TrimEnd()} <b>{LocalizationHandler.GetLocaleDynaConf(league, "n")}</b>.";
    }

    static FeedReward _OfBoard(JsonObject facts)
    {
        if (facts.Text("lbid", "") is not { Length: > 0 } id) return new("", "", null);
        var board = BoardName.Read(id);
        var title = $"{board.Category} {Term("leaderboard/leaderboard_reward_caps_suffix")}";
        return _OfRank(title, "leaderboard/leaderboard_lbrw_info", facts, board.Icon,
            ("category", board.Category), ("country", board.Region), ("stats", board.Stat + ","), ("timePeriod", board.Period));
    }

    static FeedReward _OfBuddy(string title, string text, JsonObject facts, UserBase? buddy, string icon)
    {
        var (name, amounts) = ($"<b>{RichText.Escape(buddy?.info.name ?? Term("common/unknown"))}</b>", AmountsOf(facts));
        var line = Term(text, ("0", name), ("1", amounts), ("fromUserName", name), ("rewardItem", amounts));
        return new(Term(title), line, icon, buddy?.info.thumbUrl);
    }

    static FeedReward _OfBadge(JsonObject facts)
    {
        var badge = Items.instance.GetItem(facts.Int("iid", 0));
        var name = badge is null ? "" : LocalizationHandler.GetLocaleDynaConf(badge, "n");
        var badges = $"{Term("common/badges")}{Colon}";
        var line = $"{badges}<color=yellow>{name}</color>\n{Term("common/reward_txt_label")}{Colon}{AmountsOf(facts)}";
        return new(badges + name, line, "icon_badges", badge is null ? null : Util.GetThumbUrl(badge));
    }

    static Items.ItemConf? _TournamentOf(JsonObject facts) => Items.instance.GetItem(facts.Int("trnm_iid", 0));

    static string _NameOfTournament(JsonObject facts) =>
        _TournamentOf(facts) is { } tournament ? $"[<b>{LocalizationHandler.GetLocaleDynaConf(tournament, "n")}</b>]" : "";

    static FeedReward _OfClan(string title, string text, JsonObject facts, string clanId)
    {
        var clan = ClanStore.instance.GetClan(clanId)?.info;
        var line = Term(text,
            ("rewardItem", AmountsOf(facts)),
            ("clrnk", $"{facts.Long("clrnk", 0):N0}"),
            ("cllv", $"{facts.Long("cllv", 0):N0}"),
            ("clanName", clan is null ? "" : $"[<b>{RichText.Escape(Util.FilterLanguage(clan.name))}</b>]"),
            ("additionalInfo", _NameOfTournament(facts)));
        return new(Term(title), line, "icon_color_reward_clan", clan?.Picture);
    }
}
