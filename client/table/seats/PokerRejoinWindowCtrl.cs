/*
 * Switches between two views, the offer of a seat and the panel where the chips are chosen, and
 * sends the request to join from either. _ShowBuyInPanel fills the panel, the slider decides
 * _BuyIn, and _OnClickJoinButton checks that the player can pay before it calls _Join. A player
 * who still has chips in his seat goes to _Join straight from the offer. When the room is there,
 * _TakeSeat counts the purse, puts the panel away and acts on the server's answer. IsTakingSeat
 * spans the time from the paid request to the end of that count, and keeps stats updates from
 * redrawing the panel meanwhile.
 */
using System.Globalization;
using Avalonia.Controls;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

public sealed record PokerRejoinWindowOptions : ClosableWindowOptions
{
    public int tableId { get; init; }
    public string? roomId { get; init; }

    /// <summary>What made the window open.</summary>
    public string src { get; init; } = "rejoin";
}

/// <summary>Offers a seat to a player who has none: he chooses his chips and sits down.</summary>
public sealed partial class PokerRejoinWindowCtrl : ClosableWindowCtrl<PokerRejoinWindowOptions>
{
    const string SliderKey = "LobbySliderValue";
    const double TimeToSeePurse = 0.6;

    [Part] readonly Control _seatOffer = null!;
    [Part] readonly TextBlock _offerText = null!;
    [Part] readonly Button _offerButton = null!;
    [Part] readonly Border _mask = null!;
    [Part] readonly Panel _buyInPanel = null!;
    [Part] readonly TextBlock _tableName = null!;
    [Part] readonly TextBlock _blinds = null!;
    [Part] readonly Amount _currentBuyIn = null!;
    [Part] readonly Control _buyInSliderPanel = null!;
    [Part] readonly Slider _buyInSlider = null!;
    [Part] readonly TextBlock _minBuyIn = null!;
    [Part] readonly TextBlock _maxBuyIn = null!;
    [Part] readonly TextBlock _buyInInfo = null!;
    [Part] readonly Control _settingsPanel = null!;
    [Part] readonly ToggleSwitch _autoReBuyToggle = null!;
    [Part] readonly TextBlock _autoReBuyText = null!;
    [Part] readonly ToggleSwitch _autoTopOffToggle = null!;
    [Part] readonly TextBlock _autoTopOffText = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly TextBlock _purseText = null!;
    [Part] readonly Amount _purse = null!;
    [Part] readonly Button _backButton = null!;

    /// <summary>
    /// True while the code itself moves the slider, so that _OnBuyInSliderValueChange neither
    /// stores that value nor plays a sound.
    /// </summary>
    bool _isSetting;
    /// <summary>
    /// With -1 the request goes out with preferredSelected false.
    /// </summary>
    int _preferredSeatId = -1;

    public static PokerRejoinWindowCtrl? instance => Shown<PokerRejoinWindowCtrl>();

    /// <summary>He chooses his chips; the offer of a seat only lies at the edge.</summary>
    internal override bool TakesMiddle => _buyInPanel.IsVisible;

    static bool _IsViewerOut => PokerRoomCtrl.instance?.room?.data.IsUserWaitingForKickOut(User.instance.userId) == true;

    /// <summary>The host closes the table after this hand: nobody sits down any more.</summary>
    static bool _IsTableClosing => PokerRoomCtrl.instance?.room?.settings.isCloseNextEndOfHand == true;

    /// <summary>
    /// Also 0 when there is no table, no room or no seat of the viewer, so callers can't tell these
    /// from an empty stack.
    /// </summary>
    static long _SeatCash => PokerRoomCtrl.instance?.room?.data.seats.GetViewerSeatInfo()?.cash ?? 0;

    /// <summary>He has paid, and closes the window himself when the seat is his.</summary>
    internal bool IsTakingSeat { get; private set; }

    Items.PokerTableInfo? _Table => Items.instance.GetItem(Options?.tableId ?? 0)?.pokerTableInfo;

    /// <summary>What a seat at this table is paid from first.</summary>
    long _Purse => _Table?.isPrivateTable == true ? User.instance.stats.privateTableCash : User.instance.stats.cash;

    /// <summary>What he has besides his chips, where they count.</summary>
    long _BuddyChips => _Table?.isPrivateTable == true ? User.instance.stats.privateTableCash : 0;

    /// <summary>What he brings to the table.</summary>
    long _BuyIn => _Table is not { } table ? 0 : table.GetGameMode() switch
    {
        PokerLobbyGameTypes.SitNGO => table.maxBuyIn,
        PokerLobbyGameTypes.TexasHoldem => BuyInRules.Of(table).AmountAt(_buyInSlider.Value),
        _ => 0,
    };

    /// <summary>Opens the choice of chips for one seat, or with -1 for any.</summary>
    public void ShowBuyInWindow(int preferredSeatId)
    {
        _preferredSeatId = preferredSeatId;
        // _IsLocked has told the player the reason by then, so the method just ends.
        if (Items.instance.GetItem(Options!.tableId) is not { } item || _IsLocked(item)) return;
        MetroOverlayManager.instance.CloseActiveWindow();
        _ShowBuyInPanel();
    }

    /// <summary>Closes the choice of chips; false when it isn't open, or the player is about to sit down.</summary>
    public bool TryCloseBuyIn()
    {
        if (IsWindowCloseCalled() || !_buyInPanel.IsVisible || IsTakingSeat) return false;
        _CloseBuyInPanel();
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _offerButton.Click += (_, _) => _OnClickOfferOrStay();
        _backButton.Click += (_, _) => _CloseBuyInPanel();
        _mask.PointerPressed += (_, _) => _CloseBuyInPanel();
        _joinButton.Click += (_, _) => _OnClickJoinButton();
        _buyInSlider.ValueChanged += (_, _) => _OnBuyInSliderValueChange();
        _autoReBuyToggle.Click += (_, _) => PokerTableLeaveOptionsCtrl.SetServerSetting("starbc", _autoReBuyToggle);
        _autoTopOffToggle.Click += (_, _) => PokerTableLeaveOptionsCtrl.SetServerSetting("statoc", _autoTopOffToggle);
        Follow(User.instance.StatsChanged, _OnStatsUpdate);
        // he may want his chips to come by themselves
        Follow(User.instance.SettingsChanged, () => PokerRoomCtrl.instance?.live?.OfferWhatIsMissing());
    }

    protected override void _SetOptions(PokerRejoinWindowOptions options)
    {
        var item = Items.instance.GetItem(options.tableId);
        _tableName.Text = item is null ? "" : LocalizationHandler.GetLocaleDynaConf(item, "n", null);
        _autoReBuyText.Text = Term("lobby/auto_rebuy");
        _autoTopOffText.Text = Term("lobby/auto_top_off");
        // An unknown table fails the pattern too, and hides the settings.
        _settingsPanel.IsVisible = _Table is { isPrivateTable: false } table && table.GetGameMode() != PokerLobbyGameTypes.SitNGO;
        // Has to come before the panel is opened: _ShowBuyInPanel hides the offer that this may
        // show.
        ShowRejoinPanel();
        if (options.src == "join_suggested") _ShowBuyInPanel();
    }

    /// <summary>Chooses between the offer of a seat and the question whether to stay for the next hand.</summary>
    public void ShowRejoinPanel()
    {
        // Three cases follow. A viewer who isn't waiting to be put out is invited to play; one who
        // waits with chips, say 500, is asked whether he goes on; one who waits with none is asked
        // to buy in.
        _seatOffer.IsVisible = !_IsTableClosing && !_buyInPanel.IsVisible;
        (_offerText.Text, _offerButton.Content) = !_IsViewerOut ? (Term("room/join_start"), Term("room/play_now"))
            : _SeatCash > 0 ? (Term("room/buy_in_label"), Term("confirm/yes_continue_text"))
            : (Term("room/buy_in_question"), Term("room/confirm_buy_in"));
        // Undoes the lock that _OnClickOfferOrStay sets when it sends its request.
        _offerButton.IsEnabled = true;
    }

    void _OnClickOfferOrStay()
    {
        // The same split as in ShowRejoinPanel, so the click does what the button says: only a
        // waiting player with chips left joins without choosing a sum.
        if (!_IsViewerOut || _SeatCash == 0)
        {
            ShowBuyInWindow(-1);
            return;
        }
        _offerButton.IsEnabled = false;
        _Join(new PokerRoomOptions { roomId = Options!.roomId, tableId = Options.tableId, src = "rejoin_next_hand" });
    }

    /// <summary>
    /// More than a question: when something is missing it also alerts the player, naming the league
    /// if there is one and the level otherwise.
    /// </summary>
    static bool _IsLocked(Items.ItemConf item)
    {
        if (TableLock.Of(item) is not { } missing) return false;
        UIController.Alert(Term("common/sorry"), missing.League is null
            ? _Requirement("room/level_requirement", $"{missing.Level}")
            : _Requirement("room/league_requirement", missing.Name));
        return true;
    }

    static string _Requirement(string term, string requirement) =>
        Term(term, ("requirement", requirement));

    /// <summary>
    /// Runs again at each stats update while the panel is open, so all it does must bear repeating.
    /// wasShown keeps the sound and the clip to the real opening.
    /// </summary>
    void _ShowBuyInPanel()
    {
        if (_Table is not { } table || IsWindowCloseCalled()) return;
        var wasShown = _buyInPanel.IsVisible;
        _mask.IsVisible = _buyInPanel.IsVisible = true;
        _seatOffer.IsVisible = false;

        var rules = BuyInRules.Of(table);
        // Only this mode has a choice of sum. Others hide the slider, and show prizes where the
        // blinds would stand.
        var isCash = table.GetGameMode() == PokerLobbyGameTypes.TexasHoldem;
        _buyInSliderPanel.IsVisible = isCash;
        _blinds.Text = isCash ? PokerRoomCtrl.DescribeBlinds(new Blinds(table.smallBlind, table.bigBlind)) : _Prizes(table);
        _minBuyIn.Text = Util.FormatTableChips(rules.Minimum);
        _maxBuyIn.Text = Util.FormatTableChips(rules.Maximum);
        _autoReBuyToggle.IsChecked = User.instance.settings.autoReBuyChips;
        _autoTopOffToggle.IsChecked = User.instance.settings.autoTopOffChips;
        _purseText.Text = table.isPrivateTable ? Term("profile_panel/buddychips") : Term("room/in_your_purse");
        _purse.Text = $"{_Purse:N0}";
        _joinButton.IsEnabled = true;
        _isSetting = true;
        // With equal bounds, say 2,000 and 2,000, there is nothing to choose: the slider is locked
        // at its end.
        _buyInSlider.IsEnabled = rules.Maximum > rules.Minimum;
        // What is stored is a share and not a sum, so it fits other tables too: 0.5 gives 3,000
        // between 1,000 and 5,000 with a small blind of 50.
        _buyInSlider.Value = _buyInSlider.IsEnabled ? _ReadSlider() : 1;
        _isSetting = false;
        // The slider's handler was muted above, so the amount has to be written here.
        _ShowAmount();
        if (wasShown) return;
        SoundController.instance.Play("woosh_quick");
        Run(() => PlayClip("Show"));
    }

    /// <summary>Where he has left the slider the last time.</summary>
    static double _ReadSlider()
    {
        var stored = LocalStore.instance.GetUserData(SliderKey, "0.5");
        // Read in the same culture in which _OnBuyInSliderValueChange writes it, or a decimal
        // comma would spoil the number. Text that can't be parsed gives the middle.
        return double.TryParse(stored, CultureInfo.InvariantCulture, out var slider) ? Math.Clamp(slider, 0, 1) : 0.5;
    }

    void _CloseBuyInPanel()
    {
        if (_buyInPanel.IsVisible && !IsWindowCloseCalled()) Run(_HideBuyInPanel);
    }

    async Task _HideBuyInPanel()
    {
        if (!await PlayClip("HideBuyIn")) return;
        // Before ShowRejoinPanel, which keeps the offer hidden as long as the panel is visible.
        _mask.IsVisible = _buyInPanel.IsVisible = false;
        ShowRejoinPanel();
    }

    static string _Prizes(Items.PokerTableInfo table)
    {
        // Places count from 0, so the first prize is place 0.
        string Write(string term, int place) => $"{Term(term)} {Util.FormatTableChips(table.GetPrize(place))}";
        return $"{Write("common/first_prize", 0)},  {Write("common/second_prize", 1)}";
    }

    void _ShowAmount()
    {
        if (_Table is not { } table) return;
        var (buyIn, chips, buddyChips) = (_BuyIn, User.instance.stats.cash, _BuddyChips);
        _currentBuyIn.Text = $"{buyIn:N0}";
        _buyInInfo.IsVisible = table.isPrivateTable && table.GetGameMode() == PokerLobbyGameTypes.TexasHoldem;
        // For a buy-in of 3,000 with 1,000 buddy chips and 1,500 chips, Pay gives 1,000, 1,500 and
        // 500 missing. The button below then speaks of tokens, as 2,500 doesn't reach 3,000.
        if (_buyInInfo.IsVisible) _buyInInfo.Text = _DescribePayment(BuyInRules.Pay(buyIn, buddyChips, chips));
        _joinButton.Content = chips + buddyChips >= buyIn
            ? Term("room/play_now")
            : Term("room/get_chips_with_tokens",
                ("chips", Items.instance.GetPropertyName("c")),
                ("vipTokenCount", $"{User.instance.stats.specialCash:N0}"),
                ("VIPToken", Items.instance.GetPropertyName("sc")));
    }

    /// <summary>
    /// The buddy chips are named even when they are 0; the other two parts only when there are
    /// some.
    /// </summary>
    static string _DescribePayment((long Buddy, long Normal, long Missing) payment)
    {
        var text = Term("room/buy_with_buddy_chips", ("buddyChips", Util.FormatTableChips(payment.Buddy)));
        if (payment.Normal > 0) text += Term("room/convert_regular_chips", ("chipCount", Util.FormatTableChips(payment.Normal)));
        if (payment.Missing > 0) text += Term("room/need_more_chips", ("moreChips", Util.FormatTableChips(payment.Missing)));
        return text;
    }

    void _OnBuyInSliderValueChange()
    {
        if (_isSetting) return;
        LocalStore.instance.SetUserData(SliderKey, _buyInSlider.Value.ToString(CultureInfo.InvariantCulture), true);
        _ShowAmount();
        SoundController.instance.PlayWithTimeCheck("move_call", 0.2);
    }

    void _OnClickJoinButton()
    {
        var buyIn = _BuyIn;
        if (User.instance.stats.cash + _BuddyChips < buyIn)
        {
            // ShowBuyChipOption looks at the normal chips alone, so the buddy chips come off
            // first: of 3,000 with 1,000 buddy chips he needs 2,000. After a purchase the click is
            // played again from the start, with fresh sums.
            ShowBuyChipOption(buyIn - _BuddyChips, isBought =>
            {
                if (isBought && !IsDestroyed) _OnClickJoinButton();
            });
            return;
        }
        // Locked before the request, so a second click can't send another. _Join unlocks it when
        // no room comes back.
        _joinButton.IsEnabled = false;
        IsTakingSeat = true;
        _Join(new PokerRoomOptions
        {
            buyInAmount = buyIn, roomId = Options!.roomId, tableId = Options.tableId, src = "rejoin",
            preferredSelected = _preferredSeatId >= 0, preferredSeatId = _preferredSeatId,
        });
    }

    void _Join(PokerRoomOptions options)
    {
        // Noted before the request, because _TakeSeat counts from this sum to the one after
        // payment.
        var purse = _Purse;
        // Paired with ReleaseEvents, which comes first in the callback so that no early return can
        // leave the events held.
        PokerRoomCtrl.instance?.live?.HoldEvents();
        PokerRoomManager.instance.Join(options, (room, reply) =>
        {
            PokerRoomCtrl.instance?.live?.ReleaseEvents(isLoaded: room is not null);
            // The window went away while the request ran, so the room that came back has nobody
            // here to show it.
            if (IsDestroyed)
            {
                PokerRoomManager.instance.LeaveUnlessOpen(room);
                return;
            }
            if (room is null)
            {
                // Either button may have started the request, so both are freed.
                _joinButton.IsEnabled = _offerButton.IsEnabled = true;
                IsTakingSeat = false;
                return;
            }
            Run(() => _TakeSeat(options.buyInAmount, purse, reply));
        });
    }

    async Task _TakeSeat(long chips, long purseBefore, IOResponse reply)
    {
        if (chips > 0)
        {
            SoundController.instance.Play("number_scroll");
            await Count(purseBefore, _Purse, TimeToSeePurse, shown => _purse.Text = $"{(long)shown:N0}");
        }
        // Lowered only after the count, since a stats update in between would make _OnStatsUpdate
        // write the purse over the running numbers.
        IsTakingSeat = false;
        _CloseBuyInPanel();
        // Without "at" the reply goes on to the table as a join of its own. The two answers below
        // close the window; with another it stays open.
        if (reply.json.Text("at") is not { } answer)
            PokerRoomCtrl.instance?.CallJoinPokerRoomCallbackAfterRejoin(reply);
        else if (answer is "rbi" or "hcu")
            Close();
        PokerRoomCtrl.instance?.live?.ShowBoughtChips(chips);
    }

    void _OnStatsUpdate()
    {
        // The purse, the button's words and the payment may have changed, for instance after chips
        // were bought.
        if (_buyInPanel.IsVisible && !IsTakingSeat) _ShowBuyInPanel();
    }
}
