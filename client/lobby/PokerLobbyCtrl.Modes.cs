using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Economy;
using Quillmoor.Rewards.Machines;
using Quillmoor.Table;

namespace Quillmoor.Lobby;

// The ways to play: one large card for the tables, smaller ones for all else.
partial class PokerLobbyCtrl
{
    [Part] readonly Button _texasHoldemButton = null!;
    [Part] readonly Button _sitNGoButton = null!;
    [Part] readonly Button _showdownButton = null!;
    [Part] readonly Button _privateGameButton = null!;
    [Part] readonly Button _spinWheelButton = null!;
    [Part] readonly Button _slotMachineButton = null!;
    [Part] readonly Button _saleOfferButton = null!;
    [Part] readonly Button _appPromoPelloryButton = null!;
    [Part] readonly Button _appPromoSBQButton = null!;
    [Part] readonly TextBlock _spinChipsRemainingText = null!;
    [Part] readonly TextBlock _slotChipsRemainingText = null!;
    [Part] readonly Control _showdownLiveTag = null!;
    [Part] readonly Control _showdownENDTag = null!;
    [Part] readonly TextBlock _showdownTime = null!;
    [Part] readonly TextBlock _showdownLevel = null!;
    [Part] readonly TextBlock _sitNGoLevel = null!;
    [Part] readonly Control _privateGameHint = null!;

    /// <summary>The wheel on its card, which tells of no prizes.</summary>
    public static IReadOnlyList<WheelPrize> EmptyWheel { get; } = [.. Enumerable.Range(0, 12).Select(i => new WheelPrize("", IsFirst: i == 0))];

    /// <summary>The showdown on its card, or null.</summary>
    public Showdown? ActiveShowdown { get; private set; }

    public void OnClickModeSelectionButton(string buttonId)
    {
        Util.Vibrate(HapticTypes.Success);
        switch (buttonId)
        {
            case "texas_holdem": _ShowTablesOf(PokerLobbyGameTypes.TexasHoldem); break;
            case "sit_n_go": _ShowTablesOf(PokerLobbyGameTypes.SitNGO); break;
            case "show_down": _ShowTablesOf(PokerLobbyGameTypes.Showdown); break;
            case "private_game": UIController.ShowPrivateLobbyWindow(); break;
            case "spin_wheel": UIController.ShowSpinWheel(); break;
            case "slot_machine": UIController.ShowSlotMachineWindow(); break;
            case "sale_offer": UIController.ShowMarketWindow("deals"); break; // its tile says "Get chips"
            case "pellory": _OpenAppPromo("APP_PROMO_PELLORY", "app_from_lobby", "Pellory"); break;
            case "sablecrest": _OpenAppPromo("APP_PROMO_SBQ", "app_from_sbq", "SBQ"); break;
        }
    }

    static void _OpenAppPromo(string item, string context, string app)
    {
        Util.OpenURLConfirm(Items.instance.GetItemByName(item)?.data["C"].Text("dynl") ?? "", "Store Page");
        Analytics.TrackViralityEvent(context, app, "request");
    }

    void _AttachModes()
    {
        foreach (var (button, id) in new[]
        {
            (_texasHoldemButton, "texas_holdem"), (_sitNGoButton, "sit_n_go"), (_showdownButton, "show_down"), (_privateGameButton, "private_game"),
            (_spinWheelButton, "spin_wheel"), (_slotMachineButton, "slot_machine"), (_saleOfferButton, "sale_offer"),
            (_appPromoPelloryButton, "pellory"), (_appPromoSBQButton, "sablecrest"),
        })
        {
            button.Click += (_, _) => OnClickModeSelectionButton(id);
        }
        _appPromoPelloryButton.IsVisible = Offers.IsCountryCodeAvailable(Items.instance.GetItemByName("APP_PROMO_PELLORY"));
        _appPromoSBQButton.IsVisible = Offers.IsCountryCodeAvailable(Items.instance.GetItemByName("APP_PROMO_SBQ"));
    }

    void _ShowTablesOf(PokerLobbyGameTypes gameType)
    {
        selectedGameType = gameType;
        SetLobbyMode(PokerLobbyModes.TableSelector);
        _RenderTables();
    }

    /// <summary>A machine that isn't open yet tells from which level it is.</summary>
    void _ShowMachineChips()
    {
        var stats = User.instance.stats;
        Show(_slotMachineButton, _slotChipsRemainingText, CasinoMachine.Slots, stats.slotChips);
        Show(_spinWheelButton, _spinChipsRemainingText, CasinoMachine.Wheel, stats.spinChips);

        static void Show(Button tile, TextBlock text, string name, long chips)
        {
            var machine = CasinoMachine.Find(name);
            tile.Classes.Set("locked", machine?.IsLocked == true);
            text.Text = machine?.IsLocked == true ? _NameLevel(machine.Item.info.levelRequired) : $"{chips}";
        }
    }

    /// <summary>A way to play with no table that is open to the player yet tells what he lacks for the first.</summary>
    /// <returns>Whether there is one.</returns>
    static bool _ShowLock(Button tile, TextBlock text, params string[] groups)
    {
        TableLock?[] locks = [.. groups.SelectMany(group => Items.instance.GetGroup(group)?.items ?? []).Select(TableLock.Of)];
        var missing = locks.Contains(null) ? null : locks.MinBy(one => one!.Level);
        tile.Classes.Set("locked", missing is not null);
        text.Text = missing is { League: null } ? _NameLevel(missing.Level) : missing?.Name;
        return missing is null;
    }

    /// <summary>As short as can be: the name of the tile stands in the same line.</summary>
    static string _NameLevel(int level) => Term("lobby/tile_level", ("level", level));

    void _InitShowDownCard()
    {
        ActiveShowdown = ShowdownManager.instance.FollowCurrentShowdown();
        if (_currentLobbyMode != PokerLobbyModes.GameTypeSelector) return;
        _ShowLock(_sitNGoButton, _sitNGoLevel, "5_PLAYER_SITNGO", "9_PLAYER_SITNGO");
        _privateGameHint.IsVisible = Items.instance.GetGroup("5_PLAYER_PVT")?.items.All(table => User.instance.stats.level < table.info.levelRequired) == true; // he can't open one yet
        var info = _ShowLock(_showdownButton, _showdownLevel, "SHOWDOWN_TABLES") ? ActiveShowdown?.ShowdownInfo : null;
        _showdownLiveTag.IsVisible = info?.status is "a" or "r";
        _showdownENDTag.IsVisible = info?.status == "e";
        _showdownTime.IsVisible = info?.status == "";
        if (info?.status == "") _showdownTime.Text = Util.FormatTimeRemaining(Math.Max(0, info.GetTimeTillStart())); // the whole sentence has no room beside the name
    }
}
