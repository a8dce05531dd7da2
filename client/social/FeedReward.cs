using Quillmoor.Clans;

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
        ["trnmwlrw"] = facts => _OfTournament("leaderboard/leaderboard_trnt_displayname", facts, "world"),
        ["trnmdvrw"] = facts => _OfTournament("tournament/trnmt_division_reward", facts, "division"),
        ["cllvr"] = facts => _OfClan("leaderboard/leaderboard_clublevelup_displayname", "leaderboard/leaderboard_trnt_club_level_info", facts, facts.Text("clid", "")),
    };

    /// <summary>All codes that have a line.</summary>
    public static IEnumerable<string> Codes => _kinds.Keys;

    /// <summary>Without words for a code that nobody knows: it can be collected all the same.</summary>
    public static FeedReward Of(FeedEntry entry) => entry.Facts is { } facts && _kinds.GetValueOrDefault(entry.EventCode ?? "") is { } read ? read(facts) : new("", "", null);

    static FeedReward _OfTournament(string title, JsonObject facts, string ranking) =>
        new(Term(title), $"{Term(title)}: {Util.SerializeRewards(facts["dbup"] as JsonObject)} ({Term("common/rank_txt").Trim()} {facts.Long("rnk", 0):N0})", "icon_color_reward_tournament_" + ranking);

    static FeedReward _OfClan(string title, string text, JsonObject facts, string clanId)
    {
        var clan = ClanStore.instance.GetClan(clanId)?.info;
        var tournament = int.TryParse(facts.Text("trnm_iid", ""), out var id) ? Items.instance.GetItem(id) : null;
        return new(Term(title), Term(text, ("rewardItem", Util.SerializeRewards(facts["dbup"] as JsonObject)), ("clrnk", $"{facts.Long("clrnk", 0):N0}"), ("cllv", $"{facts.Long("cllv", 0):N0}"), ("clanName", $"<b>{RichText.Escape(clan?.name)}</b>"), ("additionalInfo", tournament is null ? "" : LocalizationHandler.GetLocaleDynaConf(tournament, "n"))), "icon_color_reward_clan", clan?.Picture);
    }
}
