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
        var mayJoinAnother = !LeaveRoomRequest && !table.IsPrivate;
        PokerRejoinWindowCtrl.instance?.Close();
        UIController.ShowSitNgoReward(own.Chips, own.BuddyChips, own.Place, backToLobbyButton: true, mayJoinAnother,
            () => OfferWhatIsMissing()); // a seat for the next one

        if (own.Place != 1) return;
        var seconds = User.Now - _Room!.info.sitngo_timeStart;
        Analytics.TrackCustom("sitngo_avg_time", null, new() { ["avg_time"] = seconds }, includePlatform: true, includeABTests: true);
    }

    /// <summary>The sit-n-go has ended for the player while he had no line, and the table doesn't tell it again.</summary>
    void _TellMissedPlace()
    {
        if (User.instance.info.lastSitNGoReward is not { } result || result["dbup"] is not JsonObject prize) return;
        _ShowOwnPlace(new PlaceTaken(User.instance.userId, result.Long("r", 0), prize.Long("c", 0), prize.Long("ptc", 0)));
    }

    void _TellPlaces()
    {
        var known = _untold.Where(place => Util.GetPlayerName(place.User).Length > 0);
        SitNGoRewardListItemOptions[] rows = [.. known.OrderBy(place => place.Place).Select(_RowOf)];
        _untold.Clear();
        if (rows.Length > 0) UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemSitNGoReward, new SlideInPanelItemSitNGoOptions(rows));
    }

    SitNGoRewardListItemOptions _RowOf(PlaceTaken place) =>
        new(place.Place, table.GetPlayerName(place.User, showSelfName: true), place.Prize);
}
