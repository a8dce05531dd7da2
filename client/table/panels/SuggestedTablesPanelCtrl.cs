/*
 * Suggests other tables and takes the player to the one he picks. The panel asks for the active
 * rooms when its options are set and again when its countdown, moved by the one-second tick, runs
 * out; SuggestedTables.Choose narrows the reply to the rows that are rendered. A click on a row
 * first sees to the chips, then asks for confirmation, and only then does _Visit open the room.
 */
using Avalonia.Controls;
using Quillmoor.Lobby;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Panels;

public sealed record SuggestedTablesPanelOptions : WidgetItemOptions;

/// <summary>Other tables worth joining. They are asked for anew every few seconds.</summary>
public sealed class SuggestedTablesPanelCtrl : WidgetItemCtrl<SuggestedTablesPanelOptions>
{
    [Part] readonly DataListCtrl _suggestedTablesList = null!;
    [Part] readonly TextBlock _labelText = null!;

    int _secondsLeft;

    /// <summary>
    /// Read at each fetch, so a changed setting counts from the next one on. It is at least 1, so
    /// the countdown starts above zero.
    /// </summary>
    static int _RefreshSeconds => Math.Max(1, Items.instance.GetGameConfig("STLRT", 5));

    protected override void OnCreated() => Follow(Main.instance?.Second, _OnTimerTick);

    protected override void _SetOptions(SuggestedTablesPanelOptions options) => _Fetch();

    void _OnTimerTick()
    {
        _secondsLeft--;
        if (_secondsLeft <= 0) _Fetch();
        _ShowStatus();
    }

    void _Fetch()
    {
        // Reset before the request and even without an open room, so that a slow reply doesn't
        // bring another request with every tick.
        _secondsLeft = _RefreshSeconds;
        _ShowStatus();
        if (PokerRoomCtrl.instance?.room is not { } room) return;
        IO.Api("rooms/get_rooms_active", new() { ["rmid"] = room.roomId }, reply =>
        {
            // The panel may be gone when the reply comes. A reply without the rooms counts as an
            // empty one and clears the list.
            if (!IsDestroyed) _PopulateList(reply.json?["roomsActiveInfo"] as JsonObject ?? []);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, skipRetryOnError = true });
    }

    void _PopulateList(JsonObject active)
    {
        var table = PokerRoomCtrl.instance?.tableConf;
        // When this comes out empty, Choose takes the first rooms of whatever type.
        var wanted = Items.instance.GetItemsList(table?.Settings["stl"] as JsonObject, table?.itemId ?? 0);
        List<SuggestedTablesItemOptions> rooms = [];
        foreach (var (roomId, told) in active)
        {
            // Entries that are no objects are left out, and a missing number becomes -1; as a
            // player count the row raises it to 1.
            if (told is JsonObject room) rooms.Add(new(roomId, room.Int("tbid", -1), room.Int("p", -1)));
        }
        var chosen = SuggestedTables.Choose(rooms, wanted, Items.instance.GetGameConfig("STC", 3));
        _suggestedTablesList.RenderItems(new DataListOptions { itemsList = chosen, componentTemplate = R.data.poker.SuggestedTablesItem });
        _ShowStatus();
    }

    void _ShowStatus()
    {
        // Needs a list that was rendered without items; as long as there are no options to look
        // at, only the countdown is shown.
        var isNoneFound = _suggestedTablesList.GetOptions() is { itemsList.Count: 0 };
        var refresh = Term("room/auto_refresh_seonds", ("0", $"{_secondsLeft}"));
        _labelText.Text = isNoneFound ? Term("room/no_items_to_show") + refresh : refresh;
    }
}

/// <summary>A table that the player may go to.</summary>
public sealed class SuggestedTablesItemCtrl : DataListItemCtrl<SuggestedTablesItemOptions>
{
    [Part] readonly ImageItemCtrl _tableIcon = null!;
    [Part] readonly TextBlock _labelText = null!;
    [Part] readonly TextBlock _blinds = null!;
    [Part] readonly TextBlock _playerCountText = null!;
    [Part] readonly Button _joinButton = null!;

    protected override void OnCreated() => _joinButton.Click += (_, _) => _OnClickJoinButton();

    protected override void _SetOptions(SuggestedTablesItemOptions room)
    {
        if (Items.instance.GetItem(room.tableID) is not { pokerTableInfo: { } table } conf) return;
        _tableIcon.SetUrl(Util.GetThumbUrl(conf), assignEmptyWhileLoading: false);
        _labelText.Text = LocalizationHandler.GetLocaleDynaConf(conf, "n", null);
        _blinds.Text = $"{Util.FormatNumber(table.smallBlind)} / {Util.FormatNumber(table.bigBlind)}";
        _playerCountText.Text = Term("room/seats_taken",
            ("taken", $"{Math.Max(1, room.playerCount)}"), ("seats", $"{table.maxPlayerCount}"));
    }

    static long _AtTable => PokerRoomCtrl.instance?.ChipsToTakeAlong ?? 0;

    /// <summary>Goes there at once, or after a refill when the player has less than the table asks for.</summary>
    void _OnClickJoinButton()
    {
        if (Item is not { } room || Items.instance.GetItem(room.tableID)?.pokerTableInfo is not { } table) return;
        // The chips at the open table count towards the minimum: if 1000 are asked for and 300 lie
        // there, 700 are left to cover. The row may be gone by the time the callback runs, hence
        // the check in it.
        PokerRejoinWindowCtrl.ShowBuyChipOption(table.minBuyIn - _AtTable, isBought =>
        {
            if (isBought && !IsDestroyed) Run(() => _Ask(room, table));
        });
    }

    /// <summary>While he reads, the row may get another table.</summary>
    async Task _Ask(SuggestedTablesItemOptions room, Items.PokerTableInfo table)
    {
        // Whoever has a seat is asked about leaving it, whoever only watches about joining.
        // Without an open room the comparison with null is false, which leads to the second
        // question too.
        var isSure = PokerRoomCtrl.instance?.room?.data.seats.viewerSeatId >= 0
            ? await UIController.ConfirmLeave(Term("room/other_table_confirm"), Term("room/leave_table"), life: Life)
            : await this.Confirm(Term("room/join_table_confirm"), "", Term("show_down/join_text"));
        // The buy-in is worked out after the answer, from the chips he has by then. With WantsMost
        // set and a maximum of 2000, cash of 1500 and 600 at the table give 2000; with only 400 at
        // the table it is 0.
        if (isSure) _Visit(room, _BuyInAt(table));
    }

    /// <summary>What he sits down with at once; for 0 he chooses it there.</summary>
    static long _BuyInAt(Items.PokerTableInfo table) =>
        PokerLobbyCtrl.WantsMost && User.instance.stats.cash + _AtTable >= table.maxBuyIn ? table.maxBuyIn : 0;

    static void _Visit(SuggestedTablesItemOptions room, long buyIn)
    {
        Analytics.TrackCustom("show_active_tables",
            new() { ["action"] = "join_button_clicked", ["new_table_id"] = $"{room.tableID}" }, null, includeABTests: true);
        // The open table has to know that leaving is wanted before the next room is requested.
        if (PokerRoomCtrl.instance is { } open) open.LeaveRoomRequest = true;
        var options = new PokerRoomOptions { roomId = room.roomID, tableId = room.tableID, buyInAmount = buyIn, src = "join_suggested" };
        UIController.ShowPokerRoom(options, forceQuitRoom: true);
    }
}
