using System.Globalization;
using Avalonia.Controls;
using Quillmoor.Competitions.Showdowns;

namespace Quillmoor.Lobby;

// The tables of the chosen game, cheapest first, and which of them is picked.
partial class PokerLobbyCtrl
{
    const double FocusSeconds = 0.18;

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

    List<Items.ItemConf> _tables = [];
    Items.ItemConf? _tableConf;
    int _selectedPlayerCount = 5;
    long _selectedMinBuyInAmount;
    bool _isSettingSliders;

    public int GetSelectedPlayerCount() => _selectedPlayerCount;

    /// <summary>The picked table, or null when there is none.</summary>
    public Items.ItemConf? GetTableConf() => _tableConf;

    TableSlider Places => new(_tables.Count, IsMaxBuyIn);

    static string SelectedTableKey =>
        selectedGameType == PokerLobbyGameTypes.SitNGO ? "LobbySelectedTableId_SitNGo" : "LobbySelectedTableId";

    /// <summary>Changes to tables with so many seats, at about the same stakes.</summary>
    public void SetSelectedPlayerCount(int playerCount)
    {
        if (playerCount == _selectedPlayerCount) return;
        _selectedPlayerCount = playerCount;
        _ListTables();
        _SetTable(_FindMatchingTable());
        _RememberTable();
        _RenderDefaultPokerTables();
    }

    /// <summary>In the tutorial the cards stay where they are.</summary>
    public void SetTutorialMode(bool mode)
    {
        SetLobbyMode(PokerLobbyModes.GameTypeSelector);
        _carousel.CanScroll = !mode;
    }

    /// <summary>Shows the tables with the cheapest in the middle.</summary>
    public void ShowCheapestTable()
    {
        var areShown = _currentLobbyMode == PokerLobbyModes.TableSelector && selectedGameType == PokerLobbyGameTypes.TexasHoldem;
        if (!areShown) _ShowTablesOf(PokerLobbyGameTypes.TexasHoldem);
        _Pick(0);
    }

    /// <summary>The cards have come to rest: this one is picked now.</summary>
    public void OnCarouselCellIndexChange(int selectedIndex)
    {
        if (selectedGameType == PokerLobbyGameTypes.Showdown) return;
        if (_tables.ElementAtOrDefault(selectedIndex) is { } conf && conf != _tableConf) _Pick(selectedIndex);
        Util.Vibrate(HapticTypes.MediumImpact);
        _UpdateScrollFocus(selectedIndex, FocusSeconds);
    }

    public void OnTableSliderValueChange()
    {
        if (_tables.Count > 0) _Pick(Places.TableAt(_tableSlider.Value), _tableSlider.Value);
    }

    void _AttachTables()
    {
        _carousel.OnCellIndexChange += OnCarouselCellIndexChange;
        _carousel.OnPass += index => _UpdateScrollFocus(index, FocusSeconds);
        _previousButton.Click += (_, _) => _Step(-1);
        _nextButton.Click += (_, _) => _Step(1);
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
            return;
        }
        _RestoreBuyIn();
        var last = _FindLastTable();
        if (last is not null) _selectedPlayerCount = last.pokerTableInfo!.maxPlayerCount;
        _ListTables();
        _SetTable(last ?? _FindMatchingTable(), _Recall("LobbyTableSliderValue", 0));
        _SetBuyInSlider(IsMaxBuyIn ? 1 : _Recall(BuyInSliderKey, 0.5));
    }

    /// <summary>What the player picked at his last visit. The catalogue may have lost it.</summary>
    static Items.ItemConf? _FindLastTable()
    {
        var stored = LocalStore.instance.GetUserData(SelectedTableKey, "-1");
        if (!int.TryParse(stored, CultureInfo.InvariantCulture, out var id)) return null;
        var table = Items.instance.itemIndex.GetValueOrDefault(id);
        return table?.pokerTableInfo?.GetGameMode() == selectedGameType ? table : null;
    }

    void _ListTables()
    {
        var game = selectedGameType == PokerLobbyGameTypes.SitNGO ? "_SITNGO" : "";
        _tables = _GetSortedTableConfigs($"{_selectedPlayerCount}_PLAYER{game}");
    }

    void _RenderTables(bool showCurrentShowdown = false)
    {
        var isShowdown = selectedGameType == PokerLobbyGameTypes.Showdown;
        var hasShowdowns = _tableList.GetOptions()?.componentTemplate == R.data.poker.PokerLobbyShowdownItem;
        if (hasShowdowns != isShowdown) _tableList.ClearAllItems();
        if (isShowdown) _RenderShowdownPokerTables(showCurrentShowdown);
        else _RenderDefaultPokerTables();
    }

    void _RenderDefaultPokerTables()
    {
        _tableList.RenderItems(new DataListOptions { items = _tables, componentTemplate = R.data.poker.PokerLobbyTableItem });
        _carousel.SnapTo(_PickedIndex);
        _UpdateScrollFocus(_carousel.Index, 0);
    }

    void _RenderShowdownPokerTables(bool showCurrentShowdown)
    {
        var manager = ShowdownManager.instance;
        manager.FetchShowdownDataList(_ =>
        {
            if (!IsDestroyed && selectedGameType == PokerLobbyGameTypes.Showdown) _ShowShowdowns(_ShowdownCards);
        });
        // who comes from a table sees how his showdown goes on
        if (showCurrentShowdown && manager.CurrentShowdown is { } current) UIController.ShowShowdownWindow(current.showdownId);
    }

    /// <summary>Those to sign up for and those that run, then those that have ended a short while ago.</summary>
    static PokerLobbyShowdownItemOptions[] _ShowdownCards
    {
        get
        {
            var oldest = (long)User.Now - Items.instance.GetGameConfig("ESST", 3600);
            return
            [
                .. from showdown in ShowdownManager.instance.GetShowdownList()
                   where showdown.IsOpen() || showdown.ShowdownInfo is { IsOver: true } info && info.timeEnd >= oldest
                   orderby showdown.IsOpen() descending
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
        _UpdateScrollFocus(_carousel.Index, 0);
    }

    void _ShowRewardCount()
    {
        Badge.SetCount(_showdownButton, User.instance.atomic.showdownRewardCount);
        Badge.SetCount(_showDownRewardBtn, User.instance.atomic.showdownRewardCount);
    }

    static List<Items.ItemConf> _GetSortedTableConfigs(string group)
    {
        var tables = Items.instance.GetGroup(group)?.items ?? [];
        return [.. tables.Where(table => table.pokerTableInfo is not null).OrderBy(table => table.pokerTableInfo!.smallBlind)];
    }

    int _PickedIndex => _tableConf is null ? 0 : Math.Max(0, _tables.IndexOf(_tableConf));

    /// <summary>The first table with the stakes that the player had before, or the cheapest; null when there is none.</summary>
    Items.ItemConf? _FindMatchingTable() =>
        _tables.Find(table => table.pokerTableInfo!.minBuyIn >= _selectedMinBuyInAmount) ?? _tables.FirstOrDefault();

    /// <summary>The arrows beside the cards: each press counts, also while the cards still move.</summary>
    void _Step(int way)
    {
        var index = Math.Clamp(_carousel.Target + way, 0, Math.Max(0, _tableList.GetItemsCount() - 1));
        if (selectedGameType == PokerLobbyGameTypes.Showdown) _carousel.SnapTo(index);
        else _Pick(index);
    }

    /// <summary>The player picks a table, and with it a buy-in.</summary>
    /// <param name="index">Its place in the list.</param>
    /// <param name="place">Where he has put the slider below the cards; otherwise it goes to the table by itself.</param>
    void _Pick(int index, double? place = null)
    {
        _SetTable(_tables.ElementAtOrDefault(index), place);
        _RememberTable();
        _Remember("LobbyTableSliderValue", _tableSlider.Value);
        _SetBuyInSlider(Places.BuyInAt(_tableSlider.Value));
    }

    /// <summary>The next visit begins with this table.</summary>
    void _RememberTable()
    {
        if (_tableConf is not null) LocalStore.instance.SetUserData(SelectedTableKey, $"{_tableConf.itemId}", true);
    }

    /// <summary>Sets all that shows which table is picked: the slider, the buy-in and the card in the middle.</summary>
    void _SetTable(Items.ItemConf? picked, double? place = null)
    {
        _tableConf = picked;
        _SetJoining(_isJoining);
        if (picked?.pokerTableInfo is not { } table) return;
        (_selectedMinBuyInAmount, _selectedPlayerCount) = (table.minBuyIn, table.maxPlayerCount);
        var isThere = place is { } wanted && Places.TableAt(wanted) == _PickedIndex;
        _SetSlider(_tableSlider, isThere ? place!.Value : Places.PlaceOf(_PickedIndex));
        _UpdateBuyInAmount();
        _carousel.SnapTo(_PickedIndex);
    }

    void _UpdateScrollFocus(int selectedIndex, double seconds)
    {
        for (var i = 0; i < _tableList.GetItemsCount(); i++)
        {
            var card = _tableList.GetInstance(i) as PokerLobbyTableItemCtrl;
            card?.OnScrollFocusDeltaUpdate(i - selectedIndex, seconds);
        }
        _previousButton.IsVisible = selectedIndex > 0;
        _nextButton.IsVisible = selectedIndex < _tableList.GetItemsCount() - 1;
    }

    static double _Recall(string key, double def)
    {
        var stored = LocalStore.instance.GetUserData(key, "");
        var isKnown = double.TryParse(stored, CultureInfo.InvariantCulture, out var value) && double.IsFinite(value);
        return isKnown ? Math.Clamp(value, 0, 1) : def;
    }

    /// <summary>Keeps a slider's place for the next time. At a table the player has other things in mind.</summary>
    static void _Remember(string key, double value)
    {
        if (!User.instance.info.HasRoomId()) LocalStore.instance.SetUserData(key, value.ToString(CultureInfo.InvariantCulture), true);
    }
}
