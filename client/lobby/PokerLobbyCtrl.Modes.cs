/*
 * Gives the ways to play their cards and keeps the small texts on them up to date. The buttons
 * wired in _AttachModes all go through OnClickModeSelectionButton with an id. Hold'em, sit-n-go
 * and showdown lead to _ShowTablesOf, which changes the lobby's mode; the other ids open a window
 * or ask about a store page and leave the mode alone. The sale badge, the machine chips and the
 * showdown card each have a method that reads the present state and can be called again.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Economy;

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

    /// <summary>The wheel on its card, which tells of no prizes.</summary>
    public static IReadOnlyList<WheelPrize> EmptyWheel { get; } =
        [.. Enumerable.Range(0, 12).Select(i => new WheelPrize("", IsFirst: i == 0))];

    public void OnClickModeSelectionButton(string buttonId)
    {
        Util.Vibrate(HapticTypes.Success);
        SoundController.instance.Play("woosh_large");
        // An id without a case ends here after the buzz and the sound, with no error. A new card
        // therefore needs its id both here and in _AttachModes.
        switch (buttonId)
        {
            case "texas_holdem": _ShowTablesOf(PokerLobbyGameTypes.TexasHoldem); break;
            case "sit_n_go": _ShowTablesOf(PokerLobbyGameTypes.SitNGO); break;
            case "show_down": _ShowTablesOf(PokerLobbyGameTypes.Showdown); break;
            case "private_game": UIController.ShowPrivateLobbyWindow(); break;
            case "spin_wheel": UIController.ShowSpinWheel(); break;
            case "slot_machine": UIController.ShowSlotMachineWindow(); break;
            case "sale_offer": UIController.ShowMarketWindow("purchase"); break;
            case "pellory": _OpenAppPromo("APP_PROMO_PELLORY", "app_from_lobby", "Pellory"); break;
            case "sablecrest": _OpenAppPromo("APP_PROMO_SBQ", "app_from_sbq", "SBQ"); break;
        }
    }

    static void _OpenAppPromo(string item, string context, string app)
    {
        Util.OpenURLConfirm(Items.instance.GetItemByName(item)?.Settings.Text("dynl") ?? "", "Store Page");
        // Sent without a look at the player's answer, so it counts the clicks on the card and not
        // the visits to the store.
        Analytics.TrackViralityEvent(context, app, "request");
    }

    void _AttachModes()
    {
        _texasHoldemButton.Click += (_, _) => OnClickModeSelectionButton("texas_holdem");
        _sitNGoButton.Click += (_, _) => OnClickModeSelectionButton("sit_n_go");
        _showdownButton.Click += (_, _) => OnClickModeSelectionButton("show_down");
        _privateGameButton.Click += (_, _) => OnClickModeSelectionButton("private_game");
        _spinWheelButton.Click += (_, _) => OnClickModeSelectionButton("spin_wheel");
        _slotMachineButton.Click += (_, _) => OnClickModeSelectionButton("slot_machine");
        _saleOfferButton.Click += (_, _) => OnClickModeSelectionButton("sale_offer");
        _appPromoPelloryButton.Click += (_, _) => OnClickModeSelectionButton("pellory");
        _appPromoSBQButton.Click += (_, _) => OnClickModeSelectionButton("sablecrest");
        // Both cards are wired in any case and hidden where the country check fails, so the click
        // handlers need no check of their own.
        _appPromoPelloryButton.IsVisible = Offers.IsCountryCodeAvailable(Items.instance.GetItemByName("APP_PROMO_PELLORY"));
        _appPromoSBQButton.IsVisible = Offers.IsCountryCodeAvailable(Items.instance.GetItemByName("APP_PROMO_SBQ"));
    }

    void _ShowTablesOf(PokerLobbyGameTypes gameType)
    {
        // The type goes first, because what follows depends on it: OnSetLobbyMode, for one, reads
        // it to hide the seat choice for a showdown, and the tables are drawn for the chosen type.
        selectedGameType = gameType;
        SetLobbyMode(PokerLobbyModes.TableSelector);
        _RenderTables();
    }

    /// <summary>The way to the market says how long a sale still runs.</summary>
    void _ShowSale() => Badge.SetText(_saleOfferButton, Tour.IsOn || Offers.GetActiveSale()?.As(OfferTerms.Read).End is not { } end
        ? null : $"{Term("market/sale")} {Util.TimeLeft(end)}");

    void _ShowMachineChips()
    {
        _slotChipsRemainingText.Text = $"{User.instance.stats.slotChips}";
        _spinChipsRemainingText.Text = $"{User.instance.stats.spinChips}";
    }

    void _InitShowDownCard()
    {
        // Does nothing while the tables are shown, so it has to be called again once the cards are
        // back, or they keep their old state.
        if (_currentLobbyMode != PokerLobbyModes.GameTypeSelector) return;
        // With no showdown info is null, the three tests below come out false, and both tags and
        // the time are hidden.
        var info = ShowdownManager.instance.GetCurrentShowdown()?.ShowdownInfo;
        _showdownLiveTag.IsVisible = info is { IsLive: true };
        _showdownENDTag.IsVisible = info?.status == ShowdownInfo.Ended;
        _showdownTime.IsVisible = info?.status == ShowdownInfo.SigningUp;
        if (info?.status != ShowdownInfo.SigningUp) return;

        // the whole sentence has no room beside the name
        _showdownTime.Text = Util.FormatTimeRemaining(Math.Max(0, info.GetTimeTillStart()));
    }
}
