using Quillmoor.Art;
using Quillmoor.Competitions;
using Quillmoor.Rewards.Badges;

namespace Quillmoor.Rewards;

/// <summary>A badge and its prize, where the player can tell others of it. Elsewhere the list of rewards gives it to him at once.</summary>
public sealed class AchievementRewardCollectWindowCtrl : ContestRewardWindowCtrl
{
    protected override string FeedType => FeedTypes.AchievementRewards;

    protected override string? ShareText => LocalizationHandler.GetLanguage("DYNAMIC_LINK_ACH_REWARD");

    protected override ContestResult Read(JsonObject note)
    {
        var badge = Items.instance.GetItem(note.Int("iid", 0));
        var name = badge is null ? "" : LocalizationHandler.GetLocaleDynaConf(badge, "n");
        return new($"{Term("common/badges")}{Colon}{name}", "", 0, "", badge is null ? Symbol.Quill : BadgeFamily.MedalOf(badge).Symbol);
    }
}
