/*
 * Fills a slide-in notice with the medal, name and reward of an earned badge, all worked out from
 * the badge in the options.
 */
using Quillmoor.Art;

namespace Quillmoor.Rewards.Badges;

public sealed record SlideInPanelItemAchievementOptions(Items.ItemConf Badge) : SlideInPanelItemOptions;

/// <summary>Tells of a badge that was earned. Its reward waits among the badges.</summary>
public sealed class SlideInPanelItemAchievementCtrl : SlideInPanelItemCtrl<SlideInPanelItemAchievementOptions>
{
    [Part] readonly MedalArt _questIcon = null!;
    [Part] readonly Gain _reward = null!;

    protected override void _SetOptions(SlideInPanelItemAchievementOptions options)
    {
        // A badge that is in no family gets the default symbol and step 0 from MedalOf.
        var badge = options.Badge;
        (_questIcon.Symbol, _questIcon.Step) = BadgeFamily.MedalOf(badge);
        Message!.Text = Term("notifications/challenge_completed_message", ("0", LocalizationHandler.GetLocaleDynaConf(badge, "n")));
        _reward.Show(BadgeFamily.RewardOf(badge));
    }
}
