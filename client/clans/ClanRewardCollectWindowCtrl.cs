/*
 * Turns the JSON note of a club's tournament prize into a ContestResult with the club's name and
 * picture, its rank and the tournament's localised name.
 */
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
        // The club named in the note comes first; if the store doesn't know it, the player's
        // current club is used, and without either there is no picture.
        var clan = (ClanStore.instance.GetClan(note.Text("clan_id", "")) ?? User.instance.info.clan)?.info;
        var name = Util.ShortString(clan?.name, LongestName) ?? "";
        var kind = Items.instance.GetItem(note.Int("trnm_iid", 0));
        var tournament = kind is null ? "" : LocalizationHandler.GetLocaleDynaConf(kind, "n");
        return new(name, Term("common/rank_txt").Trim(), note.Long("clrnk", 0), tournament, Symbol.Moon) { Shield = clan?.Picture };
    }
}
