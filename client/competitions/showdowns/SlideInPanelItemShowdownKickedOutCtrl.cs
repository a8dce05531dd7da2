namespace Quillmoor.Competitions.Showdowns;

/// <param name="rewardList">Those who are out.</param>
public sealed record SlideInPanelItemShowdownKickedOutOptions(
    IReadOnlyList<ShowdownRewardListItemOptions> rewardList) : SlideInPanelItemOptions;

/// <summary>Somebody from the table is out of the showdown.</summary>
public sealed class SlideInPanelItemShowdownKickedOutCtrl : SlideInPanelItemCtrl
{
    [Part] readonly DataListCtrl _notificationList = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemShowdownKickedOutOptions own) return;
        SoundController.instance.Play("message_pop");
        _notificationList.RenderItems(new DataListOptions
        {
            items = own.rewardList, componentTemplate = R.data.showdown.ShowdownRewardListItem,
        });
    }
}
