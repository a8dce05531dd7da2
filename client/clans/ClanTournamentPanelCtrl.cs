/*
 * Runs the club side of the weekly tournament: the own club's standing and the prize pool on top,
 * and tabs below for ranking, members, events and comments. Changes of the tournament, the player
 * or his club lead to _Show, which refreshes the top and goes back to the ranking when the
 * tournament or the club is another one. _ShowTab fills the area below, either the leaderboard or
 * the widget list.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Competitions.Boards;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Clans;

/// <summary>
/// The clubs in the weekly tournament: the player's own, the ranking of all, what his fellow members have won, and what clubs say.
/// </summary>
public sealed class ClanTournamentPanelCtrl : BaseComponent
{
    const int Ranks = 0, Members = 1, Events = 2;

    [Part] readonly ClanTournamentStatsPanelCtrl _own = null!;
    [Part] readonly Amount _pool = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly Button _hallOfFameButton = null!;
    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly Control _membersTab = null!;
    [Part] readonly Control _ranksPlace = null!;
    [Part] readonly LeaderboardWidgetCtrl _ranks = null!;
    [Part] readonly Control _listPlace = null!;
    [Part] readonly WidgetItemWidgetListCtrl _list = null!;

    /// <summary>What the ranking belongs to.</summary>
    (string Tournament, string? Clan) _shown;

    static TournamentBase? _Tournament => TournamentManager.instance.currentTournament;

    protected override void OnCreated()
    {
        _ranks.Row = R.data.clan.ClanLeaderboardItem;
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("CLAN_INFO");
        _hallOfFameButton.Click += (_, _) => UIController.ShowHallOfFame(selectedTab: "clan");
        _tabs.SelectionChanged += (_, _) => _ShowTab();
        Follow(TournamentManager.instance.Changed, _Show);
        Follow(User.instance.InfoChanged, _Show);
        Follow(User.instance.ClanDataChanged, _Show);
        // This is a plain event of a store that outlives the panel, so OnDestroyed has to take the
        // handler off again; otherwise the store would go on calling a destroyed panel.
        ClanStore.instance.OnClanPositionUpdate += _Show;
        _Show();
    }

    protected override void OnDestroyed() => ClanStore.instance.OnClanPositionUpdate -= _Show;

    /// <summary>Another tournament, or another club of the player, begins with its ranking.</summary>
    void _Show()
    {
        _own.Show(_Tournament);
        _pool.Text = $"{_Tournament?.GetClanTotalPoolCash() ?? 0:N0}";
        // A player who leaves his club while on this tab isn't stranded there, because the changed
        // club id below also selects the ranking.
        _membersTab.IsVisible = User.instance.info.clanId is not null;
        var now = (_Tournament?.tournamentId ?? "", User.instance.info.clanId);
        // Stops here when just figures have changed, so that the player keeps his tab. The first
        // call gets past it, since _shown starts with a null tournament and now holds at least "".
        if (_shown == now) return;
        _shown = now;
        _tabs.SelectedIndex = Ranks;
        // Called directly because selecting a tab that is already selected raises no
        // SelectionChanged.
        _ShowTab();
    }

    void _ShowTab()
    {
        var tab = _tabs.SelectedIndex;
        (_ranksPlace.IsVisible, _listPlace.IsVisible) = (tab == Ranks, tab != Ranks);
        // The bonus is worked out from the tournament that is current when the row asks for it,
        // and is 0 without one.
        if (tab == Ranks) _ranks.Open(new BoardQuery("trnmstats.cl_trnmp"), rank => _Tournament?.GetClanBonusCash(rank) ?? 0);
        _list.SetOptions(new WidgetItemWidgetListOptions
        {
            widgets = tab switch
            {
                Ranks => [],
                Members =>
                [
                    new(R.data.clan.ClanMemberStatsList, new ClanMembersListOptions
                    {
                        renderPanel = "tournament",
                        clan = User.instance.info.clan,
                        memberPrefab = R.data.clan.ClanMemberStatsListItem,
                    }),
                ],
                Events => UIController.EventsOf(FeedTypes.ClanTournamentEvents, _shown.Tournament),
                _ => UIController.TalkOf(FeedTypes.ClanTournamentComments, _shown.Tournament),
            },
        });
    }
}
