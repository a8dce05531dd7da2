using Quillmoor.Guidance;

namespace Quillmoor.Table;

// How a sit-n-go ends: a notice for those who look on, and the player's own result in a window.
partial class LiveTable
{
    const double SecondsToGatherPlaces = 0.2;

    readonly List<PlaceTaken> _untold = [];

    /// <summary>The places taken so far in the sit-n-go at this table, best first.</summary>
    public IReadOnlyList<PlaceTaken> Places { get; private set; } = [];

    /// <summary>More places are known.</summary>
    public Change OnPlacesTaken { get; } = new();

    void _ShowPlaces(PlacesTaken taken)
    {
        Analytics.TrackSourceSinkUserLogData(taken.ViewerMoneyLog, table.tableConf?.name);
        Places = ContestPlaces.Add(Places, taken.Places);
        OnPlacesTaken.Tell();
        _untold.AddRange(taken.Places);
        if (taken.Places.FirstOrDefault(place => place.User == User.instance.userId) is { } own) _ShowOwnPlace(own);
        else Util.LazyExec("SitNgoRewards", SecondsToGatherPlaces, _ShowPlacesOfOthers, table);
    }

    void _ShowOwnPlace(PlaceTaken own)
    {
        _untold.Clear(); // his window shows them all
        var isStaying = !LeaveRoomRequest;
        PokerRejoinWindowCtrl.instance?.Close();
        UIController.ShowSitNgoReward(own.Chips, own.BuddyChips, own.Place, backToLobbyButton: true, isStaying && !table.IsPrivate, () => OfferWhatIsMissing()); // a seat for the next one
        if (own.Place == 1) Analytics.TrackCustom("sitngo_avg_time", null, new() { ["avg_time"] = User.Now - _Room!.info.sitngo_timeStart }, includePlatform: true, includeABTests: true);
    }

    void _ShowPlacesOfOthers()
    {
        SitNGoRewardListItemOptions[] rows = [.. _untold.Where(place => Util.GetPlayerName(place.User).Length > 0).OrderBy(place => place.Place)
            .Select(place => new SitNGoRewardListItemOptions(place.Place, Util.GetPlayerName(place.User), place.Prize))];
        _untold.Clear();
        if (rows.Length == 0 || PokerGameResultWindowCtrl.instance is not null) return;
        var isThisHand = UIController.IsBeforeNextHand();
        UIController.ShowSlideInPanel(new SlideInPanelOptions
        {
            template = R.data.coreUtil.SlideInPanelItemSitNGoReward, options = new SlideInPanelItemSitNGoOptions(rows),
            isStillTrue = () => !table.IsDestroyed && isThisHand(), // who has left doesn't play against them any more
        });
    }
}
