/*
 * Shows clubs in pages of ten, in the server's order or by a searched name, and lets the player
 * open or join one from its row. Setting the options fills in the search text and starts a load;
 * paging and searching merely change the shared place object and run that same load, which reads
 * page and search from it. Because the place is changed where it stands, whoever holds it finds
 * the last page and search there later. Loads are numbered, and a reply that isn't the newest is
 * dropped before it touches the view. A row keeps its join button and member count up to date by
 * following the club and the user.
 */
using Avalonia.Controls;

namespace Quillmoor.Clans;

/// <summary>Where a player is in the lists of clubs.</summary>
public sealed class ClanListPlace
{
    public string? Tab { get; set; }
    /// <summary>
    /// Counts from 0, while the player reads it one higher: page 2 is shown as "3" and skips 20
    /// clubs.
    /// </summary>
    public int Page { get; set; }
    /// <summary>What he looks for; "" for nothing.</summary>
    public string Search { get; set; } = "";
}

/// <summary>
/// The properties are set once, but Place is a mutable object: the control writes page and search
/// into it, and a copy made by "with" shares the same place.
/// </summary>
public sealed record ClanListWidgetOptions : WidgetItemOptions
{
    /// <summary>What the server orders by: "stats.clxp", "info.tc" or "info.rm".</summary>
    public string stat { get; init; } = "";
    /// <summary>The page and the search to begin with, and to note.</summary>
    public ClanListPlace Place { get; init; } = new();
}

/// <summary>Clubs, a page at a time, or those that bear a name.</summary>
public sealed class ClanListWidgetCtrl : WidgetItemCtrl<ClanListWidgetOptions>
{
    /// <summary>
    /// Together they end the list at 50 clubs: the last page is 4, however many clubs the server
    /// counts.
    /// </summary>
    const int PageSize = 10, MaxPageCount = 5;

    [Part] readonly TextBox _searchInput = null!;
    [Part] readonly Button _searchButton = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly ScrollViewer _scroll = null!;
    [Part] readonly Control _pagination = null!;
    [Part] readonly TextBlock _label = null!;
    [Part] readonly TextBlock _page = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _previousButton = null!;
    [Part] readonly Button _ownButton = null!;
    [Part] readonly TextBlock _ownText = null!;
    [Part] readonly Button _rewardsButton = null!;
    [Part] readonly Button _infoButton = null!;

    /// <summary>
    /// Number of the newest load. If page 1 went out as call 4 and page 2 as call 5, a late answer
    /// to 4 no longer matches and is ignored, so an old page can't replace a newer one.
    /// </summary>
    int _lastCall;

    /// <summary>What was written and not looked for yet is there again the next time.</summary>
    string _DraftKey => $"club_list_{Options!.stat}";

    /// <summary>
    /// Blanks at the ends don't count, so a text of nothing but spaces is treated as no search.
    /// </summary>
    string _Written => (_searchInput.Text ?? "").Trim();

    /// <summary>Leads to another page of what is shown, be it a list or a search.</summary>
    public void OnClickPaginationButton(int step)
    {
        // Clamped to 0 to 4. A step forward from page 4 gives 4 again and ends at the next line,
        // without a call to the server.
        var page = Math.Clamp(Options!.Place.Page + step, 0, MaxPageCount - 1);
        if (page == Options.Place.Page) return;
        Options.Place.Page = page;
        Run(_GetList);
    }

    /// <summary>A new search begins at its first page. Without a word it leads from the last one back to the list.</summary>
    public void OnClickClanSearch()
    {
        var (place, name) = (Options!.Place, _Written);
        // An empty box is an error just when no search is shown. After a search for "owl", an
        // empty box passes here and brings back the plain list.
        if (name == "" && place.Search == "")
        {
            UIController.Alert(Term("alert/search_club"), Term("alert/enter_keyword_search"));
            return;
        }
        // The text is about to become the search itself, so it is no longer a draft.
        SessionStore.instance.SaveData(_DraftKey, "");
        (place.Search, place.Page) = (name, 0);
        Run(_GetList);
    }

    protected override void OnCreated()
    {
        _previousButton.Click += (_, _) => OnClickPaginationButton(-1);
        _nextButton.Click += (_, _) => OnClickPaginationButton(1);
        _ownButton.Click += (_, _) => UIController.ShowClanPage(UIController.OwnClan);
        _rewardsButton.Click += (_, _) => UIController.ShowClanStakes();
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("CLAN_INFO");
        _searchButton.Click += (_, _) => OnClickClanSearch();
        _searchInput.LostFocus += (_, _) => _KeepDraft();
        _searchInput.KeyDown += (_, key) =>
        {
            if (key.Key == Avalonia.Input.Key.Enter) OnClickClanSearch();
        };
    }

    /// <summary>
    /// Puts the controls in a waiting state before the first load. Paging stays hidden until a
    /// reply tells whether there is another page.
    /// </summary>
    protected override void _SetOptions(ClanListWidgetOptions options)
    {
        // A search in the place wins over a draft, so that the box agrees with the results below
        // it. The draft is used when the plain list is shown.
        _searchInput.Text = options.Place.Search is "" ? SessionStore.instance.GetData(_DraftKey) : options.Place.Search;
        _label.Text = Term("common/loading_please_wait");
        _pagination.IsVisible = false;
        _ShowOwn();
        Follow(User.instance.InfoChanged, _ShowOwn);
        Follow(User.instance.AtomicChanged, _ShowOwn);
        Run(_GetList);
    }

    /// <summary>
    /// Runs when the box loses focus. A text equal to the search already shown is stored as "",
    /// since it isn't waiting for anything.
    /// </summary>
    void _KeepDraft()
    {
        var text = _Written;
        SessionStore.instance.SaveData(_DraftKey, text != Options!.Place.Search ? text : "");
    }

    /// <summary>
    /// Follows the user's own state and not the list: without a club the button invites him to
    /// start one, and the rewards button appears while at least one reward waits.
    /// </summary>
    void _ShowOwn()
    {
        _ownText.Text = Term(User.instance.info.clanId is null ? "clubs/start_club" : "clubs/my_club_title");
        var waiting = User.instance.atomic.clanRewardCount;
        _rewardsButton.IsVisible = waiting > 0;
        Badge.SetCount(_rewardsButton, waiting);
    }

    async Task _GetList()
    {
        // Page and search are copied along with the call number before the wait, because the place
        // may change while the server answers. Ranks and buttons below then fit the page that was
        // asked for.
        var (place, call) = (Options!.Place, ++_lastCall);
        var (page, search) = (place.Page, place.Search);
        Dictionary<string, string?> parameters = new()
        {
            ["stat"] = Options.stat, ["count"] = $"{PageSize}", ["skip"] = $"{PageSize * page}",
        };
        // The name goes along just for a search, which also uses another server method than the
        // list.
        if (search != "") parameters["n"] = search;
        var reply = await this.Call(search == "" ? "clans/get_clans" : "clans/search", parameters);
        if (call != _lastCall) return; // the player is further on
        // A reply without the array gives no ids, so a failed call empties the list and goes on to
        // the message below.
        var ids = (reply.json?["_cldata"] as JsonArray ?? []).Select(clan => clan.Text("clid", ""));
        // Ids for which the store gives no club are left out here, so fewer rows than ids may
        // follow.
        var clans = ids.Select(ClanStore.instance.GetClan).OfType<ClanBase>().ToArray();
        // Places are numbered just in the unsearched list by "stats.clxp". There the first row of
        // page 2 is 10 * 2 + 0 + 1 = 21; elsewhere the rank is 0 and the row hides it.
        var isRanked = search == "" && Options.stat == "stats.clxp";
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.clan.ClanListWidgetItem,
            itemsList = [.. clans.Select((clan, index) => new ClanListWidgetItemOptions(clan, isRanked ? PageSize * page + index + 1 : 0))],
        });
        // Back to the top, or a new page would open at the place where the last one was scrolled
        // to.
        _scroll.Offset = default;
        _label.IsVisible = clans.Length == 0;
        _label.Text = Term(reply.isCancelled ? "confirm/unable_to_reach_server"
            : search == "" ? "clubs/no_clubs_here"
            : "clubs/no_matching_club_found");
        _previousButton.IsEnabled = page > 0;
        var total = reply.json.Long("total", 0); // 0 where the server doesn't tell
        // A total of 23 gives 3 pages, and a total of 480 gives 48, cut to 5. A total of 0 stays 0
        // and means that the number of pages isn't known.
        var pages = Math.Clamp((int)Math.Ceiling(total / (double)PageSize), 0, MaxPageCount);
        // With 3 known pages, Next works on pages 0 and 1. With an unknown number, a full page of
        // ten suggests that more follow, up to page 4.
        _nextButton.IsEnabled = pages > 0 ? page < pages - 1 : clans.Length == PageSize && page < MaxPageCount - 1;
        _pagination.IsVisible = _previousButton.IsEnabled || _nextButton.IsEnabled;
        _page.Text = pages > 0 ? Term("common/count_of", ("count", $"{page + 1}"), ("total", $"{pages}")) : $"{page + 1}";
    }
}

/// <summary>A club in a list.</summary>
/// <param name="clan">The club.</param>
/// <param name="rank">Its place; 0 where places don't count.</param>
public sealed record ClanListWidgetItemOptions(ClanBase clan, long rank);

/// <summary>A club in a list, with what it asks of newcomers. A press opens its page.</summary>
public sealed class ClanListWidgetItemCtrl : DataListItemCtrl<ClanListWidgetItemOptions>
{
    [Part] readonly Button _clanProfileButton = null!;
    [Part] readonly ClanProfileButtonCtrl _badge = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _tag = null!;
    [Part] readonly TextBlock _createdInfoText = null!;
    [Part] readonly TextBlock _memeberCount = null!;
    [Part] readonly TextBlock _rankValue = null!;
    [Part] readonly Art.LeagueArt _league = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Button _buttonJoin = null!;
    [Part] readonly Control _closed = null!;

    /// <summary>
    /// The handlers are attached once and read Item when pressed, so they act on the club the row
    /// shows at that moment.
    /// </summary>
    protected override void OnCreated()
    {
        _clanProfileButton.Click += (_, _) =>
        {
            if (Item?.clan is { } clan) UIController.ShowClanWindowSingle(clan.clanId);
        };
        _buttonJoin.Click += (_, _) =>
        {
            if (Item?.clan is { } clan) ClanProfilePanelCtrl.SendClanJoinRequest(clan, fromClanProfile: false);
        };
    }

    /// <summary>
    /// Fills in what stays as it is while the row shows this club; member count and join button are
    /// left to _ShowJoin, which runs again on changes.
    /// </summary>
    protected override void _SetOptions(ClanListWidgetItemOptions item)
    {
        var info = item.clan.info;
        _rankValue.IsVisible = item.rank > 0;
        _rankValue.Text = $"{item.rank}";
        _badge.SetClan(item.clan);
        // The name is escaped so that marks a player has put into it are shown as plain text.
        RichText.Show(_name, RichText.Escape(ClanProfilePanelCtrl.NameOf(info)));
        _flag.Source = TextPictures.FindFlag(info.CountryFlag);
        _flag.IsVisible = _flag.Source is not null;
        var line = ClanProfilePanelCtrl.TagLineOf(info);
        _tag.IsVisible = line != "";
        RichText.Show(_tag, RichText.Escape(line));
        _createdInfoText.Text = $"{Term("common/created_text")} {Util.TimeAgo(info.timeCreated)}";
        var isClosed = info.recruitMode == ClanBase.Info.Closed;
        _league.IsVisible = !isClosed && info.requiredLeague > 0;
        // The art counts one higher than the requirement: a required league of 3 is drawn as 4. A
        // requirement of 0 means none and is hidden above.
        _league.League = info.requiredLeague + 1;
        _chips.IsVisible = !isClosed && info.requiredChips > 0;
        _chips.Text = Util.FormatNumber(info.requiredChips);
        _ShowJoin();
        Follow(item.clan.Changed, _ShowJoin);
        Follow(User.instance.InfoChanged, _ShowJoin);
    }

    /// <summary>
    /// Shows the join button, the closed sign, or neither for the player's own club. Once he has
    /// asked, the button stays in view but can't be pressed again.
    /// </summary>
    void _ShowJoin()
    {
        var (clan, isOwn) = (Item!.clan, Item.clan.clanId == User.instance.info.clanId);
        var isClosed = clan.info.recruitMode == ClanBase.Info.Closed || clan.info.isDisbanded;
        _memeberCount.Text = $"{clan.stats.memberCount} / {Items.instance.GetGameConfig("CLMMC", 1)}";
        (_closed.IsVisible, _buttonJoin.IsVisible) = (isClosed && !isOwn, !isClosed && !isOwn);
        (_buttonJoin.Content, _buttonJoin.IsEnabled) = (ClanProfilePanelCtrl.JoinTextOf(clan), !clan.isAsked);
    }
}
