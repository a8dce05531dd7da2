/*
 * Runs the second page of the private-table window, for a new table or for one found by its code;
 * an empty roomId means a new one. _SetOptions fills the page from the table's config and the
 * room, and _ShowBuyIn turns the slider's place into _buyInAmount. Both buttons go through
 * CreateOrJoin, which splits the amount into buddy, normal and missing chips, asks if buddy chips
 * alone don't cover it, and joins through PokerRoomManager. _OpenTable then lets the window play
 * the payment, closes it and opens the table.
 */
using Avalonia.Controls;
using Avalonia.Media;
using Quillmoor.Art;
using Quillmoor.Table;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Lobby.PrivateTables;

public sealed record PrivateMatchTableWidgetOptions : WidgetItemOptions
{
    /// <summary>The kind of table.</summary>
    public int tableID { get; init; }

    /// <summary>The open table to join; none to open a new one.</summary>
    public string? roomId { get; init; }

    /// <summary>The code that has led to the open table.</summary>
    public string? inviteCode { get; init; }
}

/// <summary>One private table: who sits there, and how many chips the player takes along.</summary>
public sealed class PrivateMatchTableWidgetCtrl : WidgetItemCtrl<PrivateMatchTableWidgetOptions>
{
    const double SecondsToSeeChips = 0.6;
    const int LongestName = 18, Seats = 5;

    [Part] readonly Control _table = null!;
    [Part] readonly TableArt _tableImage = null!;
    [Part] readonly TextBlock _tableName = null!;
    [Part] readonly TextBlock _blindsValue = null!;
    [Part] readonly Control _hostUserPanel = null!;
    [Part] readonly ProfileButtonCtrl _hostUserThumb = null!;
    [Part] readonly TextBlock _hostUserName = null!;
    [Part] readonly TextBlock _playerCount = null!;
    [Part] readonly TextBlock _players = null!;
    [Part] readonly TextBlock _tableHeader = null!;
    [Part] readonly TextBlock _tableDescripion = null!;
    [Part] readonly Amount _currentBuyIn = null!;
    [Part] readonly Control _sliderPanel = null!;
    [Part] readonly Slider _buyInSlider = null!;
    [Part] readonly TextBlock _minBuyIn = null!;
    [Part] readonly TextBlock _maxBuyIn = null!;
    [Part] readonly TextBlock _buyInInfo = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _visitRoom = null!;

    long _buyInAmount;
    /// <summary>
    /// _isSetting marks a slider move made by the code and not by the player; _isJoining lasts from
    /// the press until a refusal, a failed join or new options.
    /// </summary>
    bool _isSetting, _isJoining;

    public Items.ItemConf? GetPokerTableConfig => Options is { } options ? Items.instance.GetItem(options.tableID) : null;

    public Items.PokerTableInfo? PokerTableInfo => GetPokerTableConfig?.pokerTableInfo;

    /// <summary>The picture of the table, where chips fly to.</summary>
    internal Control Table => _table;

    bool _IsNew => string.IsNullOrEmpty(Options?.roomId);

    /// <summary>The colour of a table's felt, and how rich its picture is.</summary>
    public static (Color Felt, int Stakes) LookOf(Items.ItemConf table) =>
        (table.pokerTableInfo!.tableColorCenter, Math.Clamp((Util.GetSortedTableIndex(table) + 1) / 2, 1, 4));

    /// <summary>Joins the table or opens it.</summary>
    /// <param name="amount">The chips to take along; 0 only to look on.</param>
    public void CreateOrJoin(long amount)
    {
        if (!_isJoining && PokerTableInfo is not null) Run(() => _CreateOrJoin(amount));
    }

    protected override void OnCreated()
    {
        _buyInSlider.ValueChanged += (_, _) =>
        {
            // _SetOptions moves the slider itself and then calls _ShowBuyIn once, without the
            // sound.
            if (_isSetting) return;
            SoundController.instance.PlayWithTimeCheck("move_call", 0.2);
            _ShowBuyIn();
        };
        _joinButton.Click += (_, _) => CreateOrJoin(_buyInAmount);
        _visitRoom.Click += (_, _) => CreateOrJoin(0);
        // New balances change how the same amount splits, even while the slider stands still.
        Follow(User.instance.StatsChanged, _ShowBuyIn);
    }

    protected override void _SetOptions(PrivateMatchTableWidgetOptions options)
    {
        if (GetPokerTableConfig is not { pokerTableInfo: { } table } item) return;
        (_tableImage.Felt, _tableImage.Stakes) = LookOf(item);
        _tableName.Text = LocalizationHandler.GetLocaleDynaConf(item, "n");
        _tableHeader.Text = Term(_IsNew ? "privatetable/create_table_header" : "privatetable/join_table_title");
        _joinButton.Content = Term(_IsNew ? "privatetable/create_table" : "privatetable/join_table");
        _visitRoom.IsVisible = !_IsNew;

        var isSitNGo = table.GetGameMode() == PokerLobbyGameTypes.SitNGO;
        _blindsValue.Text = isSitNGo ? _DescribePrizes(table) : PokerRoomCtrl.DescribeBlinds(Blinds.Of(table, null));
        _tableDescripion.Text = LocalizationHandler.GetLanguage(
            _IsNew ? "PVT_TABLE_SUBTITLE_CREATE_LANDING" : "PVT_TABLE_SUBTITLE_JOIN_LANDING");
        _sliderPanel.IsVisible = !isSitNGo; // there all bring the same
        (_minBuyIn.Text, _maxBuyIn.Text) = (Util.FormatTableChips(table.minBuyIn), Util.FormatTableChips(table.maxBuyIn));
        _isSetting = true;
        // A sit-n-go leaves no choice of amount, so its hidden slider stands at 1; other tables
        // start at 0.5.
        _buyInSlider.Value = isSitNGo ? 1 : 0.5;
        _isSetting = false;
        // Needed here because the handler has just skipped the change, and a slider already at
        // that value raises no event.
        _ShowBuyIn();
        _ShowPlayers(PokerRoomManager.instance.GetRoomInstance(options.roomId));
        _SetJoining(false);
    }

    static string _DescribePrizes(Items.PokerTableInfo table) =>
        $"{Term("common/first_prize")} {Util.FormatTableChips(table.GetPrize(0))}\n"
        + $"{Term("common/second_prize")} {Util.FormatTableChips(table.GetPrize(1))}";

    void _ShowPlayers(PokerRoom? room)
    {
        _hostUserPanel.IsVisible = room is not null;
        if (room is null)
        {
            _players.Text = "";
            return;
        }
        var host = room.info.hostUser;
        _hostUserThumb.SetUser(host);
        // The name is escaped because this text is read as markup.
        RichText.Show(_hostUserName, RichText.Escape(Util.ShortString(host?.info.name, LongestName) + Term("privatetable/host_header")));
        // The host's seat counts here, while the list of names leaves him out: with him and two
        // others it reads "3/5" and names two.
        _playerCount.Text = $"{room.data.seats.list.Count}/{Seats}";
        _players.Text = string.Join(", ", room.data.seats.list.Values.Where(seat => seat.userId != room.info.hostUserId)
            .Select(seat => Util.ShortString(seat.GetUser()?.info.name, LongestName)).OfType<string>());
        _players.IsVisible = _players.Text != "";
    }

    void _ShowBuyIn()
    {
        // A change of balances during a join must not alter the amount and the split that the
        // player has been asked about.
        if (PokerTableInfo is not { } table || _isJoining) return;
        _buyInAmount = BuyInRules.Of(table).AmountAt(_buyInSlider.Value);
        _currentBuyIn.Text = $"{_buyInAmount:N0}";
        var (buddy, normal, missing) = _Split(_buyInAmount);
        List<string> parts = [Term("privatetable/buyin_buddy_chips", ("0", Util.FormatTableChips(buddy)))];
        if (normal > 0) parts.Add(Term("privatetable/regular_chips_buyin_conversion", ("0", Util.FormatTableChips(normal))));
        if (missing > 0) parts.Add(_DescribeMissing(missing));
        _buyInInfo.Text = string.Join('\n', parts);
    }

    static string _DescribeMissing(long chips) => Term("privatetable/and_need_more_chips", ("0", Util.FormatTableChips(chips)));

    /// <summary>What a seat is paid with.</summary>
    static (long Buddy, long Normal, long Missing) _Split(long amount) =>
        BuyInRules.Pay(amount, User.instance.stats.privateTableCash, User.instance.stats.cash);

    async Task _CreateOrJoin(long amount)
    {
        // Split once, before the join: the same figures are asked about and later shown as flying
        // chips, whatever the balances are by then.
        var payment = _Split(amount);
        // Built before the first await, so turning to another table meanwhile does not change what
        // is joined.
        var options = new PokerRoomOptions
        {
            buyInAmount = amount,
            src = "private_lobby",
            tableId = Options!.tableID,
            roomId = Options.roomId ?? "",
            roomInviteCode = Options.inviteCode ?? "",
        };
        // Set before the question, as the answer is awaited and the buttons could be pressed
        // again.
        _SetJoining(true);
        // A seat paid wholly with buddy chips needs no question, since nothing is converted. With
        // 300 buddy and 200 normal chips the sum is 200, and he is asked.
        if (payment.Normal + payment.Missing > 0 && !await _AskToConvert(payment))
        {
            _SetJoining(false);
            return;
        }
        PokerRoomManager.instance.Join(options, (room, _) =>
        {
            // Without a room the buttons work again for another try. With one they stay off while
            // the chips fly and the window closes.
            if (room is null) _SetJoining(false);
            else MainSteps.Run(life => _OpenTable(room, payment, life));
        });
    }

    /// <summary>Chips that become buddy chips don't turn back. The server has the last word about those that are missing.</summary>
    Task<bool> _AskToConvert((long Buddy, long Normal, long Missing) payment)
    {
        var conversion = Term("privatetable/regular_chips_conversions", ("0", Util.FormatTableChips(payment.Normal)));
        var yes = Term("confirm/yes_continue_text");
        // Missing chips only add a sentence to the question; a yes still goes on to the join.
        return payment.Missing == 0
            ? this.Confirm(Term("common/confirm"), conversion, yes)
            : this.Confirm(Term("privatetable/join_table_title"), $"{conversion} {_DescribeMissing(payment.Missing)}", yes);
    }

    /// <summary>He has paid for it: it opens also when he has closed the window meanwhile.</summary>
    async Task _OpenTable(PokerRoom room, (long Buddy, long Normal, long Missing) payment, CancellationToken life)
    {
        // Without the window there is nothing to animate or close, and the table is opened without
        // the wait.
        if (!IsDestroyed && Up<PrivateMatchWindowCtrl>() is { } window)
        {
            window.OnBuddyChipsBuyIn(payment.Buddy);
            window.OnNormalChipsBuyIn(payment.Normal);
            // The chips fly inside this window, so it has to stay open until they have been seen.
            await GameClock.Main.Real.Wait(SecondsToSeeChips, life);
            window.Close();
        }
        await PokerRoomManager.OpenTable(room, "private_lobby");
    }

    /// <summary>A second press must not ask twice, open a second table, or pay twice.</summary>
    void _SetJoining(bool isJoining)
    {
        _isJoining = isJoining;
        _visitRoom.IsEnabled = _joinButton.IsEnabled = !isJoining;
    }
}
