/*
 * Shows the page of one club, or the form to found one when the player looks for his own and has
 * none. _Resolve turns the option into an id, empties the page and asks the store; the reply goes
 * to _Show or _Fail, and _Render builds the profile and the tabs. Later changes of the club reach
 * _OnClanChanged, which renders again when the viewer's role or the club's disbanded state differs
 * and otherwise updates the badge. ClanPage decides which tabs there are and what they hold.
 */
using Avalonia.Controls;
using Quillmoor.Social;

namespace Quillmoor.Clans;

public sealed record ClanViewContainerOptions : MetroWidgetItemOptions
{
    /// <summary>"myclan" for the player's own club, whichever that is.</summary>
    public string? clanId { get; set; }
    public string defaultSubTab { get; init; } = "members";

    /// <summary>The tab where the player was, for when he comes back from somewhere else.</summary>
    internal ClanListPlace Place { get; } = new();
}

/// <summary>The page of a club. What it shows depends on who looks at it, and changes when he joins, leaves or is removed.</summary>
public sealed class ClanViewContainerCtrl : MetroWidgetItemCtrl<ClanViewContainerOptions>
{
    [Part] readonly TextBlock _loadingLabel = null!;
    [Part] readonly Panel _contentGroup = null!;
    [Part] readonly TabsWidgetMultiContentCtrl _tabs = null!;

    /// <summary>
    /// Null while the club is loading, after a failure and on the founding form; _Render and
    /// _WhoLooks need it set.
    /// </summary>
    ClanBase? _clan;
    /// <summary>
    /// The id that the page stands for: null before the first _Resolve, "" for the founding form.
    /// Replies are checked against it.
    /// </summary>
    string? _shownId;
    (bool IsMember, bool IsAdmin, bool IsDisbanded) _viewer;

    /// <summary>The page is that of this club from now on, whether the player is in it or not.</summary>
    public void Stay() => Options!.clanId = _shownId;

    /// <summary>
    /// Kept in the options and not in the control, so the tab survives when a page is built again
    /// from the same options.
    /// </summary>
    protected override void OnCreated() => _tabs.OnButtonSelect += (_, tab) => Options!.Place.Tab = tab.buttonId;

    protected override void _SetOptions(ClanViewContainerOptions options)
    {
        // Forgetting the id makes _Resolve load anew, even when the options name the same club as
        // before.
        _shownId = null;
        _Resolve();
        Follow(SharedState.AskAgain, _AskAgain);
        // A page with a fixed id doesn't depend on the player's club, so it has no need to follow
        // his info.
        if (options.clanId == UIController.OwnClan) Follow(User.instance.InfoChanged, _Resolve);
    }

    /// <summary>Shows the club that it is about now; without one the player can found his own.</summary>
    void _Resolve()
    {
        // For the own club a missing id becomes "", not null, because null returns on the next
        // line. Leaving club "c7" thus goes from "c7" to "" and brings up the founding form.
        var id = Options!.clanId == UIController.OwnClan ? User.instance.info.clanId ?? "" : Options.clanId;
        if (id is null || id == _shownId) return;
        // Set before the request, because _Show and _Fail drop a reply whose id isn't this one.
        _shownId = id;
        _clan = null;
        _Clear();
        _loadingLabel.IsVisible = id != "";
        if (id == "")
        {
            Up<ClosableWindowCtrl>()?.SetTitle(Term("clubs/my_club_title"));
            Util.CreateInstance(R.data.clan.CreateClanWidget, _contentGroup).SetOptions(new CreateClanWidgetOptions());
            return;
        }
        _loadingLabel.Text = Term("common/loading_please_wait");
        // Asks the server even for a known club; a cancelled call and a refusal give different
        // messages.
        ClanStore.instance.GetOrFetchclan(id, clan => _Show(id, clan), forceRefresh: true,
            reply => _Fail(id, reply.isCancelled ? "confirm/unable_to_reach_server" : "flier/clubs_not_available"));
    }

    void _Show(string id, ClanBase? clan)
    {
        // A reply can come after the window is gone or the page has moved on: if A was asked for
        // and then B, the answer for A ends here.
        if (IsDestroyed || id != _shownId) return;
        if (clan is null)
        {
            _Fail(id, "flier/clubs_not_available");
            return;
        }
        _loadingLabel.IsVisible = false;
        _clan = clan;
        // The tab where the player last was wins over the default; _Render replaces it if he can't
        // see it now.
        _Render(Options!.Place.Tab ?? Options.defaultSubTab);
        Follow(clan.Changed, _OnClanChanged);
    }

    void _AskAgain()
    {
        // The callback is empty because the store fills the club in place and tells of it through
        // Changed, which this page follows.
        if (_clan is { } clan) ClanStore.instance.GetOrFetchclan(clan.clanId, _ => { }, forceRefresh: true);
    }

    void _Fail(string id, string reason)
    {
        if (!IsDestroyed && id == _shownId) _loadingLabel.Text = Term(reason);
    }

    void _Render(string tab)
    {
        _Clear();
        // Taken before the title, the tabs and the badge, which depend on it, and kept so that
        // _OnClanChanged can compare.
        _viewer = _WhoLooks();
        Up<ClosableWindowCtrl>()?.SetTitle(Term(_viewer.IsMember ? "clubs/my_club_title" : "tournament/trnmt_subtab_club_label"));
        Util.CreateInstance(R.data.clan.ClanProfilePanel, _contentGroup).SetOptions(new ClanProfilePanelOptions { clan = _clan });
        _tabs.IsVisible = true;
        // "events" is there for any viewer, so it is the fallback. Someone on "chat" who is
        // removed from the club has members, wall, events and stats left, and lands on events.
        if (!ClanPage.TabsFor(_viewer.IsMember, _viewer.IsDisbanded).Contains(tab)) tab = "events";
        _tabs.SetOptions(new TabsWidgetOptionsMultiContent
        {
            buttonTemplate = R.data.coreComponents.TabsWidgetTab_Metro,
            buttons = ClanPage.TabsOf(_clan!, _viewer.IsMember, _viewer.IsAdmin, tab),
        });
        // Comes after the tabs are set, since the badge belongs to the members button made there.
        _ShowRequests();
    }

    void _OnClanChanged()
    {
        if (_clan is null) return;
        // With the same role just the badge changes, so news of the club doesn't rebuild the tab
        // that the player is reading or writing in.
        if (_viewer == _WhoLooks()) _ShowRequests();
        else _Render(Options!.Place.Tab ?? Options.defaultSubTab);
    }

    /// <summary>
    /// Anyone who isn't an admin gets 0, whatever the club's count is.
    /// </summary>
    void _ShowRequests() => _tabs.UpdateTabBadge("members", _viewer.IsAdmin ? _clan!.requestCount : 0);

    (bool, bool, bool) _WhoLooks()
    {
        var viewer = User.instance.userId;
        return (_clan!.members.isMember(viewer), _clan.members.isAdmin(viewer), _clan.info.isDisbanded);
    }

    void _Clear()
    {
        Util.RemoveAllChildObjects(_contentGroup);
        _tabs.IsVisible = false;
        _tabs.SetOptions(new TabsWidgetOptionsMultiContent());
    }
}

/// <summary>What the page of a club holds.</summary>
public static class ClanPage
{
    static readonly ClosableWindowOptionsWidget _space =
        new(R.data.metro.MetroPadding, new MetroWidgetItemOptions { preferredHeight = 18 });

    /// <summary>The tabs that somebody sees. A disbanded club has no members and no wall; chat and games are for members.</summary>
    public static IReadOnlyList<string> TabsFor(bool isMember, bool isDisbanded)
    {
        (string Id, bool IsSeen)[] tabs =
        [
            ("members", !isDisbanded), ("chat", isMember), ("wall", !isDisbanded),
            ("events", true), ("games", isMember), ("stats", true),
        ];
        // The order of the array is the order of the tabs on the page.
        return [.. tabs.Where(tab => tab.IsSeen).Select(tab => tab.Id)];
    }

    /// <summary>
    /// Takes the content of a tab and adds its id, label and selection. The id is also part of the
    /// text key: "chat" becomes clubs/chat_club, so a new tab needs such a text.
    /// </summary>
    internal static IReadOnlyList<ButtonSetButtonOptions> TabsOf(ClanBase clan, bool isMember, bool isAdmin, string selected) =>
    [
        .. TabsFor(isMember, clan.info.isDisbanded).Select(tab => _ContentOf(tab, clan, isAdmin) with
        {
            buttonId = tab, text = Term($"clubs/{tab}_club"), selected = tab == selected,
        }),
    ];

    /// <summary>
    /// The last arm serves "stats" and any id without an arm of its own, so a tab added to TabsFor
    /// alone would show the statistics.
    /// </summary>
    static TabsWidgetTabOptionsMultiContent _ContentOf(string tab, ClanBase clan, bool isAdmin) => tab switch
    {
        "members" => new()
        {
            widgets =
            [
                new(R.data.clan.ClanInvitesWidget, new ClanInvitesWidgetOptions { isAdminUser = isAdmin }),
                new(R.data.clan.ClanMembersList, new ClanMembersListOptions
                {
                    clan = clan, memberPrefab = R.data.clan.ClanMembersListItem,
                }),
            ],
        },
        "chat" => new()
        {
            widgets = [UIController.FeedOf(FeedTypes.ClanMessages, clan.clanId, R.data.feed.CommentItem)],
            widgetsMultiContent = [[_Post(clan, FeedTypes.ClanMessages, "clubs/private_club_chat", isLive: true), _space]],
        },
        "wall" => new()
        {
            widgets = [UIController.FeedOf(FeedTypes.ClanComments, clan.clanId, R.data.feed.CommentItem)],
            widgetsMultiContent = [[_Post(clan, FeedTypes.ClanComments, "clubs/public_club_wall", isLive: false), _space]],
        },
        "events" => new() { widgets = UIController.EventsOf(FeedTypes.ClanEvents, clan.clanId) },
        "games" => new() { widgets = [UIController.FeedOf(FeedTypes.ClanGameEvents, clan.clanId, R.data.feed.ClanGameEventItem)] },
        _ => new() { widgets = [new(R.data.clan.ClanStatsPanel, new ClanStatsPanelOptions { clan = clan })] },
    };

    /// <summary>
    /// The feed type and club id have to match those of the feed in the same tab, or posts would go
    /// to another feed than the one shown. Only the chat asks for socketPush.
    /// </summary>
    static ClosableWindowOptionsWidget _Post(ClanBase clan, string type, string placeholder, bool isLive) =>
        new(R.data.feed.FeedPostWidget, new FeedPostWidgetOptions
        {
            feedType = type,
            feedId = clan.clanId,
            socketPush = isLive,
            showEmojiHelper = true,
            hasVoice = User.instance.settings.enableVoiceChatSounds,
            placeholder = Term(placeholder),
        });
}
