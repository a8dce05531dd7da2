using Avalonia.Controls;
using Material.Icons;

namespace Quillmoor.Social;

public sealed record FeedListWidgetOptions : WidgetItemOptions
{
    /// <summary>Shows every row of the list.</summary>
    public IViewTemplate<DataListItemCtrl>? feedItemTemplate { get; init; }
    /// <summary>One of <see cref="FeedTypes"/>.</summary>
    public string feedType { get; init; } = "";
    /// <summary>Whose feed it is: a player, a room, a club, or a wall of the game.</summary>
    public string feedID { get; init; } = "";
    /// <summary>Shows what is new at once.</summary>
    public bool socketListen { get; init; }
    /// <summary>Somebody else has joined the feed's channel and will leave it.</summary>
    public bool listenOnly { get; init; }
    /// <summary>Goes to the top when something new comes.</summary>
    public bool autoScrollUpOnAdd { get; init; }
    /// <summary>The newest entry stands at the end, and the list begins there.</summary>
    public bool newestLast { get; init; }
    /// <summary>Rewards that were taken disappear.</summary>
    public bool hideCollected { get; init; }
    /// <summary>Only the newest entry stands there; the next one comes when it has gone.</summary>
    public bool showNewestOnly { get; init; }
    /// <summary>Offers to take all rewards at once, while some wait.</summary>
    public bool showCollectAll { get; init; }
    /// <summary>What all of them are called.</summary>
    public string? collectAllRewardName { get; init; }
    /// <summary>What stands there as long as the feed is empty.</summary>
    public string? emptyText { get; init; }
    /// <summary>A click on an author leads away from a game: he is asked first.</summary>
    public bool hideParentWindowOnProfileClick { get; init; }
}

/// <summary>A row of a feed.</summary>
interface IFeedRow
{
    /// <summary>Shows again how long ago it was.</summary>
    void ShowTime();
}

/// <summary>Shows a feed and keeps it up to date. The window around it says which one, and how its rows look.</summary>
public sealed class FeedListWidgetCtrl : WidgetItemCtrl<FeedListWidgetOptions>
{
    const int SecondsBetweenTimes = 15, SecondsOfMinute = 60;

    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _label = null!;
    [Part] readonly Control _collectAllPanel = null!;
    [Part] readonly TextBlock _collectAllName = null!;
    [Part] readonly Button _collectAllButton = null!;

    Feed _feed = new();
    IDisposable? _channel;
    int _seconds, _asked, _answered;

    /// <summary>The list that was set up last, or null.</summary>
    public static FeedListWidgetCtrl? instance => Shown<FeedListWidgetCtrl>();

    public IReadOnlyList<FeedEntry> GetFeedItems() => _feed.Entries;

    public bool hasRewardsToCollect => _feed.HasRewardsToCollect;

    /// <summary>Asks the server again for all that is in the feed.</summary>
    public void Reload() => Run(_GetFeed);

    /// <summary>Shows all that is in the feed.</summary>
    /// <param name="oldestFirst">The entries as the server has them.</param>
    public void ShowFeed(JsonArray oldestFirst)
    {
        _feed.Load(oldestFirst, pinnedFirst: Options!.feedType == FeedTypes.ProfileComments);
        _RenderFeed();
    }

    /// <summary>Shows something new on top. What is there already isn't shown twice.</summary>
    public void AddNewFeedItem(FeedEntry? entry)
    {
        if (IsDestroyed || entry is null || !_feed.Add(entry)) return;
        var isOwn = entry.Author == User.instance.userId;
        _RenderFeed(isEndWanted: isOwn);
        _list.WaitTillRenderingFinish(() => _list.GetInstance(Options!.newestLast ? _list.GetItemsCount() - 1 : 0)?.ScaleBounce());

        // who reads what was written before isn't torn away from it
        if (Options!.autoScrollUpOnAdd && Up<ScrollWindowCtrl>() is { } window && (window.IsNearTop || isOwn)) window.ScrollTo(1);
    }

    /// <summary>Forgets an entry. Its row stays and tells that it is gone.</summary>
    public void RemoveFeedItem(FeedEntry entry) => _feed.Remove(entry.Key);

    /// <summary>Takes the new form of a reward that was collected.</summary>
    public void OnCollectFeedItem(FeedEntry entry)
    {
        _feed.Replace(entry);
        _RenderFeed();
    }

    /// <summary>Takes all rewards at once.</summary>
    public void OnClickCollectAllButton() => Run(_CollectAll);

    /// <summary>Notes that the player has reported an entry.</summary>
    public void Report(FeedEntry entry)
    {
        _feed.Report(entry.Key, User.instance.userId);
        _RenderFeed();
    }

    /// <summary>Shows an entry that was reported, also when others write meanwhile.</summary>
    public void Open(FeedEntry entry)
    {
        _feed.Open(entry.Key);
        _RenderFeed();
    }

    /// <summary>Pins an entry to the top, or lets it go back to its place.</summary>
    public void MakeSticky(FeedEntry entry, bool isPinned)
    {
        _feed.Pin(entry.Key, isPinned);
        _RenderFeed();
        _list.WaitTillRenderingFinish(() => ScrollToItem(entry));
    }

    public void ScrollToItem(FeedEntry entry)
    {
        var index = Array.FindIndex(_ShownEntries, shown => shown.Key == entry.Key);
        if (index >= 0) _list.BringIntoView(index)?.ScaleBounce();
    }

    /// <summary>Only one row shows what can be done with it.</summary>
    public void OnFeedListItemSelected(FeedEntry entry)
    {
        foreach (var row in _list.GetInstances().OfType<CommentItemCtrl>())
        {
            if (row.Entry?.Key != entry.Key) row.HideToggleFeedActionList();
        }
    }

    /// <summary>Has its row, in this order.</summary>
    FeedEntry[] _ShownEntries
    {
        get
        {
            var shown = _feed.Entries.Where(entry => !entry.IsCollected || !Options!.hideCollected);
            if (Options!.showNewestOnly) shown = shown.Take(1);
            return [.. Options.newestLast ? shown.Reverse() : shown];
        }
    }

    protected override void OnCreated() => _collectAllButton.Click += (_, _) => OnClickCollectAllButton();

    protected override void _SetOptions(FeedListWidgetOptions options)
    {
        _label.IsVisible = _collectAllButton.IsVisible = false;
        var (icon, text) = _DescribeEmpty(options.feedType);
        Icon.SetData(_label, Icon.Draw(icon));
        _label.Text = options.emptyText ?? Term(text);
        (_collectAllPanel.IsVisible, _collectAllName.Text) = (options.showCollectAll, options.collectAllRewardName);
        _feed = new Feed();
        _channel?.Dispose();
        Follow(Main.instance?.Second, _OnSecond);
        if (options.socketListen)
        {
            // before the feed is asked for: what comes meanwhile would be lost
            if (!options.listenOnly) _channel = this.JoinRoom($"{options.feedType}:{options.feedID}");
            Follow(SocketController.OnFeedUpdate, _OnSocketFeedUpdate);
            Follow(SharedState.AskAgain, Reload); // also a feed that couldn't be had before
        }
        Reload();
    }

    /// <summary>What an empty feed is for.</summary>
    static (MaterialIconKind Icon, string Text) _DescribeEmpty(string feedType) => feedType switch
    {
        // people write to each other there, and wait for an answer
        FeedTypes.ProfileComments or FeedTypes.PlayerChat or FeedTypes.ClanComments or FeedTypes.ClanMessages
            or FeedTypes.ShowdownComments or FeedTypes.TournamentComments or FeedTypes.TournamentDivisionComments
            or FeedTypes.ClanTournamentComments => (MaterialIconKind.Message, "common/nobody_wrote"),
        FeedTypes.ProfileEvents => (MaterialIconKind.Star, "profile_panel/no_career"),
        FeedTypes.ClanGameEvents => (MaterialIconKind.CardsPlaying, "clubs/no_games"),
        FeedTypes.GameReplays => (MaterialIconKind.CardsPlaying, "common/no_hands_here"),
        FeedTypes.Notifications => (MaterialIconKind.Bell, "common/no_news"),
        FeedTypes.MobGifts or FeedTypes.AchievementRewards or FeedTypes.TournamentRewards or FeedTypes.ShowdownRewards
            or FeedTypes.ClanRewards or FeedTypes.LeaderboardRewards => (MaterialIconKind.Gift, "common/no_prizes"),
        _ => (MaterialIconKind.CalendarText, "common/nothing_happened"),
    };

    void _OnSecond()
    {
        if (++_seconds % SecondsBetweenTimes != 0 && !_feed.Entries.Any(entry => User.Now - entry.Time < SecondsOfMinute)) return;
        foreach (var row in _list.GetInstances().OfType<IFeedRow>()) row.ShowTime();
    }

    async Task _GetFeed()
    {
        var (options, feed, asked) = (Options!, _feed, ++_asked);
        feed.Await();
        var reply = await this.Call("feed/get_feeds", new() { ["type"] = options.feedType, ["touid"] = options.feedID });
        if (feed != _feed || asked < _answered || !reply.IsDone || reply.json![options.feedType] is not JsonArray entries) return;
        _answered = asked; // an older answer that comes late has less in it
        ShowFeed(entries);
    }

    void _RenderFeed(bool isEndWanted = false)
    {
        var view = Options!.newestLast ? Up<ScrollViewer>() : null;
        isEndWanted |= view?.Offset.Y >= view?.Extent.Height - view?.Viewport.Height * 1.5; // he reads the newest words
        var entries = _ShownEntries;
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = Options.feedItemTemplate,
            items = [.. entries],
            extraParams = Options,
            isLive = true,
        });
        if (isEndWanted && view is not null) _list.WaitTillRenderingFinish(() => _GoToEnd(view));
        _label.IsVisible = entries.Length == 0 && Options.emptyText != "";
        _collectAllButton.IsVisible = Options.showCollectAll && hasRewardsToCollect;
    }

    void _GoToEnd(ScrollViewer view)
    {
        _list.BringIntoView(_list.GetItemsCount() - 1);
        view.UpdateLayout();
        view.ScrollToEnd();
    }

    async Task _CollectAll()
    {
        var options = Options!;
        _collectAllButton.IsEnabled = false;
        var reply = await this.Call("feed/collect_all_rewards", new() { ["type"] = options.feedType });
        _collectAllButton.IsEnabled = true;
        Analytics.TrackCustom("collect_achievement_all", new()
        {
            ["ach_n"] = options.feedType,
            ["status"] = reply.json.Text("status"),
            ["err"] = reply.Error ?? "none",
        }, includeMonetisation: true, includeABTests: true, includeUserdata: true);
        if (!reply.IsDone) IOErrors.ShowError(reply);
        var given = FeedReward.GivenBy(reply.json?["_fdrwca"], $"{Term("common/collected_all")}\n{options.collectAllRewardName}".TrimEnd());
        if (given.Count > 0) UIController.ShowStatsCollectWindow(given);
        Reload();
    }

    void _OnSocketFeedUpdate(SocketResponse update)
    {
        if (update.json is not { } json) return;
        if (json.Text("ty") != Options!.feedType || json.Text("to") != Options.feedID) return;
        if (Options.feedType == FeedTypes.Notifications) Reload(); // so the server knows that it was read
        else AddNewFeedItem(FeedEntry.Read(json["nfo"]));
    }
}
