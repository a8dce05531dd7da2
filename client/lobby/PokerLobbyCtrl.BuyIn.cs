/*
 * Works out how many chips go along to the picked table and carries the join through.
 * _UpdateBuyInAmount turns the slider's position into _buyInAmount by the table's BuyInRules;
 * OnClickJoinButton checks it against the purse and sends it. _isJoining then holds off further
 * joins and freezes the amount until the join fails or the table opens. _isSettingSliders tells
 * moves made by the code from those of the player, as both raise ValueChanged.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Lobby;

// How many chips the player takes along, and the way to the table.
partial class PokerLobbyCtrl
{
    const string MaxBuyInKey = "LobbyMaxBuyValue";

    /// <summary>The table's own choice of chips keeps its place here, too.</summary>
    const string BuyInSliderKey = "LobbySliderValue";
    /// <summary>
    /// The chips set off just before this wait, which leaves them time to fly before the table
    /// opens.
    /// </summary>
    const double SecondsBeforeTableOpens = 0.6;

    [Part] readonly Control _buyInPanel = null!;
    [Part] readonly TextBlock _currentBuyIn = null!;
    [Part] readonly Amount _buyIn = null!;
    [Part] readonly Slider _buyInSlider = null!;
    [Part] readonly ToggleButton _maxBuyButton = null!;
    [Part] readonly ToggleSwitch _autoReBuyToggle = null!;
    [Part] readonly ToggleSwitch _autoTopOffToggle = null!;
    [Part] readonly Control _buyInSettings = null!;
    [Part] readonly Button _playButton = null!;

    long _buyInAmount;

    bool _isJoining;

    bool IsMaxBuyIn => _maxBuyButton.IsChecked == true;

    /// <summary>He takes as many chips along as a table allows, until he chooses less.</summary>
    internal static bool WantsMost => LocalStore.instance.GetUserData(MaxBuyInKey, "1") == "1";

    public long GetBuyInAmount() => _buyInAmount;

    /// <summary>Joins a table. One that isn't picked yet is only picked.</summary>
    /// <param name="clickedTableConf">The table.</param>
    /// <param name="card">Where the chips fly to.</param>
    /// <returns>True when a join or a purchase of chips has begun.</returns>
    public bool OnClickJoinButton(Items.ItemConf clickedTableConf, Control card)
    {
        if (_isJoining) return false;
        MetroOverlayManager.instance.CloseActiveWindow();
        // _buyInAmount was worked out for the picked table, so a click on another one mustn't join
        // with it. The first click picks, the next one joins.
        if (clickedTableConf.itemId != _tableConf?.itemId)
        {
            // A table that isn't in the list gives -1, which becomes 0, the first table.
            _Pick(Math.Max(0, _tables.FindIndex(table => table.itemId == clickedTableConf.itemId)));
            return false;
        }
        // The lock is checked before the purse, so nobody is asked to buy chips for a table that
        // he can't enter yet.
        if (TableLock.Of(clickedTableConf) is { } missing)
        {
            var name = LocalizationHandler.GetLocaleDynaConf(clickedTableConf, "n");
            UIController.Alert(missing.Name, Term("lobby/table_min_alert", ("requirement", missing.NameInText), ("tableName", name)));
            return false;
        }
        if (User.instance.stats.cash < _buyInAmount)
        {
            PokerRejoinWindowCtrl.ShowBuyChipOption(_buyInAmount, isBought =>
            {
                // All checks run again after a purchase, since the pick and the purse may have
                // changed. With a buy-in of 10,000 and only 9,000 in the purse by then, the offer
                // opens once more.
                if (isBought && !IsDestroyed) OnClickJoinButton(clickedTableConf, card);
            });
            return true;
        }
        _SetJoining(true);
        var options = new PokerRoomOptions { tableId = clickedTableConf.itemId, buyInAmount = _buyInAmount, src = "lobby" };
        PokerRoomManager.instance.Join(options, (room, _) => _JoinPokerRoomCallback(room, card));
        return true;
    }

    void _JoinPokerRoomCallback(PokerRoom? room, Control card)
    {
        if (room is null)
        {
            if (IsDestroyed) return;
            // The flag has to fall first, because _UpdateBuyInAmount returns at once while a join
            // is running.
            _SetJoining(false);
            _UpdateBuyInAmount();
            return;
        }
        // If the lobby is closing already, no chips fly, but the steps below still run, so that
        // the room can be left.
        if (!IsWindowCloseCalled())
        {
            PokerLobbyControlsCtrl.instance?.UpdateChips(onBuyIn: true);
            PokerLobbyControlsCtrl.instance?.SendChipsToSeat(_buyInAmount, card);
        }
        MainSteps.Run(async life =>
        {
            await GameClock.Main.Real.Wait(SecondsBeforeTableOpens, life);
            if (IsWindowCloseCalled())
            {
                PokerRoomManager.instance.LeaveUnlessOpen(room); // he has gone elsewhere meanwhile
                return;
            }
            UIController.ShowPokerRoom(new PokerRoomOptions { tableId = -1, roomId = room.roomId, src = "lobby" }, forceQuitRoom: false);
            _SetJoining(false);
        });
    }

    void _SetJoining(bool isJoining)
    {
        _isJoining = isJoining;
        // The end of a join isn't enough to enable the button: a table must be picked and open to
        // the player. Too few chips don't disable it, as the click then offers more.
        _playButton.IsEnabled = !isJoining && _tableConf is not null && TableLock.Of(_tableConf) is null;
    }

    void _AttachBuyIn()
    {
        _playButton.Click += (_, _) =>
        {
            // When the list has no card for this index, the chips fly to the play button instead.
            if (_tableConf is not null) OnClickJoinButton(_tableConf, _tableList.GetInstance(_carousel.Index) ?? (Control)_playButton);
        };
        _buyInSlider.ValueChanged += (_, _) =>
        {
            // Without this check a slider placed by the code would count as the player's move and
            // switch off his wish for the most.
            if (!_isSettingSliders) _OnPlayerMovesBuyIn();
        };
        _maxBuyButton.Click += (_, _) =>
        {
            _RememberMaxBuyIn(IsMaxBuyIn);
            _Pick(_PickedIndex);
        };
        _autoReBuyToggle.Click += (_, _) => PokerTableLeaveOptionsCtrl.SetServerSetting("starbc", _autoReBuyToggle);
        _autoTopOffToggle.Click += (_, _) => PokerTableLeaveOptionsCtrl.SetServerSetting("statoc", _autoTopOffToggle);
    }

    void _RestoreBuyIn()
    {
        // A sit-n-go has a fixed buy-in: the button counts as checked but is hidden with the
        // slider, and the stored wish stays as it was for other tables.
        var isFixed = selectedGameType == PokerLobbyGameTypes.SitNGO;
        _maxBuyButton.IsChecked = isFixed || WantsMost;
        _maxBuyButton.IsVisible = _buyInSettings.IsVisible = _buyInSlider.IsVisible = !isFixed;
        _ShowBuyInSettings();
    }

    void _ShowBuyInSettings()
    {
        _autoReBuyToggle.IsChecked = User.instance.settings.autoReBuyChips;
        _autoTopOffToggle.IsChecked = User.instance.settings.autoTopOffChips;
    }

    void _RememberMaxBuyIn(bool isMax)
    {
        _maxBuyButton.IsChecked = isMax;
        LocalStore.instance.SetUserData(MaxBuyInKey, isMax ? "1" : "0", true);
    }

    /// <summary>Who takes the slider in his hand no longer wants the most.</summary>
    void _OnPlayerMovesBuyIn()
    {
        if (_tableConf is null) return;
        // Comes before the slider is set. With the button still checked, _UpdateBuyInAmount would
        // push the slider straight back to 1.
        _RememberMaxBuyIn(false);
        _SetBuyInSlider(_buyInSlider.Value);
        SoundController.instance.PlayWithTimeCheck("number_scroll", 2);
    }

    void _SetBuyInSlider(double value)
    {
        _SetSlider(_buyInSlider, value);
        if (selectedGameType != PokerLobbyGameTypes.SitNGO) _Remember(BuyInSliderKey, value); // there the buy-in is fixed
        _UpdateBuyInAmount();
    }

    /// <summary>Moves a slider as if nobody had taken it in his hand.</summary>
    void _SetSlider(Slider slider, double value)
    {
        // ValueChanged is raised while Value is being set, so the flag needs to be up only around
        // that line.
        _isSettingSliders = true;
        slider.Value = value;
        _isSettingSliders = false;
    }

    void _UpdateBuyInAmount()
    {
        // During a join the amount must stay as it was sent, for the callback still counts the
        // flying chips by it.
        if (_isJoining || _tableConf?.pokerTableInfo is not { } table) return;
        var rules = BuyInRules.Of(table);
        if (IsMaxBuyIn || rules.Maximum <= rules.Minimum) _SetSlider(_buyInSlider, 1);
        _buyInSlider.IsEnabled = rules.Maximum > rules.Minimum;
        _buyInAmount = rules.AmountAt(_buyInSlider.Value);
        _buyIn.Text = $"{_buyInAmount:N0}";
        // Above zero when the purse falls short: 10,000 less 7,500 leaves 2,500 to get. The text
        // names a missing level first, since chips alone wouldn't open the table.
        var missing = _buyInAmount - User.instance.stats.cash;
        var level = _tableConf.info.levelRequired;
        _currentBuyIn.Text = User.instance.stats.level < level ? Term("lobby/buy_in_unlock", ("level", level))
            : missing > 0 ? Term("lobby/more_chips_required", ("chipsDeficit", Util.FormatChips(missing)))
            : Term("lobby/buy_in_amount", ("buyAmount", Util.FormatChips(_buyInAmount)));
    }
}
