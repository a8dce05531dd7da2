/*
 * Shows one ranking at a time, picked by stat, duration, country and the number of days or seasons
 * back, with the best three on a podium and the rest in a list. Choices end in _Choose, which
 * builds a BoardQuery from the selected tabs, sets buttons, trophies and prize pool, and hands
 * query and prizes to the leaderboard widget. The widget loads the rows and gives the first page
 * back through OnFirstPage for the podium. The timer renews the countdown and notices when a new
 * period has begun. Until ShowTab has set _isReady, no choice opens a board.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Controls.Templates;
using Avalonia.Data;
using Avalonia.Data.Converters;
using Quillmoor.Economy.Inventory;

namespace Quillmoor.Competitions.Boards;

public sealed record WorldLeaderboardWindowOptions : ClosableWindowOptions
{
    public string mainTabSelected { get; init; } = "global";
    public string statsTabSelected { get; init; } = "wc";
    public string durationTabSelected { get; init; } = "today";
}

/// <summary>Who is the best: today, this season or of all time, in the world or in a country.</summary>
public sealed class WorldLeaderboardWindowCtrl : ClosableWindowCtrl<WorldLeaderboardWindowOptions>
{
    /// <summary>
    /// So many places stand on the steps; the widget gets the same number and leaves them out of
    /// its list.
    /// </summary>
    const int Podium = 3;

    /// <summary>
    /// The positions are tab indexes: _Choose turns duration 0 into "_d", 1 into "_m" and 2 into no
    /// suffix, and puts the stat before it, so "bw" with "month" asks for "bw_m".
    /// </summary>
    static readonly string[] _durations = ["today", "month", "lifetime"], _stats = ["wc", "bw", "l"];

    [Part] readonly TabStrip _durationTabsWidget = null!;
    [Part] readonly Control _dayTab = null!;
    [Part] readonly Control _seasonTab = null!;
    [Part] readonly TabStrip _statsTabsWidget = null!;
    [Part] readonly ComboBox _countrySelector = null!;
    [Part] readonly Button _previousDurationButton = null!;
    [Part] readonly Button _nextDurationButton = null!;
    [Part] readonly TextBlock _endsIn = null!;
    [Part] readonly Button _rewardsButton = null!;
    [Part] readonly Control _prizePoolHeader = null!;
    [Part] readonly Amount _prizePoolInfo = null!;
    [Part] readonly DataListCtrl _leaderboardInventoryList = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _first = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _second = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _third = null!;
    [Part] readonly LeaderboardWidgetCtrl _leaderboardWidget = null!;

    BoardQuery _query = new("wc_d");
    /// <summary>
    /// The number of the day or season when it was chosen, 0 without a period. _query.Index moves
    /// with the clock, so a difference between the two means that a new period has begun.
    /// </summary>
    long _index;
    bool _isReady;

    public static WorldLeaderboardWindowCtrl? instance => Shown<WorldLeaderboardWindowCtrl>();

    /// <param name="mainTab">"global", "country" or "rewards".</param>
    /// <param name="statsTab">"wc", "bw" or "l".</param>
    /// <param name="durationTab">"today", "month" or "lifetime".</param>
    public void ShowTab(string mainTab, string statsTab, string durationTab)
    {
        _isReady = false; // one board opens, not three
        // "rewards" starts from the world as "global" does, and so does a player without a country
        // code.
        _countrySelector.SelectedItem = mainTab == "country" ? User.instance.info.countryCode ?? "" : "";
        // An unknown name gives -1, which becomes the first tab.
        _durationTabsWidget.SelectedIndex = Math.Max(0, Array.IndexOf(_durations, durationTab));
        _statsTabsWidget.SelectedIndex = Math.Max(0, Array.IndexOf(_stats, statsTab));
        _isReady = true;
        _ChooseLatest();
        if (mainTab == "rewards") _ShowRewards();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Comes twice for a board: with no places when it opens, which empties the steps, and with
        // the first page. A step without a place gets null.
        _leaderboardWidget.OnFirstPage += places =>
        {
            LeaderboardWinnerItemCtrl[] steps = [_first, _second, _third];
            foreach (var (index, step) in steps.Index()) step.Show(places.ElementAtOrDefault(index));
        };
        _rewardsButton.Click += (_, _) => _ShowRewards();
        _durationTabsWidget.SelectionChanged += (_, _) => _ChooseLatest();
        _statsTabsWidget.SelectionChanged += (_, _) => _ChooseLatest();
        // Another country keeps the day or season in view, while another stat or duration goes
        // back to the latest.
        _countrySelector.SelectionChanged += (_, _) => _Choose(_query.PeriodsBack);
        _previousDurationButton.Click += (_, _) => _Choose(_query.PeriodsBack + 1);
        _nextDurationButton.Click += (_, _) => _Choose(_query.PeriodsBack - 1);
    }

    protected override void _SetOptions(WorldLeaderboardWindowOptions options)
    {
        var world = Term("leaderboard/leaderboard_global_label");
        _countrySelector.ItemTemplate = new FuncDataTemplate<string>((code, _) => code is null or ""
            ? new TextBlock { Text = world }
            : new EnhancedDropDownCountryListItemCtrl { Code = code });
        var nameOf = new FuncValueConverter<string, string>(code =>
            code is null or "" ? world : Items.instance.GetCountryNameFromCode(code));
        TextSearch.SetTextBinding(_countrySelector, new CompiledBinding { Converter = nameOf }); // what is typed is the name
        // The entries are codes, with "" for the world on top. They have to be there before
        // ShowTab selects one.
        _countrySelector.ItemsSource = (string[])["", .. Items.instance.GetCountryNamesListSoretd().Select(country => country.Code)];
        Follow(Main.instance?.Second, _OnTimerTick);
        Follow(User.instance.AtomicChanged, _ShowRewardCount);
        _ShowRewardCount();
        ShowTab(options.mainTabSelected, options.statsTabSelected, options.durationTabSelected);
    }

    static void _ShowRewards() => UIController.ShowRewardList(FeedTypes.LeaderboardRewards, Term("common/reward_txt_label"));

    void _ShowRewardCount() => Badge.SetCount(_rewardsButton, User.instance.atomic.leaderboardRewardCount);

    /// <summary>The running day or season, or the one before as long as that is more interesting.</summary>
    void _ChooseLatest()
    {
        // The first call has to build the query that IsFresh is asked of. With the default of
        // 43,200 seconds, a day that is 36,000 seconds old gives way to yesterday; the reply for
        // the board opened first is then dropped.
        _Choose(0);
        if (_query.IsFresh) _Choose(1);
    }

    /// <summary>Opens the board that is chosen now.</summary>
    void _Choose(int periodsBack)
    {
        if (!_isReady) return;
        var stat = _stats[Math.Max(0, _statsTabsWidget.SelectedIndex)];
        _dayTab.IsVisible = _seasonTab.IsVisible = stat != "l"; // levels have no day
        if (stat == "l" && _durationTabsWidget.SelectedIndex != 2)
        {
            // Changing the tab raises SelectionChanged, which comes back here through
            // _ChooseLatest and opens the board, so this call has nothing left to do.
            _durationTabsWidget.SelectedIndex = 2;
            return;
        }
        var period = _durationTabsWidget.SelectedIndex switch { 0 => "_d", 1 => "_m", _ => "" };
        _query = new BoardQuery(stat + period, _countrySelector.SelectedItem as string ?? "", period == "" ? 0 : periodsBack);
        // Must be set before _OnTimerTick is called below, which would otherwise see a changed
        // period and choose again.
        _index = _query.HasPeriod ? _query.Index : 0;
        // Days can be paged back without end, seasons only to the first one.
        _previousDurationButton.IsVisible = _query.IsDaily || _query.IsSeason && _query.Index > BoardQuery.FirstSeason;
        _nextDurationButton.IsVisible = _query.PeriodsBack > 0;
        _OnTimerTick();
        _RenderTrophies();
        var prizes = new BoardPrizes(_query);
        (_prizePoolHeader.IsVisible, _prizePoolInfo.Text) = (prizes.Pool > 0, Util.FormatNumber(prizes.Pool));
        // The podium and the list both take their prizes from these two functions, by rank.
        _leaderboardWidget.Open(_query, prizes.Of, Podium, prizes.ExtraOf);
    }

    /// <summary>What the best of the running season win besides. Those of a country win none.</summary>
    void _RenderTrophies()
    {
        // A finished season shows no trophies here, though its places may still carry theirs
        // through BoardPrizes.
        var board = _query is { IsSeason: true, PeriodsBack: 0, Country: "" } ? _query.Stat : "";
        var trophies = InventoryController.instance.GetLeaderboardInventoryList(board);
        // The ids come as text and must be whole numbers, or int.Parse throws.
        _leaderboardInventoryList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.leaderboard.LeaderboardInventoryItem,
            itemsList = [.. trophies.Select(id => new InventoryItemBaseOptions { inventoryItemId = int.Parse(id), groupId = board })],
        });
    }

    void _OnTimerTick()
    {
        _endsIn.Text = _TextOfPeriod();
        if (!_query.HasPeriod || _query.Index == _index) return;
        if (_query.PeriodsBack == 0) UIController.Flier(Term("flier/preparing_leaderboard"));
        // One more period back makes up for the clock: day 20815 at 0 back would now be 20816, and
        // at 1 back it is 20815 again.
        _Choose(_query.PeriodsBack + 1); // the board stays in sight, also one that has just ended
    }

    /// <summary>How long the running one goes on, or which one it was.</summary>
    string _TextOfPeriod()
    {
        if (!_query.HasPeriod) return "";
        if (_query.PeriodsBack <= 0) return Term("leaderboard/leaderboard_ends_in", ("time_ends", Figures.Countdown(_query.SecondsLeft)));
        return _query is { IsDaily: true, PeriodsBack: 1 }
            ? Term("common/yesterday")
            : BoardQuery.NameOf(_query.IsSeason, _query.Index);
    }
}
