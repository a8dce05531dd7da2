/*
 * Lists the results of a sit-n-go in a slide-in panel, with a trophy for the best place among
 * them. The panel's options carry the row options themselves, so the list can hand each one to a
 * SitNGoRewardListItemCtrl unchanged.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table;

namespace Quillmoor.Guidance.Notices;

/// <param name="rank">The place.</param>
/// <param name="userName">Who took it.</param>
/// <param name="coinReward">His prize, 0 for none.</param>
public sealed record SitNGoRewardListItemOptions(long rank, string userName, long coinReward) : BaseComponentOptions;

public sealed record SlideInPanelItemSitNGoOptions(IReadOnlyList<SitNGoRewardListItemOptions> rewardList) : SlideInPanelItemOptions;

/// <summary>Who is out of a sit-n-go, or has won it.</summary>
public sealed class SlideInPanelItemSitNGoCtrl : SlideInPanelItemCtrl<SlideInPanelItemSitNGoOptions>
{
    const int LastCup = 3;

    [Part] readonly TrophyArt _trophy = null!;
    [Part] readonly DataListCtrl _notificationList = null!;

    protected override void _SetOptions(SlideInPanelItemSitNGoOptions options)
    {
        SoundController.instance.Play("message_pop");
        // The best place is the lowest rank: ranks 2 and 5 give 2, ranks 4 and 6 give 0 because
        // neither reaches LastCup. The list must hold at least one row, since Min throws on an
        // empty one.
        _trophy.Place = options.rewardList.Min(row => row.rank) is <= LastCup and var best ? (int)best : 0;
        _notificationList.RenderItems(new DataListOptions
        {
            itemsList = options.rewardList, componentTemplate = R.data.sitngo.SitNGoRewardListItem,
        });
    }
}

public sealed class SitNGoRewardListItemCtrl : DataListItemCtrl<SitNGoRewardListItemOptions>
{
    const int LongestName = 15;

    [Part] readonly TextBlock _rank = null!;
    [Part] readonly TextBlock _userName = null!;
    [Part] readonly Amount _rewardCoin = null!;
    [Part] readonly TextBlock _out = null!;

    protected override void _SetOptions(SitNGoRewardListItemOptions row)
    {
        _rank.Text = Util.AddOrdinal(row.rank);
        _userName.Text = Util.ShortString(row.userName, LongestName);
        _rewardCoin.Text = $"{row.coinReward:N0}";
        _rewardCoin.IsVisible = row.coinReward > 0;
        // Outside a poker room the instance is null, the comparison is false and the class is
        // taken off.
        _rewardCoin.Classes.Set("buddy", PokerRoomCtrl.instance?.IsPrivate == true);
        // The exact opposite of the test for the prize, so a row shows either an amount or this
        // mark, never both.
        _out.IsVisible = row.coinReward <= 0;
    }
}
