/*
 * Shows how much experience the player has gained, beside his avatar. Only the gain comes with the
 * options; level and progress are read from User.instance when the panel is set up.
 */
namespace Quillmoor.Guidance.Notices;

public sealed record SlideInPanelItemXpGainOptions(long xpDelta) : SlideInPanelItemOptions;

public sealed class SlideInPanelItemXpGainCtrl : SlideInPanelItemCtrl<SlideInPanelItemXpGainOptions>
{
    [Part] readonly Avatar _player = null!;

    protected override void _SetOptions(SlideInPanelItemXpGainOptions options)
    {
        _player.ShowPlayer(User.instance);
        (_player.Level, _player.Progress) = ($"{User.instance.stats.level}", User.instance.GetLevelProgress());
        // The sentence gets the bare number, the big figure a sign and digit grouping: 1500
        // becomes "+1,500" where the culture groups with commas.
        Message!.Text = Term("notifications/xp_gained_message", ("0", options.xpDelta));
        Number!.Text = $"+{options.xpDelta:N0}";
    }
}
