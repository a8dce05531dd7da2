/*
 * Plays a sound and lists in a notice the entries it was given, one ShowdownRewardListItem for
 * each.
 */
namespace Quillmoor.Competitions.Showdowns;

/// <param name="rewardList">Those who are out.</param>
public sealed record SlideInPanelItemShowdownKickedOutOptions(
    IReadOnlyList<ShowdownRewardListItemOptions> rewardList) : SlideInPanelItemOptions;

/// <summary>Somebody from the table is out of the showdown.</summary>
public sealed class SlideInPanelItemShowdownKickedOutCtrl : SlideInPanelItemCtrl<SlideInPanelItemShowdownKickedOutOptions>
{
    [Part] readonly DataListCtrl _notificationList = null!;

    protected override void _SetOptions(SlideInPanelItemShowdownKickedOutOptions options)
    {
        // The sound belongs to setting the options, so giving new options to a notice that is
        // already shown plays it again.
        SoundController.instance.Play("message_pop");
        _notificationList.RenderItems(new DataListOptions
        {
            items = options.rewardList, componentTemplate = R.data.showdown.ShowdownRewardListItem,
        });
    }
}
