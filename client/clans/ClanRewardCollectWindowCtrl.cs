using Quillmoor.Art;
using Quillmoor.Competitions;

namespace Quillmoor.Clans;

/// <summary>The place that the player's club has taken in a tournament, and his part of the prize.</summary>
public sealed class ClanRewardCollectWindowCtrl : ContestRewardWindowCtrl
{
    const int LongestName = 15;

    protected override string FeedType => FeedTypes.ClanRewards;

    protected override string? ShareText => LocalizationHandler.GetLanguage("DYNAMIC_LINK_CLUB_REWARD");

    protected override ContestResult Read(JsonObject note)
    {
        var clan = (ClanStore.instance.GetClan(note.Text("clan_id", "")) ?? User.instance.info.clan)?.info;
        var tournament = Items.instance.GetItem(note.Int("trnm_iid", 0)) is { } known ? LocalizationHandler.GetLocaleDynaConf(known, "n") : "";
        return new(Util.ShortString(clan?.name, LongestName) ?? "", Term("common/rank_txt").Trim(), note.Long("clrnk", 0), tournament, Symbol.Moon) { Shield = clan?.Picture };
    }
}
