using Quillmoor.Guidance.Notices;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Live;

// How a sit-n-go ends: the places in a notice, and the player's own result in a window.
partial class LiveTable
{
    const double SecondsToGatherPlaces = 0.2;

    readonly List<PlaceTaken> _untold = [];

    void _ShowPlaces(PlacesTaken taken)
    {
        Analytics.TrackSourceSinkUserLogData(taken.ViewerMoneyLog, table.tableConf?.name);
        _untold.AddRange(taken.Places);
        if (taken.Places.FirstOrDefault(place => place.User == User.instance.userId) is { } own) _ShowOwnPlace(own);
        Util.LazyExec("SitNgoRewards", SecondsToGatherPlaces, _TellPlaces, table);
    }

    void _ShowOwnPlace(PlaceTaken own)
    {
        var isStaying = !LeaveRoomRequest;
        PokerRejoinWindowCtrl.instance?.Close();
        UIController.ShowSitNgoReward(own.Chips, own.BuddyChips, own.Place, backToLobbyButton: true, isStaying && !table.IsPrivate, () => OfferWhatIsMissing()); // a seat for the next one
        if (own.Place == 1) Analytics.TrackCustom("sitngo_avg_time", null, new() { ["avg_time"] = User.Now - _Room!.info.sitngo_timeStart }, includePlatform: true, includeABTests: true);
    }

    void _TellPlaces()
    {
        SitNGoRewardListItemOptions[] rows = [.. _untold.Where(place => Util.GetPlayerName(place.User).Length > 0).OrderBy(place => place.Place)
            .Select(place => new SitNGoRewardListItemOptions(place.Place, table.GetPlayerName(place.User, showSelfName: true), place.Prize))];
        _untold.Clear();
        if (rows.Length > 0) UIController.ShowSlideInPanel(new SlideInPanelOptions { template = R.data.coreUtil.SlideInPanelItemSitNGoReward, options = new SlideInPanelItemSitNGoOptions(rows) });
    }
}
