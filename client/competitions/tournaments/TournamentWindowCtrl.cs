/*
 * Runs the tournament window, whose main tabs choose between division, world, clubs and rewards,
 * and whose sub-tabs choose between ranking, own results, events and chat. _SetOptions takes the
 * current tournament, follows the sources of change, draws, selects the wanted tabs and asks for
 * fresh data. News and tab changes all lead to _Render, which works out from the two tab indexes,
 * the division and the tournament's status which parts are visible. The world ranking is handled
 * apart: _world.Open loads it on entering its tab, and _world.Update keeps it current. _shownList
 * remembers what the shared list holds, so that redrawing doesn't reset it.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Art;
using Quillmoor.Competitions.Boards;
using Quillmoor.Lobby;

namespace Quillmoor.Competitions.Tournaments;

public sealed record TournamentWindowOptions : ClosableWindowOptions
{
    /// <summary>"division", "world", "clan" or "rewards".</summary>
    public string mainTab { get; init; } = "division";

    /// <summary>"ranks", "own", "events" or "chat".</summary>
    public string subTab { get; init; } = "ranks";
}

/// <summary>The page of the weekly tournament: the league with its milestones, the player's division, the world, and the clubs.</summary>
public sealed class TournamentWindowCtrl : ClosableWindowCtrl<TournamentWindowOptions>
{
    /// <summary>
    /// These numbers are positions in the tab strips, so they must change together with the order
    /// of the tabs in the view. Position 0 of the main tabs is the division.
    /// </summary>
    const int WorldTab = 1, ClubTab = 2, RewardsTab = 3;
    const int Ranks = 0, Own = 1, Events = 2, Chat = 3;

    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly Control _divisionTab = null!;
    [Part] readonly Control _rewardsTab = null!;
    [Part] readonly TabStrip _subTabs = null!;
    [Part] readonly Control _listPlace = null!;
    [Part] readonly WidgetItemWidgetListCtrl _list = null!;
    [Part] readonly TextBlock _timerLabel = null!;
    [Part] readonly Control _heatModeFire = null!;
    [Part] readonly Button _leagueButton = null!;
    [Part] readonly LeagueArt _leagueIcon = null!;
    [Part] readonly TextBlock _leagueName = null!;
    [Part] readonly TextBlock _tournamentID = null!;
    [Part] readonly ImageItemCtrl _cup = null!;
    [Part] readonly Control _divisionPlace = null!;
    [Part] readonly TextBlock _divisionName = null!;
    [Part] readonly TextBlock _divisionPool = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly Button _playButton = null!;
    [Part] readonly TournamentLeagueLeaderboardCtrl _division = null!;
    [Part] readonly TournamentWorldCtrl _world = null!;
    [Part] readonly Control _winnersPlace = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _first = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _second = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _third = null!;
    [Part] readonly Control _leaguePlace = null!;
    [Part] readonly Control _ranksPlace = null!;
    [Part] readonly Panel _clubPlace = null!;
    [Part] readonly Panel _introPanel = null!;
    [Part] readonly TextBlock _intro = null!;
    [Part] readonly TextBlock _rules = null!;

    /// <summary>
    /// Set on opening and on each piece of news, so that the timer and the drawing between them
    /// speak of the same tournament.
    /// </summary>
    TournamentBase? _tournament;

    /// <summary>What stands in the list, so that news don't begin it anew.</summary>
    (int Tab, int SubTab, string Id) _shownList;

    /// <summary>The open tournament window, or null.</summary>
    public static TournamentWindowCtrl? instance => Shown<TournamentWindowCtrl>();

    /// <param name="mainTab">"division", "world", "clan" or "rewards".</param>
    /// <param name="subTab">"ranks", "own", "events" or "chat".</param>
    public void ShowTab(string mainTab, string subTab = "ranks")
    {
        // Setting an index does the work through the SelectionChanged handlers, and only if the
        // index really changes. An unknown name falls back to the division, or to the ranks below.
        _tabs.SelectedIndex = mainTab switch { "world" => WorldTab, "clan" => ClubTab, "rewards" => RewardsTab, _ => 0 };
        _subTabs.SelectedIndex = subTab switch { "own" => Own, "events" => Events, "chat" or "wall" => Chat, _ => Ranks };
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _tabs.SelectionChanged += (_, e) =>
        {
            // Rewards isn't a page of its own: the tab works as a button that opens a list and
            // then jumps back.
            if (_tabs.SelectedIndex == RewardsTab)
            {
                UIController.ShowRewardList(FeedTypes.TournamentRewards, Term("tournament/trnmt_subtab_reward_label"));
                // Selecting the former tab raises this event again, and that second call does the
                // drawing; hence the return without _Render.
                _tabs.SelectedItem = e.RemovedItems[0]; // they open beside the page
                return;
            }
            // The club panel is built only when its tab is first opened. Its presence among the
            // children marks that this is done, so later visits keep the same panel.
            var isFirstLook = _tabs.SelectedIndex == ClubTab && _clubPlace.Children.Count == 0;
            if (isFirstLook) Util.CreateInstance(R.data.clan.ClanTournamentPanel, _clubPlace);
            _Render();
            // Opened on each entry to the tab, so the ranking is of that moment. _Render comes
            // first and makes the place visible.
            if (_tabs.SelectedIndex == WorldTab) _world.Open();
        };
        _subTabs.SelectionChanged += (_, _) => _Render();
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("TOURNAMENT_INTRO", more: "TOURNAMENT_MILESTONE_INFO");
        // Needed before _world.Open, which passes the podium's length to the ranking once the
        // tournament has ended. The order counts too: the step at index 0 gets the first place of
        // the list.
        _world.Podium = [_first, _second, _third];
        _rules.Text = LocalizationHandler.GetLanguage("TOURNAMENT_INTRO");
        _leagueButton.Click += (_, _) => UIController.ShowTournamentInfoWindow();
        _playButton.Click += (_, _) =>
        {
            Close();
            // With a table already open, closing the window is enough to get back to it; the lobby
            // isn't opened over it.
            if (OpenTable.instance is not null) return;
            PokerLobbyCtrl.selectedGameType = PokerLobbyGameTypes.TexasHoldem;
            UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: false);
        };
    }

    protected override void _SetOptions(TournamentWindowOptions options)
    {
        var manager = TournamentManager.instance;
        _tournament = manager.currentTournament;
        Follow(Main.instance?.Second, _OnTimerTick);
        Follow(manager.Changed, _OnNews);
        Follow(User.instance.InfoChanged, _Render); // another division, or none until he wins a hand in the next week
        // A change of status only asks for new data here; the window redraws when manager.Changed
        // reports it.
        Follow(manager.OnTournamentStatusUpdate, () => manager.FetchLatestTournamentData("now", "now", null));
        Follow(User.instance.StatsChanged, _ShowRewardCounts);
        Follow(User.instance.AtomicChanged, _ShowRewardCounts);
        _OnTimerTick();
        // Drawn before ShowTab, because that draws nothing if the wanted tabs are already
        // selected, as may be the case with the default "division" and "ranks".
        _Render();
        ShowTab(options.mainTab, options.subTab);
        manager.FetchLatestTournamentData("now", "now", null);
        SoundController.instance.Play("crowd_cheer");
    }

    void _ShowRewardCounts()
    {
        // Rewards of ended tournaments count on the rewards tab, milestones on the division tab,
        // where the league and its milestones are.
        Badge.SetCount(_rewardsTab, User.instance.atomic.tournamentRewardCount);
        Badge.SetCount(_divisionTab, TournamentManager.instance.GetMilestoneRewardCollectCount());
    }

    /// <summary>When the next one has begun, the window turns to it. When this one ends, it shows the result.</summary>
    void _OnNews()
    {
        _tournament = TournamentManager.instance.currentTournament;
        _OnTimerTick();
        _Render();
        // Only the tab in view is updated. If it is hidden, it catches up through _world.Open when
        // the player next enters it.
        if (_tabs.SelectedIndex == WorldTab) _world.Update();
    }

    void _OnTimerTick()
    {
        _timerLabel.Text = TournamentTexts.TimeOf(_tournament);
        _heatModeFire.IsVisible = _tournament?.IsHeatMode() == true;
    }

    void _Render()
    {
        var division = User.instance.GetTournamentDivision();
        var league = User.instance.GetTournamentLeague();
        _leagueIcon.League = TournamentTexts.EmblemOf(league);
        _leagueName.Text = TournamentTexts.LeagueName(league);
        var type = _tournament?.itemConf;
        // A type can only come from a tournament, so a type that isn't null makes the "!" on
        // _tournament hold.
        _tournamentID.Text = type is null ? "" : TournamentTexts.NumberedName(type, _tournament!.GetTournamentId());
        _cup.SetUrl(Util.GetThumbUrl(type));
        ToolTip.SetTip(_tournamentID, type is null ? null : LocalizationHandler.GetLocaleDynaConf(type, "d"));
        _divisionPlace.IsVisible = division is not null;
        var (isWorld, isRanks) = (_tabs.SelectedIndex == WorldTab, _subTabs.SelectedIndex == Ranks);
        _clubPlace.IsVisible = _tabs.SelectedIndex == ClubTab;
        _ranksPlace.IsVisible = !_clubPlace.IsVisible;
        // After the end, the three winners take the place of the league's header on the world tab;
        // the next line hides the one when the other shows.
        _winnersPlace.IsVisible = isWorld && _tournament?.status == TournamentBase.Ended;
        _leaguePlace.IsVisible = !_clubPlace.IsVisible && !_winnersPlace.IsVisible;
        _playButton.IsVisible = _tournament?.status == TournamentBase.Running; // a hand earns nothing now
        // The world can be browsed by anybody, but without a division there are no ranks, results
        // or talk to choose from on the division tab.
        _subTabs.IsVisible = isWorld || division is not null;
        _world.IsVisible = isWorld && isRanks;
        _division.IsVisible = division is not null && !isWorld && isRanks;
        _introPanel.IsVisible = division is null && !isWorld;
        // Reads _introPanel.IsVisible, so it must come after the line that sets it, and
        // _RenderList below relies in turn on this value. For a player without a division, the
        // division tab thus shows the introduction and no list, whichever sub-tab is selected.
        _listPlace.IsVisible = !isRanks && !_introPanel.IsVisible;
        _RenderList(isWorld, division);
        // While a tournament is coming or running, the text says that the player has no division
        // yet; the other two cases say that there is nothing to join now.
        _intro.Text = Term(_tournament?.status switch
        {
            null => "tournament/trnmt_not_active",
            TournamentBase.Ended => "tournament/wait_for_nxt_trnmt",
            _ => "tournament/trnmt_not_part_of_division",
        });
        if (division is not null)
        {
            RichText.Show(_divisionName, division.GetDivisionName());
            _divisionPool.Text = TournamentTexts.DivisionPrize(division.GetTotalPoolCash(), _tournament);
            // The members are drawn only if the ranking is in view. Switching to it runs _Render
            // again, so nothing is missed.
            if (_division.IsVisible) _division.Render(division);
        }
        _ShowRewardCounts();
    }

    /// <summary>The player's own results, what has happened, or what the others say.</summary>
    void _RenderList(bool isWorld, TournamentDivisionBase? division)
    {
        // The list belongs to the whole tournament on the world tab and to the player's division
        // elsewhere, so the id changes with the tab.
        var id = isWorld ? _tournament?.tournamentId : division?.tournamentDivisionId;
        var now = (_tabs.SelectedIndex, _subTabs.SelectedIndex, id ?? "");
        // The same tab, sub-tab and id mean that the list already holds the right content, and
        // filling it again would begin it anew. A hidden list leaves _shownList as it is: going
        // from events to ranks and back to events gives the same three values, and the list is
        // kept. A new tournament or division has another id and fills it afresh.
        if (!_listPlace.IsVisible || id is null || _shownList == now) return;
        _shownList = now;
        _list.SetOptions(new WidgetItemWidgetListOptions
        {
            widgets = _subTabs.SelectedIndex switch
            {
                Own => [new(R.data.tournament.TournamentStatsPanel, new TournamentStatsPanelOptions { tournament = _tournament })],
                Events => UIController.EventsOf(isWorld ? FeedTypes.TournamentEvents : FeedTypes.TournamentDivisionEvents, id),
                _ => UIController.TalkOf(isWorld ? FeedTypes.TournamentComments : FeedTypes.TournamentDivisionComments, id),
            },
        });
    }
}
