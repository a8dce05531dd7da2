using Quillmoor.Art;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>The place that the player has taken in a showdown, and how long he has lasted.</summary>
public sealed class ShowdownRewardWindowCtrl : ContestRewardWindowCtrl
{
    protected override string FeedType => FeedTypes.ShowdownRewards;

    protected override string? ShareText => LocalizationHandler.GetLanguage("DYNAMIC_LINK_SHDW_REWARD");

    protected override ContestResult Read(JsonObject note) =>
        new(Term("show_down/showdown_reward_displayname"), Term("common/rank_txt").Trim(), note.Long("rnk", 0), _TimeOf(note), Symbol.Gem);

    /// <summary>From the first hand, or from his own if he came later.</summary>
    static string _TimeOf(JsonObject note)
    {
        if (note["md"] is not JsonObject member) return "";
        var (joined, ended) = (member.Long("tj", -1), member.Long("tko", -1));
        if (joined < 0 || ended < 0) return "";
        return $"{Term("show_down/duration")} {Util.Duration(ended - Math.Max(note.Long("tr", 0), joined))}";
    }
}
