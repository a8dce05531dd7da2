using System.Globalization;
using Avalonia.Controls;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table;

namespace Quillmoor.Lobby;

// The tables of the chosen game, cheapest first, and which of them is picked.
partial class PokerLobbyCtrl
{
    const double CarouselSnapDelay = 0.1, FocusSeconds = 0.18;

    [Part] readonly DataListCtrl _tableList = null!;
    [Part] readonly CardCarousel _carousel = null!;
    [Part] readonly Slider _tableSlider = null!;
    [Part] readonly Button _previousButton = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _backButton = null!;
    [Part] readonly TextBlock _gameTypeName = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly Control _noActiveShowdown = null!;
    [Part] readonly Button _hallOfFameShowDownBtn = null!;
    [Part] readonly Button _showDownRewardBtn = null!;

    List<Items.ItemConf> _renderedTableConfs = [];
    PokerLobbyGameTypes _previousLobbyGameType;
    int _tableId = -1, _lastRenderedTableId = -1;
    Items.ItemConf? _tableConf;
    int _selectedPlayerCount = 5;
    long _selectedMinBuyInAmount;

    const int BuyInsOwned = 4;
    bool _isSettingSliders;

    public int GetSelectedPlayerCount() => _selectedPlayerCount;

    /// <summary>The picked table, or null when there is none.</summary>
    public Items.ItemConf? GetTableConf() => _tableConf;

    TableSlider Places => new(_GetSortedTableConfigs().Count, IsMaxBuyIn);

    static string SelectedTableKey => selectedGameType == PokerLobbyGameTypes.SitNGO ? "LobbySelectedTableId_SitNGo" : "LobbySelectedTableId";

    /// <summary>Changes to tables with so many seats, at about the same stakes.</summary>
    public void SetSelectedPlayerCount(int playerCount)
    {
        _selectedPlayerCount = playerCount;
        _SetTableId(_FindMatchingTableConf());
    }

    /// <summary>In the tutorial the cards stay where they are.</summary>
    public void SetTutorialMode(bool mode)
    {
        _lastRenderedTableId = -1;
        _previousLobbyGameType = PokerLobbyGameTypes.Default;
        SetLobbyMode(PokerLobbyModes.GameTypeSelector);
        _carousel.CanScroll = !mode;
    }

    /// <summary>Shows the tables with the cheapest in the middle.</summary>
    public void ShowCheapestTable()
    {
        if (_currentLobbyMode != PokerLobbyModes.TableSelector || selectedGameType != PokerLobbyGameTypes.TexasHoldem) _ShowTablesOf(PokerLobbyGameTypes.TexasHoldem);
        _PickTable(0);
    }

    /// <summary>The cards have come to rest: this one is picked now.</summary>
    public void OnCarouselCellIndexChange(int selectedIndex)
    {
        if (selectedGameType == PokerLobbyGameTypes.Showdown) return;
        if (_renderedTableConfs.ElementAtOrDefault(selectedIndex) is { } conf && conf != _tableConf) _PickTable(selectedIndex);
        Util.Vibrate(HapticTypes.MediumImpact);
        _UpdateScrollFocus(selectedIndex, FocusSeconds);
    }

    public void OnTableSliderValueChange()
    {
        var tables = _GetSortedTableConfigs();
        if (tables.Count == 0) return;
        var (slider, place) = (new TableSlider(tables.Count, IsMaxBuyIn), _tableSlider.Value);
        _Remember("LobbyTableSliderValue", place);
        _SetTableId(tables[slider.TableAt(place)].itemId);
        _SetBuyInSlider(_Affordable(slider.BuyInAt(place)));
    }

    /// <summary>The back key leads from the tables to the ways to play.</summary>
    static bool _TryGoHome()
    {
        if (instance?._currentLobbyMode != PokerLobbyModes.TableSelector) return false;
        instance.SetLobbyMode(PokerLobbyModes.GameTypeSelector);
        return true;
    }

    void _AttachTables()
    {
        BackKey.Answer(BackStep.LobbyPages, _TryGoHome);
        _carousel.OnCellIndexChange += OnCarouselCellIndexChange;
        _carousel.OnPass += index => _UpdateScrollFocus(index, FocusSeconds);
        _previousButton.Click += (_, _) => _carousel.SnapTo(_carousel.Index - 1);
        _nextButton.Click += (_, _) => _carousel.SnapTo(_carousel.Index + 1);
        _backButton.Click += (_, _) => SetLobbyMode(PokerLobbyModes.GameTypeSelector);
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow(selectedGameType switch
        {
            PokerLobbyGameTypes.SitNGO => "SITNGO_INFO",
            PokerLobbyGameTypes.Showdown => "SHOWDOWN_INFO",
            _ => "TEXASHOLDEM_INFO",
        });
        _hallOfFameShowDownBtn.Click += (_, _) => UIController.ShowHallOfFameShowDownWindow();
        _showDownRewardBtn.Click += (_, _) => UIController.ShowShowDownRewardMetroWindow();
        _tableSlider.ValueChanged += (_, _) =>
        {
            if (!_isSettingSliders) OnTableSliderValueChange();
        };
    }

    void _OpenTableSelector()
    {
        var isShowdown = selectedGameType == PokerLobbyGameTypes.Showdown;
        _gameTypeName.Text = Term(selectedGameType switch
        {
            PokerLobbyGameTypes.SitNGO => "common/sitngo_text",
            PokerLobbyGameTypes.Showdown => "show_down/showdown",
            _ => "lobby/texas_holdem",
        });
        _noActiveShowdown.IsVisible = false;
        _hallOfFameShowDownBtn.IsVisible = _showDownRewardBtn.IsVisible = isShowdown;
        _buyInPanel.IsVisible = _tableSlider.IsVisible = !isShowdown;
        if (isShowdown)
        {
            _carousel.SnapTo(0); // those that he can join
            _lastRenderedTableId = -1; // the picked table comes to the middle again when he returns to it
            return;
        }
        _RestoreBuyIn();
        _SetTableSlider(_Recall("LobbyTableSliderValue", 0));
        var stored = int.TryParse(LocalStore.instance.GetUserData(SelectedTableKey, "-1"), CultureInfo.InvariantCulture, out var id) ? id : -1;
        if (!_SuitsPurse(Items.instance.itemIndex.GetValueOrDefault(stored))) (stored, _selectedMinBuyInAmount) = (-1, 0);
        _SetTableId(_IsOnOffer(stored) ? stored : _FindMatchingTableConf());
        _SetBuyInSlider(_Affordable(_Recall(BuyInSliderKey, 0.5)));
    }

    /// <summary>The catalogue may have lost the table that was picked last.</summary>
    static bool _IsOnOffer(int tableId) => Items.instance.itemIndex.GetValueOrDefault(tableId)?.pokerTableInfo?.GetGameMode() == selectedGameType;

    void _RenderTables(bool showCurrentShowdown = false)
    {
        var wasShowdown = _previousLobbyGameType == PokerLobbyGameTypes.Showdown;
        if (wasShowdown != (selectedGameType == PokerLobbyGameTypes.Showdown)) _tableList.ClearAllItems();
        _previousLobbyGameType = selectedGameType;
        if (selectedGameType == PokerLobbyGameTypes.Showdown) _RenderShowdownPokerTables(showCurrentShowdown);
        else _RenderDefaultPokerTables();
    }

    void _RenderDefaultPokerTables()
    {
        _renderedTableConfs = _GetSortedTableConfigs();
        _tableList.RenderItems(new DataListOptions { items = _renderedTableConfs, componentTemplate = R.data.poker.PokerLobbyTableItem });
        _UpdateScrollFocus(_carousel.Index, 0);
    }

    void _RenderShowdownPokerTables(bool showCurrentShowdown)
    {
        var manager = ShowdownManager.instance;
        manager.FetchShowdownDataList(_ =>
        {
            if (!IsDestroyed && selectedGameType == PokerLobbyGameTypes.Showdown) _ShowShowdowns(_ShowdownCards);
        });
        // who comes from a table sees how his own showdown goes on or has ended
        if (showCurrentShowdown && (manager.CurrentShowdown ?? manager.GetCurrentShowdown()) is { } current) UIController.ShowShowdownWindow(current.showdownId, "dashboard", "players");
    }

    /// <summary>One that can be joined stands before one that only runs, also when that changes before his eyes.</summary>
    void _FollowShowdowns()
    {
        if (_currentLobbyMode != PokerLobbyModes.TableSelector || selectedGameType != PokerLobbyGameTypes.Showdown || _tableList.GetOptions() is not { } shown) return;
        var cards = _ShowdownCards;
        if (!shown.Rows.OfType<PokerLobbyShowdownItemOptions>().Select(card => card.ShowdownId).SequenceEqual(cards.Select(card => card.ShowdownId))) _ShowShowdowns(cards);
    }

    static PokerLobbyShowdownItemOptions[] _ShowdownCards
    {
        get
        {
            var oldest = (long)User.Now - Items.instance.GetGameConfig("ESST", 3600);
            return
            [
                .. from showdown in ShowdownManager.instance.GetShowdownList()
                   where showdown.IsOpen() || (showdown.ShowdownInfo is { status: "e" or "c" } info && info.timeEnd >= oldest)
                   orderby showdown.IsOpen() ? 0 : 1
                   select new PokerLobbyShowdownItemOptions(showdown.showdownId),
            ];
        }
    }

    void _ShowShowdowns(PokerLobbyShowdownItemOptions[] cards)
    {
        // a card that changes its showdown stops listening to the former, which may be the next card's by now
        _tableList.nextRenderingFinishCallback = () =>
        {
            foreach (var card in cards) ShowdownManager.instance.AddShowdownRoom(ShowdownManager.instance.GetShowdown(card.ShowdownId));
        };
        _tableList.RenderItems(new DataListOptions { items = cards, componentTemplate = R.data.poker.PokerLobbyShowdownItem });
        _noActiveShowdown.IsVisible = cards.Length == 0;
        _previousButton.IsVisible = _nextButton.IsVisible = cards.Length > 1;
    }

    void _ShowRewardCount() => Badge.SetText(_showDownRewardBtn, User.instance.atomic.showdownRewardCount is > 0 and var count ? $"{count}" : null);

    List<Items.ItemConf> _GetSortedTableConfigs() =>
        _GetSortedTableConfigs($"{_selectedPlayerCount}_PLAYER{(selectedGameType == PokerLobbyGameTypes.SitNGO ? "_SITNGO" : "")}");

    static List<Items.ItemConf> _GetSortedTableConfigs(string group) =>
        [.. (Items.instance.GetGroup(group)?.items ?? []).Where(table => table.pokerTableInfo is not null).OrderBy(table => table.pokerTableInfo!.smallBlind)];

    double _Affordable(double slider) => _tableConf?.pokerTableInfo is { } table ? BuyInRules.Of(table).StartOf(slider, User.instance.stats.cash) : slider;

    /// <summary>
    /// The table with the stakes that the player had before, or the cheapest; -1 when there is none. A newcomer finds one where
    /// he can lose all that he brings a few times.
    /// </summary>
    int _FindMatchingTableConf()
    {
        var tables = _GetSortedTableConfigs();
        if (_selectedMinBuyInAmount == 0 && tables.FindLast(table => TableLock.Of(table) is null && table.pokerTableInfo!.maxBuyIn * BuyInsOwned <= User.instance.stats.cash) is { } fitting)
            return fitting.itemId;
        return (tables.Find(table => table.pokerTableInfo!.minBuyIn >= _selectedMinBuyInAmount) ?? tables.FirstOrDefault())?.itemId ?? -1;
    }

    void _SetTableId(int tableId)
    {
        _tableId = tableId;
        _tableConf = Items.instance.itemIndex.GetValueOrDefault(tableId);
        _SetJoining(_isJoining);
        if (_tableConf?.pokerTableInfo is not { } table) return;
        _selectedMinBuyInAmount = table.minBuyIn;
        _selectedPlayerCount = table.maxPlayerCount;
        _UpdateBuyInAmount();
        if (TableLock.Of(_tableConf) is null) LocalStore.instance.SetUserData(SelectedTableKey, $"{tableId}", true); // the next visit begins where he can play
        _UpdateTableList();
    }

    /// <summary>Brings the picked card to the middle, once the player has stopped looking for another.</summary>
    void _UpdateTableList()
    {
        if (_lastRenderedTableId == _tableId) return;
        _lastRenderedTableId = _tableId;
        var tables = _GetSortedTableConfigs();
        if (_previousLobbyGameType == selectedGameType && !tables.SequenceEqual(_renderedTableConfs)) _RenderDefaultPokerTables();
        _renderedTableConfs = tables;
        var index = tables.FindIndex(table => table.itemId == _tableId);
        if (Places.TableAt(_tableSlider.Value) != index) _SetTableSlider(Places.PlaceOf(index));
        Util.LazyExec("PokerLobbyCarouselSnap", CarouselSnapDelay, () => _carousel.SnapTo(index), this);
    }

    void _SetTableSlider(double place)
    {
        _isSettingSliders = true;
        _tableSlider.Value = place;
        _isSettingSliders = false;
    }

    /// <summary>Moves the slider to a table, which picks it.</summary>
    void _PickTable(int index)
    {
        var place = Places.PlaceOf(index);
        if (_tableSlider.Value == place) OnTableSliderValueChange();
        else _tableSlider.Value = place;
    }

    void _UpdateScrollFocus(int selectedIndex, double seconds)
    {
        for (var i = 0; i < _tableList.GetItemsCount(); i++) (_tableList.GetInstance(i) as PokerLobbyTableItemCtrl)?.OnScrollFocusDeltaUpdate(i - selectedIndex, seconds);
        _previousButton.IsVisible = selectedIndex > 0;
        _nextButton.IsVisible = selectedIndex < _tableList.GetItemsCount() - 1;
    }

    static double _Recall(string key, double def) =>
        double.TryParse(LocalStore.instance.GetUserData(key, ""), CultureInfo.InvariantCulture, out var value) && double.IsFinite(value) ? Math.Clamp(value, 0, 1) : def;

    /// <summary>Keeps a slider's place for the next time. At a table the player has other things in mind.</summary>
    static void _Remember(string key, double value)
    {
        if (!User.instance.info.HasRoomId()) LocalStore.instance.SetUserData(key, value.ToString(CultureInfo.InvariantCulture), true);
    }
}
